// What keeps the war list and the watch tower busy: strangers who go for the player and his allies, and allies who help.
#include <ranges>

#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/enemies/enemies.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/army/army.h"
#include "state/battle/fights.h"
#include "state/city/buffs.h"
#include "state/heroes/heroes.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/marches/scouting.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
bool isOpenTo(const Realm& realm, Uid attacker, Uid lord) {
    return !planMarch(realm, attacker, {.purpose = worldMapTipButtonType_gongji, .goal = cityObjectOf(realm, lord).id}).refusal;
}

void keepNearest(const Realm& realm, std::vector<Uid>& lords, size_t count) {
    nearestFirst(realm, tileOf(realm, realm.uid()), lords);
    lords.resize(std::min(lords.size(), count));
}

/// Of the player's alliance, or of one that it keeps the peace with.
bool isFriend(const Realm& realm, Uid lord) {
    return areAllies(realm, lord, realm.uid()) || keepPeace(realm, allianceIdOf(realm, lord), allianceIdOf(realm, realm.uid()));
}

/// Strangers with a third to two and a half times the player's power who live nearest to him.
std::vector<Uid> rivals(const Realm& realm) {
    constexpr size_t nearest = 12;
    const int64_t own = powerOf(realm, realm.uid());
    std::vector<Uid> lords = lordsOf(realm);
    std::erase_if(lords, [&](Uid lord) {
        if (!isSimulated(lord) || castleLevelOf(realm, lord) < leastRaidersCastle || isFriend(realm, lord)) return true;
        const int64_t power = powerOf(realm, lord);
        return 2 * power > 5 * own || 3 * power < own;
    });
    keepNearest(realm, lords, nearest);
    return lords;
}

/// Whom his alliance fights: some of each alliance on its black list, and as many neighbours.
std::vector<Uid> foesOfAlliance(const Realm& realm) {
    constexpr int range = 120;
    constexpr size_t ofEachKind = 12;
    const int64_t own = allianceIdOf(realm, realm.uid());
    if (!own) return {};
    std::vector<Uid> listed, strangers = lordsNear(realm, realm.uid(), range);
    const auto& lists = realm.read<AllianceLists>(own).listed;
    const auto isBlack = [](const auto& entry) { return entry.second == gAllianceBWListType::BLACK; };
    const auto alliances = size_t(std::ranges::count_if(lists, isBlack));
    for (const auto& [aid, listType] : lists | std::views::filter(isBlack)) {
        std::vector<Uid> members = membersOf(realm, aid);
        keepNearest(realm, members, std::max<size_t>(1, ofEachKind / alliances));
        listed.insert(listed.end(), members.begin(), members.end());
    }
    std::erase_if(strangers, [&](Uid lord) { return isFriend(realm, lord) || castleLevelOf(realm, lord) < leastRaidersCastle; });
    keepNearest(realm, strangers, ofEachKind);
    listed.insert(listed.end(), strangers.begin(), strangers.end());
    std::erase_if(listed, std::not_fn(isSimulated));
    return listed;
}

/// When a city last fell, and when it was last fought over.
struct CityFall {
    static constexpr std::string_view name = "cityFall";
    int64_t time = 0, fought = 0;
    KEPT(time, fought)
};
const FightListener noteFall([](Realm& realm, const Fought& fought) {
    const Uid victim = fought.occasion.subject;
    if (!isRaid(realm, fought)) return;
    CityFall& last = realm.of<CityFall>(victim);
    last.fought = realm.now();
    if (fought.result.attackersWon) last.time = realm.now();
});
/// He needs two days to heal and to train after a defeat; a player also after any fight that has filled more than half of his hospitals.
bool isRecovering(const Realm& realm, Uid victim) {
    const auto isRecent = [&](int64_t time) { return time && realm.now() < time + 2 * span::day; };
    const CityFall& last = realm.read<CityFall>(victim);
    return isRecent(last.time) || (realm.hasAccount(victim) && isRecent(last.fought) &&
                                   battle::countOf(realm.read<Army>(victim).wounded) > hospitalRoomOf(realm, victim));
}

/// How many join his rally. A player who is away can't answer it: they are so few that his wounded will fill half of his free beds at most.
int comradesAgainst(const Realm& realm, Uid lord, Uid victim) {
    int comrades = 2;
    if (!realm.hasAccount(victim)) return comrades;
    const HeroList heroes = bestHeroesOf(realm, lord);
    const battle::Force force = musterForce(realm, lord, bestTroopsOf(realm, lord, marchCapacityOf(realm, lord, heroes)), heroes);
    battle::Battle storm{.attackers = {force}, .defenders = {musterDefence(realm, victim)}, .yieldsAt = cityYieldsAt};
    const int64_t beds = bedsLeftOf(realm, victim);
    for (; comrades; --comrades) {
        storm.attackers.assign(size_t(comrades) + 1, force);
        const battle::Result result = foresee(realm, {"city", victim, true}, storm);
        if (battle::countOf(result.defenders.front().fallen) * 2 <= beds) break;
    }
    return comrades;
}

/// False when he can't, or finds it not worth the way.
bool raid(Realm& realm, Uid lord, Uid victim) {
    if (isRecovering(realm, victim)) return false;
    constexpr double howManyRally = 0.3;
    const int comrades = realm.dice().chance(howManyRally) ? comradesAgainst(realm, lord, victim) : 0;
    const bool isRally = comrades > 0;
    int64_t id = 0;
    const MarchOrder order{.purpose = isRally ? worldMapTipButtonType_jijie : worldMapTipButtonType_gongji,
                           .goal = cityObjectOf(realm, victim).id};
    const ErrCode err = sendBestTroops(realm, lord, order, 1, &id);
    if (!err && isRally) callAlliesTo(realm, existing(findMarch(realm, id)), comrades);
    return !err;
}

/// A look at his city; nothing is taken.
void scout(Realm& realm, Uid lord, Uid victim) {
    if (!effectOf(realm, victim, gBuffEffect::ANTI_SCOUT))
        launchMarch(realm, {.lord = lord, .purpose = worldMapTipButtonType_zhencha, .goal = cityObjectOf(realm, victim)});
}
/// Where he has seen few soldiers he comes back with many.
void comeBackToWeak(Realm& realm, const Party& party, MapObject city) {
    const Uid scout = party.front()->lord;
    reportMarch(realm, city.holder, {.ending = MarchEnding::Scouted, .other = scout});
    if (isSimulated(scout) && soldiersSeenAt(realm, city.holder) < marchCapacityOf(realm, scout) / 2) raid(realm, scout, city.holder);
}
const Errand scouting(
    worldMapTipButtonType_zhencha, {gMapObjTypeDef::mapObjTypePlayer},
    {.queueType = gMapMoveLineServerType::moveLineTypeScout, .isHostile = true, .isBloodless = true, .arrive = comeBackToWeak});

/// Desert Mist hides the city from scouts who are on their way too.
const AfterChange<Buffs> mistTurnsScoutsBack([](Realm& realm, Uid lord) {
    if (!effectOf(realm, lord, gBuffEffect::ANTI_SCOUT)) return;
    const auto seeksHim = [=](const MarchRecord& march) {
        return march.purpose == worldMapTipButtonType_zhencha && march.stage == MarchRecord::Stage::Out && march.goal.holder == lord;
    };
    for (const MarchRecord* scout : marchesThat(realm, seeksHim)) {
        reportMarch(realm, lord, {.ending = MarchEnding::Hidden, .other = scout->lord});
        sendHome(realm, changeMarch(realm, scout->id), MarchEnding::GoalGone);
    }
});

const Habit threatenPlayer("threatenPlayer", {.who = rivals, .every = 6h, .harmsHim = true}, [](Realm& realm, Uid lord) {
    constexpr double howManyScout = 0.4;
    const Uid player = realm.uid();
    if (!isOpenTo(realm, lord, player)) return;
    if (realm.dice().chance(howManyScout) || !raid(realm, lord, player)) scout(realm, lord, player);
});

const Habit threatenAllies("threatenAllies", {.who = foesOfAlliance, .every = 30min}, [](Realm& realm, Uid lord) {
    std::vector<Uid> allies = Circle::Allies(realm);
    std::erase_if(allies, [&](Uid ally) { return !isOpenTo(realm, lord, ally) || isRecovering(realm, ally); });
    if (allies.empty()) return;
    keepNearest(realm, allies, 10);
    raid(realm, lord, realm.dice().pick(allies));
});

const Habit bringResources("bringResources", {.who = Circle::Allies, .every = 90min}, [](Realm& realm, Uid ally) {
    constexpr ItemId kinds[] = {gIDDef::FOOD, gIDDef::WOOD};
    // As much as the player could give back: more would build a newcomer's city for him.
    const int64_t load = std::min(marketLoadOf(realm, ally), marketLoadOf(realm, realm.uid())) / 2;
    if (!load) return;
    startMarch(realm, ally,
               {.purpose = worldMapTipButtonType_ziyuanYuanzhu,
                .goal = cityObjectOf(realm, realm.uid()).id,
                .resources = {{realm.dice().pick(kinds), load}}});
});
}  // namespace
