// The life of a march once it is ordered.
#include "state/worldMap/marches/stages.h"

#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/territory/buildings.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/periods.h"
#include "state/realm/afterAnyChange.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/worldMapDefine.h"

using Stage = MarchRecord::Stage;
using Change = MarchListener::Change;

namespace {
/// All marches by id, beside the parts: a thousand are looked through in microseconds.
std::map<int64_t, const MarchRecord*>& marchIndex(const Realm& realm) {
    static std::map<int64_t, const MarchRecord*> index;
    static std::optional<uint64_t> generation;
    if (std::exchange(generation, realm.generation()) != realm.generation()) {
        index.clear();
        for (const int64_t id : realm.owners<MarchRecord>())
            if (const MarchRecord& march = realm.read<MarchRecord>(id); march.id == id) index[id] = &march;
    }
    return index;
}

std::vector<MarchListener::Hear>& marchListeners() {
    static std::vector<MarchListener::Hear> all;
    return all;
}

const Event stageEnds("marchStageEnds", finishStage);

void enterStage(Realm& realm, MarchRecord& march, Stage stage, int64_t ends, Change change = Change::Changed) {
    march.stage = stage;
    march.began = march.pacedSince = realm.now();
    march.ends = ends;
    march.pacedFrom = 0;
    const bool followsLeader = stage == Stage::Waiting || stage == Stage::Carried;
    if (ends && !followsLeader) stageEnds.at(realm, ends, march.id);
    else stageEnds.cancel(realm, march.id);
    announceMarch(realm, march, change);
}

MapPlace homeOf(const Realm& realm, const MarchRecord& march) {
    return MapPlace::middleOf((march.origin.type ? march.origin : cityObjectOf(realm, march.lord)).area());
}

int64_t arrivalAtPaceOf(const Realm& realm, const MarchRecord& march, const MarchTroops& troops) {
    const int64_t pace = march.purpose == worldMapDefine::worldMapTipButtonType_zhencha ? gScoutMoveSpeed : gResourceHelpMoveSpeed;
    return realm.now() + MarchBonus(realm, march.lord, march.heroes, march.arms, MarchBonus::ofPace)
                             .secondsFor(march.way, troops, march.goal.type, leadsRally(march), pace);
}

MapPlace whereIs(const Realm& realm, const MarchRecord& march) {
    return (march.stage == Stage::Carried ? leaderOf(realm, march) : march).placeAt(double(realm.now()));
}

/// The members who are there go with the leader, at the pace of the slowest of all. The others are too late.
void leaveAsOne(Realm& realm, MarchRecord& leader) {
    MarchTroops all = leader.troops;
    for (const MarchRecord* member : membersOfRally(realm, leader.id)) {
        const bool isThere = member->stage == Stage::Waiting || member->ends <= realm.now();
        if (isThere) all.insert(member->troops.begin(), member->troops.end());
        else sendHome(realm, changeMarch(realm, member->id), MarchEnding::Late);
    }
    enterStage(realm, leader, Stage::Out, arrivalAtPaceOf(realm, leader, all));
    for (const MarchRecord* each : membersOfRally(realm, leader.id)) {
        MarchRecord& member = changeMarch(realm, each->id);
        member.goal = leader.goal, member.way = leader.way;
        enterStage(realm, member, Stage::Carried, leader.ends);
    }
}

MarchEnding endingFor(ErrCode refusal) {
    switch (refusal) {
        case marchErrors::goalGone:
            return MarchEnding::GoalGone;
        case marchErrors::goalTaken:
            return MarchEnding::GoalTaken;
        case marchErrors::shielded:
            return MarchEnding::Shielded;
        case marchErrors::isFriend:
            return MarchEnding::Ours;
        default:
            return MarchEnding::Over;
    }
}

void turnBack(Realm& realm, MarchRecord& march, ErrCode refusal) {
    if (refusal == marchErrors::shielded) reportMarch(realm, march.goal.holder, {.ending = MarchEnding::Shunned, .other = march.lord});
    sendHome(realm, march, endingFor(refusal));
}

/// Nobody gathers for what is over. Who is under way turns back when he is there, but whoever shows his march hears of it at once.
const AfterAnyChange followGoals([](Realm& realm) {
    for (const MarchRecord* march : marchesThat(realm, &MarchRecord::isComing)) {
        const ErrCode refusal = whyInVain(realm, *march);
        if (march->isVain == (refusal != 0) || !march->isComing()) continue;  // its rally may just have been sent home
        MarchRecord& changed = changeMarch(realm, march->id);
        changed.isVain = refusal != 0;
        if (refusal && march->stage == Stage::Mustering) turnBack(realm, changed, refusal);
        else announceMarch(realm, changed);
    }
});

void arrive(Realm& realm, MarchRecord& march) {
    if (march.rally) return enterStage(realm, march, Stage::Waiting, realm.read<MarchRecord>(march.rally).ends);
    if (march.shownAs) return sendHome(realm, march);
    if (const ErrCode refusal = whyInVain(realm, march, realm.now())) return turnBack(realm, march, refusal);
    const MapObject goal = *findObject(realm, march.goal.id);
    Party party{&march};
    for (const MarchRecord* member : membersOfRally(realm, march.id)) party.push_back(&changeMarch(realm, member->id));
    for (MarchRecord* each : party) each->rally = 0, each->pacedFrom = 1;  // from here each is on his own
    Errand::of(march.purpose, goal)->arrive(realm, party, goal);
    for (MarchRecord* each : party)
        if (each->stage == Stage::Out || each->stage == Stage::Carried) sendHome(realm, *each);
}

/// What the errand makes of work that was finished is told at once.
void endWork(Realm& realm, MarchRecord& march, const Errand::Rules& errand) {
    const bool isDone = realm.now() >= march.ends;
    const MarchEnding before = march.ending;
    errand.leave(realm, march, isDone ? 1 : march.progressAt(double(realm.now())));
    if (isDone && march.ending != before) reportMarch(realm, march.lord, {.ending = march.ending});
}

void forget(Realm& realm, const MarchRecord& march) {
    stageEnds.cancel(realm, march.id);
    marchIndex(realm).erase(march.id);
    announceMarch(realm, march, Change::Home);
    realm.drop<MarchRecord>(march.id);
}

void comeHome(Realm& realm, MarchRecord& march) {
    if (march.origin.type) return forget(realm, march);
    const Uid lord = march.lord;
    bringHome(realm, {.owner = lord, .survivors = march.troops, .wounded = march.wounded});
    if (march.stamina) gain(realm, lord, {{gIDDef::STAMINA, march.stamina}});
    if (!march.load.empty()) gainShown(realm, lord, march.load);
    for (const auto& [deed, about, count] : march.merits) countDeed(realm, lord, {deed}, about, count);
    const bool foundNothing = march.ending == MarchEnding::Victory && march.goal.isCity() && isAtHome(realm, lord) && march.load.empty();
    reportMarch(realm, lord,
                {march.ending, {.wounded = battle::countOf(march.wounded)}, true, march.load, foundNothing ? march.goal.holder : 0});
    forget(realm, march);
}

/// A damaged save may have lost the leader of a rally.
const AtLogin callStraysHome("strays", [](Realm& realm) {
    const auto hasLostLeader = [&](const MarchRecord& march) { return march.rally && !findMarch(realm, march.rally); };
    for (const MarchRecord* march : marchesThat(realm, hasLostLeader)) sendHome(realm, changeMarch(realm, march->id));
});

/// Who marches against the cities or troops of his new allies turns back, and so does whoever marches against him.
const MembershipListener makePeace([](Realm& realm, const MembershipListener::Change& change) {
    if (!change.joined) return;
    const auto isAgainstAllies = [&](const MarchRecord& march) {
        return march.isComing() && Errand::isHostile(march.purpose, march.goal) && isOnSideOf(realm, march.lord, march.goal);
    };
    for (const MarchRecord* march : marchesThat(realm, isAgainstAllies))
        sendHome(realm, changeMarch(realm, march->id), MarchEnding::Allied);
});

/// Nobody helps, joins or leads those who are no longer his allies.
const MembershipListener partWays([](Realm& realm, const MembershipListener::Change& change) {
    if (change.joined) return;
    const auto isBound = [&](const MarchRecord& march) {
        const bool staysWithAllies = march.goal.aid == change.aid || (march.stage == Stage::AtWork && !march.ends);
        const bool goesForAllies = march.rally || leadsRally(march) || staysWithAllies;
        const Errand::Rules* errand = march.goal.isCity() ? Errand::of(march.purpose, march.goal) : nullptr;
        const bool helpsHim =
            errand && !errand->isHostile && march.goal.holder == change.lord && !mayReinforce(realm, march.lord, march.goal);
        return march.stage != Stage::Back && (march.lord == change.lord ? goesForAllies : helpsHim);
    };
    for (const MarchRecord* march : marchesThat(realm, isBound)) sendHome(realm, changeMarch(realm, march->id), MarchEnding::SentHome);
});
}  // namespace

// --- Looking

const MarchRecord* findMarch(const Realm& realm, int64_t id) { return valueIn(marchIndex(realm), id); }

Marches marchesThat(const Realm& realm, const std::function<bool(const MarchRecord&)>& fit) {
    Marches found;
    for (const auto& [id, march] : marchIndex(realm))
        if (fit(*march)) found.push_back(march);
    return found;
}

Marches marchesOf(const Realm& realm, Uid lord) {
    return marchesThat(realm, [=](const MarchRecord& march) { return march.lord == lord; });
}

Marches marchesAt(const Realm& realm, int64_t objectId) {
    return marchesThat(realm, [=](const MarchRecord& march) { return march.goal.id == objectId && march.stage == Stage::AtWork; });
}

bool isSought(const Realm& realm, int64_t objectId) {
    return !marchesThat(realm, [=](const MarchRecord& march) { return march.goal.id == objectId && march.stage != Stage::Back; }).empty();
}

Marches helpersOf(const Realm& realm, int64_t objectId) {
    using namespace worldMapDefine;
    constexpr int toStay[] = {worldMapTipButtonType_shibingYuabzhu, worldMapTipButtonType_xiefang, worldMapTipButtonType_jianzao,
                              worldMapTipButtonType_caiji};
    return marchesThat(realm, [&](const MarchRecord& march) {
        return march.goal.id == objectId &&
               (march.stage == Stage::AtWork || (march.stage == Stage::Out && std::ranges::count(toStay, march.purpose)));
    });
}

Marches membersOfRally(const Realm& realm, int64_t leadersMarch) {
    return marchesThat(realm, [=](const MarchRecord& march) { return march.rally == leadersMarch; });
}

int64_t soldiersIn(const Marches& marches) {
    int64_t soldiers = 0;
    for (const MarchRecord* march : marches) soldiers += battle::countOf(march->troops);
    return soldiers;
}

static MarchTroops sumOf(const Marches& marches, MarchTroops MarchRecord::*troops) {
    MarchTroops sum;
    for (const MarchRecord* march : marches)
        for (const auto& [id, count] : march->*troops) sum[id] += count;
    return sum;
}
MarchTroops troopsAwayOf(const Realm& realm, Uid lord) { return sumOf(marchesOf(realm, lord), &MarchRecord::troops); }
MarchTroops woundedAwayOf(const Realm& realm, Uid lord) { return sumOf(marchesOf(realm, lord), &MarchRecord::wounded); }

bool leadsRally(const MarchRecord& march) { return march.purpose == worldMapDefine::worldMapTipButtonType_jijie && march.isComing(); }
bool leadsAnyRally(const Realm& realm, Uid lord) { return hasMarchOut(realm, lord, leadsRally); }
bool isOnMarch(const Realm& realm, Uid lord, int64_t id) {
    const auto leads = [=](const TroopHero& hero) { return hero.heroID == id || hero.lieutenantID == id; };
    return std::ranges::any_of(marchesOf(realm, lord), [&](const MarchRecord* march) {
        return std::ranges::count(march->arms, id) || std::ranges::any_of(march->heroes, leads);
    });
}
bool hasMarchOut(const Realm& realm, Uid lord, const std::function<bool(const MarchRecord&)>& fits) {
    return std::ranges::any_of(marchesOf(realm, lord),
                               [&](const MarchRecord* march) { return march->stage != Stage::Back && fits(*march); });
}

int64_t arrivalOf(const Realm& realm, const MarchRecord& march, const MarchTroops& joining) {
    if (march.stage != Stage::Mustering) return march.ends;
    MarchTroops all = sumOf(membersOfRally(realm, march.id), &MarchRecord::troops);
    for (const MarchTroops* more : {&march.troops, &joining}) all.insert(more->begin(), more->end());
    return march.ends + arrivalAtPaceOf(realm, march, all) - realm.now();
}

int64_t stageEndOf(const Realm& realm, const MarchRecord& march) {
    const LandBuilding* building = march.stage == Stage::AtWork ? findLandBuilding(realm, march.goal.id) : nullptr;
    if (!building) return march.ends;
    if (building->isUnderConstruction()) return constructionEndOf(*building);
    const int64_t closes = closingTimeOf(*building);
    return closes ? std::min(closes, march.ends) : march.ends;
}

const MarchRecord& leaderOf(const Realm& realm, const MarchRecord& march) {
    const MarchRecord* leader = findMarch(realm, march.rally);
    return leader ? *leader : march;
}

ErrCode whyInVain(const Realm& realm, const MarchRecord& march, int64_t arrival) {
    if (march.shownAs) return 0;  // those that a cheat has staged may have no goal that fits
    const MarchRecord& leader = leaderOf(realm, march);
    const auto goal = findObject(realm, leader.goal.id);
    const Errand::Rules* errand = goal ? Errand::of(leader.purpose, *goal) : nullptr;
    if (!errand) return marchErrors::goalGone;
    const ErrCode refusal = errand->check ? errand->check(realm, leader.lord, *goal) : 0;
    return refusal == marchErrors::shielded && !isSafe(realm, goal->holder, arrival) ? 0 : refusal;
}

// --- From stage to stage

MarchListener::MarchListener(Hear hear) { marchListeners().push_back(hear); }

void announceMarch(Realm& realm, const MarchRecord& march, Change change) {
    realm.post(MESSAGE_WORLD_MAP_MARCH_CHANGED{march.id});
    for (const auto hear : marchListeners()) hear(realm, march, change);
}

MarchRecord& changeMarch(Realm& realm, int64_t id) { return realm.of<MarchRecord>(id); }

int64_t launchMarch(Realm& realm, MarchRecord made) {
    auto& index = marchIndex(realm);
    made.id = realm.newId("march");
    MarchRecord& march = changeMarch(realm, made.id) = made;
    index[march.id] = &march;
    march.way = MarchWay::between(march.goal.mapId, homeOf(realm, march), MapPlace::middleOf(march.goal.area()));
    const bool waitsForOthers = leadsRally(march) || march.purpose == marchPurpose::cart;
    if (waitsForOthers) enterStage(realm, march, Stage::Mustering, realm.now() + march.terms.minutes * span::minute, Change::Started);
    else enterStage(realm, march, Stage::Out, arrivalAtPaceOf(realm, march, march.troops), Change::Started);
    return march.id;
}

void finishStage(Realm& realm, int64_t id) {
    if (!findMarch(realm, id)) return;
    MarchRecord& march = changeMarch(realm, id);
    march.ends = realm.now();
    if (march.stage == Stage::Mustering) leaveAsOne(realm, march);
    else if (march.stage == Stage::Out) march.pacedFrom = 1, arrive(realm, march);
    else if (march.stage == Stage::Back) comeHome(realm, march);
    else sendHome(realm, march);
}

void stay(Realm& realm, MarchRecord& march, std::optional<int64_t> seconds) {
    enterStage(realm, march, Stage::AtWork, seconds ? realm.now() + std::max<int64_t>(1, *seconds) : march.goal.until);
}

void sendHome(Realm& realm, MarchRecord& march, MarchEnding ending) {
    if (march.stage == Stage::Back) return;
    for (const MarchRecord* member : membersOfRally(realm, march.id))
        sendHome(realm, changeMarch(realm, member->id), ending == MarchEnding::None ? MarchEnding::SentHome : ending);
    const BattlePlace place = battlePlaceOf(leaderOf(realm, march).goal);  // until they leave, his city is their goal
    const bool hasNotLeft = march.stage == Stage::Mustering;
    if (ending != MarchEnding::None)
        reportMarch(realm, march.lord, {.ending = march.ending = ending, .place = place, .hasNotLeft = hasNotLeft});

    march.way = MarchWay::between(march.goal.mapId, whereIs(realm, march), homeOf(realm, march));
    march.rally = 0;
    const Errand::Rules* errand = Errand::of(march.purpose, march.goal);
    if (std::exchange(march.stage, Stage::Back) == Stage::AtWork && errand && errand->leave) endWork(realm, march, *errand);
    march.yield.clear();
    const MarchTroops& walking = march.troops.empty() ? march.wounded : march.troops;
    enterStage(realm, march, Stage::Back, hasNotLeft ? realm.now() : arrivalAtPaceOf(realm, march, walking));
}

void moveStageEnd(Realm& realm, MarchRecord& march, int64_t ends) {
    march.ends = ends;
    stageEnds.at(realm, ends, march.id);
    announceMarch(realm, march);
    for (const MarchRecord* member : membersOfRally(realm, march.id))
        if (member->stage == Stage::Waiting) changeMarch(realm, member->id).ends = ends;
}

void hastenMarch(Realm& realm, MarchRecord& march, int64_t seconds) {
    march.pacedFrom = march.progressAt(double(realm.now()));
    march.pacedSince = realm.now();
    moveStageEnd(realm, march, realm.now() + seconds);
    for (const MarchRecord* member : membersOfRally(realm, march.id)) {
        changeMarch(realm, member->id).ends = march.ends;
        announceMarch(realm, *member);
    }
}

void sendHomeFrom(Realm& realm, int64_t objectId) {
    for (const MarchRecord* march : marchesAt(realm, objectId)) sendHome(realm, changeMarch(realm, march->id), MarchEnding::GoalGone);
}

void fetchHome(Realm& realm, const Marches& marches) {
    for (const MarchRecord* each : marches) {
        MarchRecord& march = changeMarch(realm, each->id);
        sendHome(realm, march);
        comeHome(realm, march);
    }
}
