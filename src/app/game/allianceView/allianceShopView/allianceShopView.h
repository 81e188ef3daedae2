#pragma once
#include "app/game/basePanel.h"
#include "app/records/ids.h"
#include "engine/widget/widgets.h"

class commonAutoScrollList;

/// The alliance's store: what members buy with their honour, and what officers may stock it with.
class allianceShopView : public basePanel {
public:
    allianceShopView();
    void onMessageListener() override;
    void endShow() override;

private:
    void changeState(bool isStore);
    void chooseTab(bool isStore);
    void updatePoint();
    void updateScrollWithData();
    void showHelp() const;
    bool isStore() const;

    ItemId currency_ = 0;  // of the chosen tab
    commonAutoScrollList& list_;
    engine::Button& store_ = child<engine::Button>("Button_shop");
    engine::Button& goods_ = child<engine::Button>("Button_list");
    engine::Text& type_ = child<engine::Text>("Text_type");
    engine::Text& point_ = child<engine::Text>("Text_point");
    engine::Image& typeIcon_ = child<engine::Image>("Sprite_type");
    engine::Text& empty_ = child<engine::Text>("Text_notice");
};
