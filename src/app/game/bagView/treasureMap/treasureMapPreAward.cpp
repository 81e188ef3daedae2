#include "app/game/bagView/treasureMap/treasureMapPreAward.h"

#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/lists/rewardTiles.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "state/texts/itemDesRead.h"

REGISTER_VIEW(treasureMapPreAward)

treasureMapPreAward::treasureMapPreAward() : touchBaseView("treasureMapPreAward") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("item_name_825901"));
    engine::Button& sure = child<engine::Button>("Button_Sure");
    sure.setTitle(i18n("common_text_204"));
    sure.onClick([this] { close(); });
    child<engine::Text>("Text_Tips").setText(i18n("circus_text_04"));
}

void treasureMapPreAward::open(const engine::Value&) { initData(collectSalaryRead::getTreasureMapInfo().front()); }

void treasureMapPreAward::initData(const collectSalaryRead::TreasureMap& mapInfo) {
    child<engine::Image>("item_Icon").setFrame(itemDesRead::getIcon(mapInfo.treasureMapID));
    engine::Text& name = child<engine::Text>("Text_ItemName");
    name.setText(itemDesRead::getName(mapInfo.treasureMapID));
    name.setColour(itemDesRead::getCardColor(mapInfo.treasureMapID));

    std::vector<ItemStack> rewards;
    for (const auto& prize : mapInfo.reward) rewards.push_back({prize.id, prize.count});
    showRewardTiles(child("Node_Award"), rewards, {.pitch = {100, 100}, .screen = &node()});
}
