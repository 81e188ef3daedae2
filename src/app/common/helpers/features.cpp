#include "app/common/helpers/features.h"

#include "app/common/core/byName.h"
#include "app/common/helpers/playerFacts.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/constdef/technologyDef.h"
#include "state/city/buildLogic.h"
#include "state/city/cityltCtrl.h"
#include "state/player/commonCheck.h"
#include "state/research/technologyCtrl.h"

bool VeskDCheckIsOpenBuildStar() {
    const int kingdomLevel = int(cityltCtrl::buildStarLvInfo(BUILDID::CASTLE, 1, BUILD_LVINFO::KINGDOMLV));
    return commonCheck::isOn("BUILD_STAR") && VeskDGetCastleLv() >= CASTLE_LV90_LIMITED && buildLogic::checkKingdomLevel(kingdomLevel);
}
bool VeskDIsBraveOpen() { return VeskDGetBuildStarLv() >= CASTLE_STARLV56_LIMITED && commonCheck::isOn("BRAVESTATUS"); }
bool VeskDIsMilitaryFOpen() {
    constexpr int starsNeeded = 17;
    return VeskDGetBuildStarLv(BUILDID::HALL_OF_WAR) >= starsNeeded && commonCheck::isOn("MILITARYFORTRESS");
}

bool VeskDIsBrave8Level(const std::optional<WarframeQuestion>& data) {
    const auto isActive = [](int64_t technology) { return technology && VeskDGetCtrl<technologyCtrl>().isActiveTech(technology); };
    const auto technologyOf = [](int64_t armour) {
        return VeskDAsk("armorSystemRead", "getProperty", int64_t{0}, {{"id", armour}, {"property", "technologyID"}});
    };
    if (!VeskDIsBraveOpen() || !commonCheck::isOn("WARFRAME")) return false;
    if (!data) {
        using namespace WARFRAME_TECHNOLOGY_ID;
        return std::ranges::any_of(std::initializer_list<int64_t>{INFANTRY_ARMOR, CAVALRY_ARMOR, ARCHER_ARMOR, CHARISTS_ARMOR}, isActive);
    }
    if (data->armyID)
        return isActive(technologyOf(VeskDAsk("armorSystemRead", "getArmorIdByArmyId", int64_t{0}, {{"armyID", *data->armyID}})));
    return data->armorID && isActive(technologyOf(*data->armorID));
}
