#include "screens/items/treasures/treasureMapPreAward.h"

#include "base/text/i18n.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/rewardTiles.h"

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

    showRewardTiles(child("Node_Award"), VeskDGetCtrl<collectSalaryCtrl>().getPrizes(mapInfo), {.pitch = {100, 100}, .screen = &node()});
}
