#include "screens/worldMap/dispatch/marchQuestions.h"

#include "base/constants/mapDef.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "state/activities/activityShowCtrl.h"
#include "state/battle/battle.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gMapObjTypeDef;
using worldMapDefine::worldMapTipButtonType_jijie, worldMapDefine::worldMapTipButtonType_zhanling;

namespace {
/// Into defeat, a victory that costs many or brings nothing, or an attack for which too few beds are free.
std::string warningOfFoes(const MarchOrder& order, const MarchPlan& plan, const Prospect& prospect) {
    constexpr int affordable = 10, negligible = 100;  // one soldier of so many; soldiers
    if (!prospect.wins && plan.isHostile) {
        const std::string deaths = prospect.dead ? i18n("dispatch_text_deaths", {{"count", prospect.dead}}) : "";
        const bool waitsForAllies = order.purpose == worldMapTipButtonType_jijie;
        return i18n(waitsForAllies ? "dispatch_text_strongerAlone" : "dispatch_text_stronger",
                    {{"count", prospect.foes}, {"deaths", deaths}});
    }
    if (!prospect.wins && plan.goal.type == mapObjTypeNpc) return i18n("dispatch_text_weaker");
    if (prospect.meetsEnemies && !prospect.beds.areEnough())
        return i18n("dispatch_text_fewBeds", {{"beds", prospect.beds.free}, {"count", prospect.beds.mayFall}});
    if (prospect.wins && prospect.losses * affordable > battle::countOf(order.troops))
        return i18n(prospect.dead ? "dispatch_text_deadly" : "dispatch_text_dear", {{"count", prospect.losses}});
    if (prospect.isVain && plan.goal.type == mapObjTypeBoss && prospect.losses > negligible)
        return i18n("dispatch_text_vain", {{"count", prospect.losses}});
    return prospect.isPoor ? i18n("dispatch_text_poor") : "";
}

/// Whoever takes a place holds it: then a second march comes in vain.
bool isOnHisWay(const MarchOrder& order) {
    const auto takesIt = [&](const MarchRecord* march) {
        return march->isComing() && march->goal.id == order.goal && march->purpose == order.purpose;
    };
    return order.purpose == worldMapTipButtonType_zhanling && std::ranges::any_of(mapCtrl().getOwnMarches(), takesIt);
}
}  // namespace

std::vector<std::string> marchQuestions::before(const DispatchOrder& given, const MarchOrder& order, const MarchPlan& plan) {
    const Prospect prospect = mapCtrl().getProspect(order);
    const char* const late = lateness(order, plan, prospect, mapCtrl().getMarchFigures(order, plan.goal).seconds);
    // Whoever joins a rally was asked about shield and rewards before he chose his troops.
    const bool knowsShield = given.isJoinMass && given.otherData.mainInstanceType == mapObjTypeAllianceBuild;
    const bool losesShield = plan.isHostile && mapCtrl().reqIsSafe() && !knowsShield;
    std::vector<std::string> questions{isOnHisWay(order) ? i18n("dispatch_text_again") : "", warningOfFoes(order, plan, prospect),
                                       late ? i18n(late) : "", given.isJoinMass ? "" : lostReward(plan.goal.type, plan.goal.subType),
                                       losesShield ? i18n("dispatch_text_shield") : ""};
    std::erase(questions, "");
    return questions;
}

std::string marchQuestions::lostReward(int64_t objType, int64_t bossType) {
    using namespace gBossType;
    constexpr int64_t rewarded[] = {mapObjTypeBoss, mapTypeWerewolf, mapTypeHuntFair, gMapObjTypeDef::wastelandBoss};
    if (!std::ranges::count(rewarded, objType)) return {};
    const int boss = objType == mapTypeWerewolf ? werewolf : gBossType2LimitType(int(bossType));
    const bool ofHeroes = boss == heroBattleBoss1 || boss == endlessTrialBoss1;
    const auto& limits = VeskDGetCtrl<activityShowCtrl>();
    if (!mapCtrl().canGetBossAttackRewards(boss))
        return i18n(ofHeroes ? "herobattle_text_19" : "common_text_2151", {{"maxAttack", limits.getBossMaxAttackNum(boss)}});
    if (!mapCtrl().canGetBossKillRewards(boss))
        return i18n(ofHeroes ? "herobattle_text_20" : "common_text_2152", {{"maxKill", limits.getBossMaxKillNum(boss)}});
    return {};
}

const char* marchQuestions::lateness(const MarchOrder& order, const MarchPlan& plan, const Prospect& prospect, int64_t seconds) {
    const int64_t leaves = serverTime() + (order.purpose == worldMapTipButtonType_jijie ? order.terms.minutes * span::minute : 0);
    if (plan.vanishes && std::max(leaves, plan.leaves) > plan.vanishes) return "dispatch_text_outlasted";
    const auto misses = [](int64_t arrival, int64_t time) { return time && arrival > time; };
    const int64_t arrives = leaves + seconds;  // of a rally that he joins, at its leader's
    if (misses(arrives, plan.leaves)) return "dispatch_text_late";
    return misses(std::max(arrives, plan.arrives), plan.vanishes) || prospect.isTooLate ? "dispatch_text_vanishes" : nullptr;
}
