#pragma once
#include "base/records/ids.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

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
    LayoutTabs tabs_{
        node(), {{"Button_shop", "common_text_192"}, {"Button_list", "allianceshop_btn_02"}}, [this](int tab) { chooseTab(tab == 0); }};
    engine::Text& type_ = child<engine::Text>("Text_type");
    engine::Text& point_ = child<engine::Text>("Text_point");
    engine::Image& typeIcon_ = child<engine::Image>("Sprite_type");
};
