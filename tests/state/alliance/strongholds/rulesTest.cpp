#include <fmt/format.h>

#include "base/constants/buffDef.h"
#include "state/alliance/strongholds/allianceStrontholdCtrl.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/ruleBook.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/worldMapDefine.h"

TEST_F(RuleBook, OfStrongholds) {
    const Realm& realm = Realm::running();
    prepare("city 30; vip 10; army; alliance SQR 5");
    const auto& settings = strongholdSettings();
    const auto inWar = [&](const StrongholdSetting& setting) {
        return stateOfStronghold(setting.level, realm.now()).status == gKingdomWarStatusType::inWar;
    };
    const int fought = std::ranges::find_if(settings, inWar)->id, safe = std::ranges::find_if_not(settings, inWar)->id;
    const auto attack = [&](int id, int purpose) {
        return [&realm, purpose, goal = realm.kingdom<StrongholdHolds>().holds.at(id).object] {
            mapCtrl().reqDispatch({.purpose = purpose, .goal = goal, .troops = bestTroopsOf(realm, realm.uid(), 100)});
        };
    };
    constexpr int occupy = worldMapDefine::worldMapTipButtonType_zhanling, rally = worldMapDefine::worldMapTipButtonType_jijie;
    const std::string toOthers = fmt::format("stronghold {} LEO", fought), toUs = fmt::format("stronghold {}", fought),
                      safeToOthers = fmt::format("stronghold {} LEO", safe);
    check({
        {"attacking a stronghold on its day",
         toOthers,
         attack(fought, occupy),
         {"free; after 3: All your marches are under way.", "alliance none: You are not in an alliance."},
         "alliance none"},
        {"a rally against it", toOthers, attack(fought, rally), {"free; after 3: All your marches are under way."}},
        {"attacking the alliance's own", toUs, attack(fought, occupy), {"You can't attack your own side."}},
        {"attacking a protected one", safeToOthers, attack(safe, occupy), {"This stronghold is protected now."}},
    });
    const auto state = [](int level, int64_t day, bool tellsEnd) {
        return [=] {
            const int64_t noon = beginningOf(Period::Day, day) + span::day / 2;
            const StrongholdState state = stateOfStronghold(level, noon);
            return tellsEnd ? (state.ends - noon) / (span::day / 2) : int64_t(state.status == gKingdomWarStatusType::inWar);
        };
    };
    const auto gathering = [] { return VeskDGetCtrl<allianceStrontholdCtrl>().getStrongholdBuff()[gBuffEffect::GATHER_SPEED_BOOST]; };
    checkFigures({
        {"the first level's war", state(1, 20'001, false), {{"", 1}}},
        {"how many half days it goes on", state(1, 20'001, true), {{"", 1}}},
        {"how many the first level's peace does", state(1, 20'002, true), {{"", 5}}},
        {"the fourth level's war", state(4, 20'001, false), {{"", 0}}},
        {"how many half days the fourth level's peace goes on", state(4, 20'001, true), {{"", 5}}},
        {"how much faster a stronghold lets gather",
         gathering,
         {{"stronghold 1 LEO; stronghold 4 LEO", 0}, {"stronghold 1; stronghold 4 LEO", 20}, {"stronghold 1; stronghold 4", 40}}},
        {"strongholds of the first level in his alliance's list",
         [] { return std::ssize(VeskDGetCtrl<allianceStrontholdCtrl>().getHoldListByLv().front()); },
         {{"stronghold 1 LEO", 0}, {"stronghold 1", 1}}},
    });
}
