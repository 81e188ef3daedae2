#include "ui/features.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "state/army/braveStatue/armorSystemRead.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityltCtrl.h"
#include "state/commonCheck.h"
#include "ui/playerFacts.h"

bool VeskDCheckIsOpenBuildStar() {
    const int kingdomLevel = int(cityltCtrl::buildStarLvInfo(BUILDID::CASTLE, 1, BUILD_LVINFO::KINGDOMLV));
    return commonCheck::isOn("BUILD_STAR") && VeskDGetCastleLv() >= CASTLE_LV90_LIMITED && buildLogic::checkKingdomLevel(kingdomLevel);
}
bool VeskDIsBraveOpen() { return VeskDGetBuildStarLv() >= CASTLE_STARLV56_LIMITED && commonCheck::isOn("BRAVESTATUS"); }
bool VeskDIsMilitaryFOpen() { return VeskDGetCtrl<militaryFortressCtrl>().isOpen(); }

bool VeskDIsBrave8Level(const std::optional<WarframeQuestion>& data) {
    if (!data) return !armorSystemRead::getUnlockArmorIDList().empty();
    const auto armour = data->armyID ? armorSystemRead::getArmorIdByArmyId(*data->armyID) : data->armorID;
    return armour && armorSystemRead::isUnlocked(*armour);
}
