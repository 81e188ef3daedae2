#include "screens/army/troopFlagCell.h"

#include "base/constants/armyDef.h"
#include "base/text/format.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"

using engine::part;

void troopFlagCell::setInfo(const Troop& troop, bool isPromoting) {
    constexpr int starLevel = 13;
    troop_ = troop;
    node().name = std::to_string(troop.id);
    worldMapDefine::showOncePainted(part<engine::Image>(node(), "Image_army"), armyDesRead::getPortrait(troop.id), 0.3f);
    part<engine::Sprite>(node(), "Sprite_lv")
        .setFrame(troop.isTrap ? armyDesRead::getTrapLvImg(troop.id) : armyDesRead::getLvImg(troop.id));
    part<engine::Text>(node(), "Text_num").setText(formatnumberthousands(troop.count));
    const int warLevel = armyDesRead::getWarLv(troop.id);
    part(node(), "Node_war").setVisible(warLevel > 0);
    part<engine::Text>(node(), "Text_warLv").setText(std::to_string(warLevel));

    const auto& army = VeskDGetCtrl<armyCtrl>();
    isCanPromote_ = !isPromoting && (army.isCanPromote(troop.id) || army.isCanWearWarframe(troop.id));
    const auto warframe = troop.isTrap ? std::nullopt : armorSystemRead::getArmorIdByArmyId(troop.id, true);
    const bool lacksWarframe = warframe && VeskDGetCtrl<armorSystemCtrl>().getArmorNumByID(*warframe) <= 0;
    part(node(), "icon_promote").setVisible(isCanPromote_ && !lacksWarframe);
    showStar(!troop.isTrap && (armyDesRead::hasStarArmyEffect(troop.id) || armyLogic::getArmyLV(troop.id) >= starLevel));
    engine::onTap(node(), [this](engine::Touch&) { armyItemClick(); });
}

void troopFlagCell::showStar(bool shines) {
    constexpr std::string_view name = "et_aniTop";
    engine::Node& place = part(node(), "Node_starArmyEffect");
    engine::Node* effect = place.find(name, true);
    if (!effect && shines) {
        effect = &place.add(VeskDCreatAnimation("animationStarArmyXQ"));
        effect->name = name;
    }
    if (effect) effect->setVisible(shines);
}

/// Without the camp that trains them nothing opens.
void troopFlagCell::armyItemClick() const {
    VeskDPlaySound();
    const int64_t camp = armyDesRead::getBuildID(troop_.id);
    if (VeskDGetCtrl<cityCtrl>().getBuildCellList(camp).empty()) return;
    if (isCanPromote_) VeskDOpenPanel("soldiersPromoteDetailView", {{"armyid", troop_.id}});
    else
        VeskDOpenPanel(
            "soldiersDetailView",
            {{"armyid", troop_.id}, {"bid", camp}, {"type", troop_.isTrap ? TRAIN_TYPE::TRAP : TRAIN_TYPE::SOLDIERS}, {"single", true}});
}
