#include "screens/worldMap/watchTower/watchTowerDetailArmyItem.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/watchTowerDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/heads.h"
#include "ui/viewClass.h"

REGISTER_VIEW(watchTowerDetailArmyItem)
REGISTER_VIEW(watchTowerDetailArmySingle)

using engine::Sprite, engine::Text;

watchTowerDetailArmyItem::watchTowerDetailArmyItem(engine::Body body) : basePanel(std::move(body)) {
    child<Text>("Text_armyCount").setText(i18n("common_text_601"));
}

void watchTowerDetailArmyItem::initData(const TroopCount& troop) {
    child<Text>("Text_armyName").setText(armyDesRead::getName(troop.id));
    child<Sprite>("Sprite_armyHead").setFrame(armyDesRead::getIcon(troop.id));
    child<Sprite>("Sprite_armyLevel").setFrame(armyDesRead::getLvImg(troop.id));
    child<Text>("Text_armyCount").setText(troop.num == -1 ? "???" : formatnumberthousands(troop.num));
    const int warLevel = armyDesRead::getWarLv(troop.id);
    child("Sprite_warLv").setVisible(warLevel > 0);
    child("Text_warLv").setVisible(warLevel > 0);
    child<Text>("Text_warLv").setText(std::to_string(warLevel));
}

watchTowerDetailArmySingle::watchTowerDetailArmySingle(engine::Body body) : basePanel(std::move(body)) {}

void watchTowerDetailArmySingle::initData(const WatchView& member) {
    child<Text>("Text_nameLevel").setText(member.from.name);
    const int levelFrom = watchTowerLevelFor(gWatchTowerAuthType::allLordLevel);
    child<Text>("Text_level").setText(member.level ? i18n("common_text_2485", {{"lv", *member.level}}) : watchTowerHint(levelFrom));
    if (member.from.headid) VeskDGetHeadFromManager(child<Sprite>("Image_head"), member.from.headid, member.from.avatar);
    child<Text>("Text_power")
        .setText(member.totalNum ? formatnumberthousands(*member.totalNum) : watchTowerHint(WATCH_TOWER_VIEW_ARMYTOTALCOUNT));
}

void watchTowerDetailArmySingle::setBgImageHeigh(float height) {
    engine::Node& plate = child("Image_abg");
    plate.setSize({plate.size().w, height});
}
