// What a lord may order: to send a march, to recall it, to use an item on it.
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/permissions.h"
#include "state/army/troopIds.h"
#include "state/chat/rules/happenings.h"
#include "state/heroes/heroes.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/trade/resourceAid.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gErrDef;
using namespace worldMapDefine;
using Stage = MarchRecord::Stage;

namespace {
struct MarchItem {
    ItemId id = 0;
    int shortens = 0;  // per cent of what is left of the way
    int war = 0;       // the gKingdomClassType of the only maps on which it helps; 0: it helps everywhere
    COLUMNS(id, shortens, war)
};
const engine::Table<MarchItem> marchItems("marchItems");

int shorteningOf(ItemId item) {
    const auto& rows = marchItems.rows();
    const auto* row = findIn(rows, item, &MarchItem::id);
    return row ? row->shortens : 0;
}

bool joinsOthers(int purpose) { return purpose == worldMapTipButtonType_xuanZhan || purpose == worldMapTipButtonType_bangzhuyayun; }

ErrCode checkRallyTerms(const Realm& realm, Uid lord, const RallyTerms& terms) {
    if (!allianceIdOf(realm, lord)) return allianceErrors::notMember;
    if (!rallyRoomOf(realm, lord)) return marchErrors::noHallOfWar;
    return std::ranges::count(RallyTerms::minuteChoices, terms.minutes) ? Err_None : Err_ILLEGAL_PARAMS;
}

MarchPlan planJoining(const Realm& realm, Uid lord, const MarchOrder& order) {
    const MarchRecord* leader = findMarch(realm, order.rally);
    if (!leader || leader->stage != Stage::Mustering) return {marchErrors::rallyGone};
    if ((order.purpose == worldMapTipButtonType_bangzhuyayun) != (leader->purpose == marchPurpose::cart)) return {Err_ILLEGAL_PARAMS};
    if (const ErrCode refusal = checkEscort(realm, lord, *leader)) return {refusal};
    const Errand::Rules* errand = Errand::of(leader->purpose, leader->goal);
    const Marches members = membersOfRally(realm, order.rally);
    MarchPlan plan{.goal = cityObjectOf(realm, leader->lord),
                   .room = rallyRoomOf(realm, leader->lord) - soldiersIn(members),
                   .stamina = leader->stamina,
                   .isHostile = errand && errand->isHostile,
                   .terms = leader->terms,
                   .leaves = leader->ends,
                   .arrives = arrivalOf(realm, *leader, order.troops),
                   .vanishes = errand ? errand->endAt(realm, leader->goal) : 0};
    if (errand && errand->terms) plan.terms.lowestLevel = std::max(plan.terms.lowestLevel, errand->terms(realm, lord).lowestLevel);
    if (leader->purpose == marchPurpose::cart) plan.room.reset(), plan.leaves = plan.arrives = 0;  // it waits for him
    if (!isOnSideOf(realm, lord, plan.goal)) plan.refusal = marchErrors::notAllied;
    else if (leader->lord == lord || std::ranges::count(members, lord, &MarchRecord::lord)) plan.refusal = marchErrors::alreadyThere;
    else if (isRallyFull(realm, *leader)) plan.refusal = marchErrors::rallyFull;
    else plan.refusal = whyInVain(realm, *leader, plan.arrives);
    return plan;
}

MarchPlan planErrand(const Realm& realm, Uid lord, const MarchOrder& order) {
    const auto goal = findObject(realm, order.goal);
    if (!goal) return {marchErrors::goalGone};
    const Errand::Rules* errand = Errand::of(order.purpose, *goal);
    if (!errand) return {Err_ILLEGAL_PARAMS, *goal};
    MarchPlan plan{.goal = *goal, .stamina = errand->stamina ? errand->stamina(*goal) : 0, .isHostile = errand->isHostile};
    plan.vanishes = errand->endAt(realm, *goal);
    if (errand->room) plan.room = errand->room(realm, *goal) - soldiersIn(helpersOf(realm, goal->id));
    if (errand->terms) plan.terms = errand->terms(realm, lord);
    if (errand->check) plan.refusal = errand->check(realm, lord, *goal);
    if (!plan.refusal && errand->callers && !hasPermission(realm, lord, errand->callers)) plan.refusal = marchErrors::mayOnlyJoin;
    const bool helpsOthers = !errand->isHostile && order.purpose != worldMapTipButtonType_ziyuanYuanzhu;
    if (!plan.refusal && helpsOthers) plan.refusal = checkNotThere(realm, lord, *goal);
    if (!plan.refusal && order.purpose == worldMapTipButtonType_jijie) plan.refusal = checkRallyTerms(realm, lord, order.terms);
    return plan;
}

ErrCode checkTroops(const Realm& realm, Uid lord, const MarchOrder& order, const MarchPlan& plan) {
    if (!order.resources.empty()) return Err_ILLEGAL_PARAMS;
    if (order.troops.empty()) return marchErrors::noTroops;
    TroopCounts atHome = troopsOf(realm, lord);
    for (const auto& [id, count] : order.troops) {
        if (count <= 0 || serviceFunctions::isTrapID(id)) return Err_ILLEGAL_PARAMS;
        if (count > atHome[id]) return marchErrors::noTroops;
        if (!mayJoinUnder(plan.terms, id)) return marchErrors::barred;
    }
    if (checkMarchLineUp(realm, lord, order.heroes, order.arms)) return marchErrors::heroAway;
    const int64_t soldiers = battle::countOf(order.troops);
    if (soldiers > marchCapacityOf(realm, lord, order.heroes, order.arms)) return marchErrors::tooMany;
    return soldiers > plan.room.value_or(soldiers) ? marchErrors::noRoom : Err_None;
}

ErrCode checkCargo(const Realm& realm, Uid lord, const MarchOrder& order, const MarchPlan& plan) {
    if (order.resources.empty() || !order.troops.empty() || !order.heroes.empty() || !order.arms.empty()) return Err_ILLEGAL_PARAMS;
    return checkAid(realm, lord, plan.goal.holder, order.resources);
}

/// It helps his city, joins his rally, or stands in what he holds, or in what his alliance owns while he is an officer above
/// him.
bool isHostOf(const Realm& realm, Uid lord, const MarchRecord& march) {
    if (march.rally) return march.stage != Stage::Carried && realm.read<MarchRecord>(march.rally).lord == lord;
    const auto goal = findObject(realm, march.goal.id);
    if (!goal || !std::ranges::count(helpersOf(realm, goal->id), &march)) return false;
    if (!goal->isCity() && !isOnSideOf(realm, march.lord, *goal)) return false;
    const int rank = membershipOf(realm, lord).rank;
    const bool isOfficer = goal->aid && goal->aid == allianceIdOf(realm, lord) && reachesRank(rank, gAllianceRank::R4) &&
                           outranks(rank, membershipOf(realm, march.lord).rank);
    return goal->holder == lord || (isOfficer && !goal->isCity());
}

/// Who travels with a rally speeds up all of it.
const MarchRecord& paceSetterOf(const Realm& realm, const MarchRecord& march) {
    return march.stage == Stage::Carried ? leaderOf(realm, march) : march;
}

/// Both have sent troops into the same city, or it is his.
bool helpsBeside(const Realm& realm, Uid lord, const MarchRecord& march) {
    const Marches helpers = march.goal.isCity() ? helpersOf(realm, march.goal.id) : Marches();
    return std::ranges::count(helpers, &march) && (march.goal.holder == lord || std::ranges::count(helpers, lord, &MarchRecord::lord));
}

}  // namespace

MarchPlan planMarch(const Realm& realm, Uid lord, const MarchOrder& order) {
    MarchPlan plan = joinsOthers(order.purpose) ? planJoining(realm, lord, order) : planErrand(realm, lord, order);
    if (plan.refusal) return plan;
    if (plan.goal.mapId != cityPlaceOf(realm, lord).mapId) plan.refusal = Err_NOT_IN_THIS_KINGDOM;
    else if (plan.room.value_or(1) <= 0) plan.refusal = marchErrors::noRoom;
    return plan;
}

ErrCode startMarch(Realm& realm, Uid lord, const MarchOrder& order, int64_t* started) {
    const MarchPlan plan = planMarch(realm, lord, order);
    if (plan.refusal) return plan.refusal;
    if (std::ssize(marchesOf(realm, lord)) >= marchQueuesOf(realm, lord)) return marchErrors::noQueue;
    const bool isCaravan = order.purpose == worldMapTipButtonType_ziyuanYuanzhu;
    if (const ErrCode err = isCaravan ? checkCargo(realm, lord, order, plan) : checkTroops(realm, lord, order, plan)) return err;
    if (plan.stamina > countOf(realm, lord, gIDDef::STAMINA)) return marchErrors::noStamina;

    TroopCounts leaving;
    for (const auto& [id, count] : order.troops) leaving[id] = -count;
    if (isCaravan) gain(realm, lord, order.resources, -1);  // not spent: it may come back
    else changeTroops(realm, lord, leaving);
    if (plan.stamina) spend(realm, lord, {{gIDDef::STAMINA, plan.stamina}});
    if (plan.isHostile && isShielded(realm, lord)) setShield(realm, lord, 0);
    const int64_t id = launchMarch(realm, {.lord = lord,
                                           .purpose = order.purpose,
                                           .goal = plan.goal,
                                           .rally = joinsOthers(order.purpose) ? order.rally : 0,
                                           .terms = order.terms,
                                           .troops = order.troops,
                                           .heroes = withLevels(realm, lord, order.heroes),
                                           .arms = order.arms,
                                           .stamina = plan.stamina,
                                           .load = order.resources});
    if (order.purpose == worldMapTipButtonType_jijie) tellOfRally(realm, lord, plan.goal, id);
    if (started) *started = id;
    return Err_None;
}

ErrCode checkRecall(const Realm& realm, Uid lord, const MarchRecord& march) {
    if (march.stage == Stage::Back) return marchErrors::marchGone;
    if (march.lord != lord) return isHostOf(realm, lord, march) ? Err_None : ERR_NO_PERMISSION;
    return march.stage == Stage::Out ? marchErrors::needsItem : march.stage == Stage::Carried ? ERR_NO_PERMISSION : Err_None;
}

ErrCode recallMarch(Realm& realm, Uid lord, int64_t id) {
    const MarchRecord* march = findMarch(realm, id);
    if (const ErrCode err = march ? checkRecall(realm, lord, *march) : marchErrors::marchGone) return err;
    sendHome(realm, changeMarch(realm, id), march->lord == lord ? MarchEnding::None : MarchEnding::SentHome);
    return Err_None;
}

ErrCode forbidSpeedUps(Realm& realm, Uid leader, int64_t id, bool forbid) {
    const MarchRecord* march = findMarch(realm, id);
    if (!march || !leadsRally(*march)) return marchErrors::rallyGone;
    if (march->lord != leader) return ERR_NO_PERMISSION;
    changeMarch(realm, id).terms.forbidsSpeedUps = forbid;
    announceMarch(realm, *march);
    return Err_None;
}

ErrCode checkSpeedUp(const Realm& realm, Uid lord, const MarchRecord& march) {
    const MarchRecord &paced = paceSetterOf(realm, march), &leader = leaderOf(realm, march);
    if (!paced.isMoving() || effectOf(realm, paced.lord, gBuffEffect::RUINS_WAR_SPEED_QUEUE_LOCKED)) return marchErrors::noSpeedUp;
    if (paced.lord == lord || leader.lord == lord || helpsBeside(realm, lord, paced)) return Err_None;
    if (!std::ranges::count(membersOfRally(realm, leader.id), lord, &MarchRecord::lord)) return ERR_NO_PERMISSION;
    return leader.terms.forbidsSpeedUps ? marchErrors::noSpeedUp : Err_None;
}

std::vector<ItemId> marchItemsFor(const MarchRecord& march, int itemType) {
    const int wanted = itemType == gItemType::MARCH_BACK && leadsRally(march) ? gItemType::HIGH_MARCH_BACK : itemType;
    std::vector<ItemId> items;
    for (const MarchItem& item : marchItems.rows())
        if (backpackltCtrl::getItemType(item.id) == wanted && (!item.war || item.war == kingdomClassOf(march.goal.mapId)))
            items.push_back(item.id);
    return items;
}

ErrCode checkMarchItem(const Realm& realm, Uid lord, const MarchRecord& march, ItemId item) {
    const int itemType = shorteningOf(item) ? gItemType::MARCH_SPEED_UP : gItemType::MARCH_BACK;
    if (!std::ranges::count(marchItemsFor(march, itemType), item)) return ERR_ITEM_INVALID;
    if (itemType == gItemType::MARCH_SPEED_UP) {
        if (const ErrCode err = checkSpeedUp(realm, lord, march)) return err;
        return march.stage == Stage::Back ? Err_None : whyInVain(realm, march, arrivalOf(realm, leaderOf(realm, march)));
    }
    if (march.lord != lord) return ERR_NO_PERMISSION;
    return march.stage == Stage::Out ? Err_None : marchErrors::marchGone;
}

ErrCode useMarchItem(Realm& realm, Uid lord, int64_t id, ItemId item, bool buys) {
    const MarchRecord* march = findMarch(realm, id);
    if (const ErrCode err = march ? checkMarchItem(realm, lord, *march, item) : marchErrors::marchGone) return err;
    if (const ErrCode err = takeOne(realm, lord, item, buys)) return err;
    MarchRecord& moved = changeMarch(realm, paceSetterOf(realm, *march).id);
    if (const int shortens = shorteningOf(item)) hastenMarch(realm, moved, (moved.ends - realm.now()) * (100 - shortens) / 100);
    else sendHome(realm, moved);
    realm.postTo(lord, MESSAGE_WORLD_MAP_MARCH_ITEM_USED{id});
    return Err_None;
}
