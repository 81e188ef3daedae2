#pragma once
#include "engine/widget/widgets.h"
#include "state/items/treasures/collectSalaryRead.h"
#include "ui/touchBaseView.h"

/// Asks other lords in the chat for a fragment of a treasure map.
class treasureMapRequireHelp : public touchBaseView {
public:
    treasureMapRequireHelp();
    void initData(const collectSalaryRead::TreasureMap& mapInfo, ItemId fragmentID);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showCount();

    ItemId fragmentID_ = 0;
    engine::Text& count_ = child<engine::Text>("Text_AlreadyGet");
    engine::Button& sure_ = child<engine::Button>("Button_Sure");
};
