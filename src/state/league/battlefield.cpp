#include "state/league/battlefield.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/lists.h"
#include "base/records/worldmap.h"
#include "base/settings.h"
#include "state/army/hospitals.h"
#include "state/battle/fights.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/leagueErrors.h"
#include "state/league/leagueShop.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/warPlaces.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
constexpr size_t comradesOnTheField = 10;  // of each camp, whose cities come too

/// What a player has done in the battle that he entered last.
struct FieldDeeds {
    static constexpr std::string_view name = "leagueFieldDeeds";
    int64_t legion = 0;           // for which, also once he has left its alliance
    int64_t mapId = 0;            // 0: in none
    int64_t left = 0;             // when he went home before its end
    std::map<int, int64_t> held;  // s, by the kind of place
    std::set<int64_t> taken;      // places
    int64_t killed = 0, lost = 0, powerKilled = 0;
    int joined = 0;  // battles, in all
    KEPT(legion, mapId, left, held, taken, killed, lost, powerKilled, joined)
};

int64_t pointsFor(const FieldDeeds& deeds) {
    int64_t points = deeds.killed / soldiersForPoint;
    for (const auto& [place, seconds] : deeds.held) points += seconds / span::minute * pointsOfMinute(place);
    return points;
}

bool isThere(const Realm& realm, Uid lord, int64_t mapId) { return realm.read<FieldDeeds>(lord).mapId == mapId; }

int stateRunning(const LegionRecord& legion) {
    return legion.season == gSeasonType::PINNACLE_SEASON ? gPinnacleSeasonAllianceState::RUNNING : gRegularSeasonAllianceState::RUNNING;
}
bool isFighting(const Realm& realm, int64_t id) {
    const LegionRecord& legion = realm.read<LegionRecord>(id);
    return legion.foe && legion.state() == stateRunning(legion);
}

/// In the battle that his legion fights now, or last. What he has earned there stays, also when he goes home before its end.
bool hasFought(const Realm& realm, Uid lord, int64_t id) {
    const FieldDeeds& deeds = realm.read<FieldDeeds>(lord);
    if (!realm.hasAccount(lord) || (deeds.legion ? deeds.legion : legionOf(realm, lord)) != id) return false;
    const LegionRecord& legion = realm.read<LegionRecord>(id);
    const auto fight = legion.queue.find(stateRunning(legion));
    return deeds.mapId || (fight != legion.queue.end() && deeds.left >= fight->second.starttime);
}
std::vector<Uid> playersWhoFoughtFor(const Realm& realm, int64_t id) {
    std::vector<Uid> players = realm.owners<FieldDeeds>();
    std::erase_if(players, [&](Uid lord) { return !hasFought(realm, lord, id); });
    return players;
}

/// How much of the battle is over, from 0 to 1.
double progressOf(const Realm& realm, int64_t id) {
    const LegionRecord& legion = realm.read<LegionRecord>(id);
    const auto fight = legion.queue.find(stateRunning(legion));
    if (fight == legion.queue.end() || !fight->second.totaltime) return 1;
    return std::clamp(double(realm.now() - fight->second.starttime) / double(fight->second.totaltime), 0.0, 1.0);
}

/// What the realm's own lords earn in the whole battle for the legion to which they belonged at its beginning: little in one that a cheat
/// has decided against them.
std::map<Uid, int64_t> fullScoresOf(const Realm& realm, int64_t id) {
    const LegionRecord& legion = realm.read<LegionRecord>(id);
    const double luck = legion.verdict < realm.read<LegionRecord>(legion.foe).verdict ? 0.05 : 1;
    std::map<Uid, int64_t> scores;
    for (const Uid member : legion.lastRound) {
        if (realm.hasAccount(member)) continue;
        Dice dice(realm.seed(), "leagueField", member, legion.battles);
        if (dice.chance(0.85))
            scores[member] = int64_t(luck * double(castleLevelOf(realm, member)) * (2 + 16 * dice.fraction() * dice.fraction()));
    }
    return scores;
}

TileArea wholeMap(int64_t mapId) { return MapTerrain(mapId).tiles(); }
std::vector<Uid> fightersOn(const Realm& realm, int64_t mapId) {
    const TileArea map = wholeMap(mapId);
    return lordsIn(realm, mapId, map.first, map.last);
}

void bringComrades(Realm& realm, int64_t id, int64_t mapId, Tile near) {
    const auto scores = fullScoresOf(realm, id);
    std::vector<Uid> best;
    for (const auto& [lord, score] : scores)
        if (isAtHome(realm, lord)) best.push_back(lord);
    std::ranges::sort(best, std::greater{}, [&](Uid lord) { return scores.at(lord); });
    best.resize(std::min(best.size(), comradesOnTheField));
    for (const Uid lord : best) enterWarMap(realm, lord, {gPlayerBattleGround::PYRAMID, realm.read<LegionRecord>(id).camp}, mapId, near);
}

constexpr Tile southernCamp{75, 45}, northernCamp{75, 105};
Tile campOf(const LegionRecord& legion) { return legion.camp == gAllianceWarCampType::red ? southernCamp : northernCamp; }

void countMinute(Realm& realm, int64_t mapId);
const Event nextMinute("leagueFieldMinute", [](Realm& realm, int64_t mapId) { countMinute(realm, mapId); });

/// Whoever holds a place earns by the minute.
void payHolders(Realm& realm, int64_t mapId) {
    for (const MapObject& place : savedObjectsIn(realm, mapId, wholeMap(mapId)))
        if (place.type == gMapObjTypeDef::mapObjTypeBattlefieldSite && realm.hasAccount(place.holder) &&
            isThere(realm, place.holder, mapId)) {
            FieldDeeds& deeds = realm.of<FieldDeeds>(place.holder);
            deeds.held[place.subType] += span::minute;
            deeds.taken.insert(place.id);
        }
}
void countMinute(Realm& realm, int64_t mapId) {
    if (!legionFightingOn(realm, mapId)) return;
    payHolders(realm, mapId);
    nextMinute.at(realm, realm.now() + span::minute, mapId);
}

const FightListener countsTheFallen([](Realm& realm, const Fought& fought) {
    const auto count = [&](const std::vector<battle::Outcome>& side, const std::vector<battle::Outcome>& others) {
        for (const battle::Outcome& outcome : side) {
            if (!realm.hasAccount(outcome.owner) || !realm.read<FieldDeeds>(outcome.owner).mapId) continue;
            FieldDeeds& deeds = realm.of<FieldDeeds>(outcome.owner);
            deeds.killed += outcome.killed;
            deeds.lost += battle::countOf(outcome.dead);
            for (const battle::Outcome& other : others) deeds.powerKilled += other.powerLost / std::ssize(side);
        }
    };
    count(fought.result.attackers, fought.result.defenders);
    count(fought.result.defenders, fought.result.attackers);
});

/// While the player is there, they march for the places.
std::vector<Uid> comradesAndFoes(const Realm& realm) {
    const int64_t mapId = realm.player<FieldDeeds>().mapId;
    std::vector<Uid> lords = mapId ? fightersOn(realm, mapId) : std::vector<Uid>{};
    std::erase_if(lords, [](Uid lord) { return !isSimulated(lord); });
    return lords;
}
const Habit fightInLeague("fightInLeague", {.who = comradesAndFoes, .every = 40s}, [](Realm& realm, Uid lord) {
    const int64_t mapId = cityPlaceOf(realm, lord).mapId;
    std::vector<MapObject> places = savedObjectsIn(realm, mapId, wholeMap(mapId));
    std::erase_if(places, [&](const MapObject& place) {
        return place.type != gMapObjTypeDef::mapObjTypeBattlefieldSite || place.camp == realm.read<MapMode>(lord).camp;
    });
    realm.dice().shuffle(places);
    for (const MapObject& place : places)
        if (attackToWin(realm, lord, place, worldMapDefine::worldMapTipButtonType_zhanling)) return;
});

void goHome(Realm& realm, Uid lord) {
    leaveWarMap(realm, lord);
    if (realm.hasAccount(lord)) realm.of<FieldDeeds>(lord).mapId = 0;
    if (lord == realm.uid()) realm.afterSaving([] { VeskDConfigSet(Config::pyramidWar_pyramidWarStatus, false); });
}

LeagueResult::Camp campResult(const Realm& realm, int64_t id, const std::vector<FieldPoints>& points) {
    const Legion legion = describeLegion(realm, id);
    LeagueResult::Camp camp{legion.kid, legion.aid, legion.abbr, legion.legionName, legionScoreOf(realm, id), {}};
    constexpr size_t named = 3;
    for (const FieldPoints& each : points)
        if (each.camp == realm.read<LegionRecord>(id).camp && camp.topInfo.size() < named) {
            const PlayerCard card = cardOf(realm, each.uid);
            camp.topInfo.push_back({each.nickName, each.points, card.iconID, card.avatar});
        }
    return camp;
}

/// For the shop, as its list of sources says.
int64_t shopPointsFor(const FieldDeeds& deeds, int seasonType) {
    int64_t points = 0;
    for (const auto& source : allianceWarltCtrl::getShopTaskInfo(seasonType)) {
        int64_t amount = 0;
        if (source.targetType == gPyramidwarShopPointAddType::OCCUPY_BUILDING) {
            amount = valueIn(deeds.held, int(source.event % 10));
        } else if (source.targetType == gPyramidwarShopPointAddType::KILL_SOLDIER) amount = deeds.killed;
        else if (source.targetType == gPyramidwarShopPointAddType::SOLDIER_DIE) amount = deeds.lost;
        points += amount / std::max<int64_t>(1, source.getPoint[0]) * source.getPoint[1];
    }
    return points;
}

void reward(Realm& realm, Uid lord, LeagueResult result) {
    const FieldDeeds deeds = realm.read<FieldDeeds>(lord);
    result.points = pointsFor(deeds);
    const int kind = result.isWin ? gPersonalRewardType::WIN : gPersonalRewardType::LOSE;
    result.rewards = allianceWarltCtrl::rewardFor(allianceWarltCtrl::getAlliancewarPersonalReward(kind, result.style), result.points);
    if (const int64_t points = earnLeaguePoints(realm, lord, result.style, shopPointsFor(deeds, result.style)))
        result.rewards.push_back({leaguePointsOf(result.style), points});
    if (deeds.mapId) goHome(realm, lord);
    std::vector<ItemStack> items = result.rewards;
    std::erase_if(items, [&](const ItemStack& stack) { return stack.id == leaguePointsOf(result.style); });
    gain(realm, lord, items);
    realm.of<LeagueEnd>(lord).result = std::move(result);
    realm.postTo(lord, MESSAGE_SERVER_PYRAMIDBATTLE_RESULT{});
}

/// What he hasn't seen of his last battle he sees when he is back.
const AtLogin tellOfEnd("leagueEnd", [](Realm& realm) {
    if (realm.read<LeagueEnd>(realm.uid()).result) realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_RESULT{});
});
}  // namespace

int64_t pointsOfMinute(int place) {
    switch (place) {
        case gMapBattlefieldSiteTypeDef::subMapObjTypeBigPyramid:
            return 20;
        case gMapBattlefieldSiteTypeDef::subMapObjTypeSmallPyramid:
            return 10;
        default:
            return 5;
    }
}

int64_t legionFightingOn(const Realm& realm, int64_t mapId) {
    for (const int64_t id : allLegions(realm))
        if (const LegionRecord& legion = realm.read<LegionRecord>(id);
            legion.mapId == mapId && legion.camp == gAllianceWarCampType::red && isFighting(realm, id))
            return id;
    return 0;
}

bool isInLeagueBattle(const Realm& realm, Uid lord) {
    if (realm.read<MapMode>(lord).ground == gPlayerBattleGround::PYRAMID) return true;
    const int64_t legion = legionOf(realm, lord);
    return legion && isFighting(realm, legion) && fullScoresOf(realm, legion).contains(lord);
}

bool isMissedInBattle(const Realm& realm, Uid lord) {
    const int64_t legion = legionOf(realm, lord);
    return legion && isFighting(realm, legion) && !hasFought(realm, lord, legion);
}

double leagueJoinRate(const Realm& realm, Uid lord) {
    const int battles = realm.read<LegionRecord>(legionOf(realm, lord)).battles;
    return battles ? std::min(1.0, double(realm.read<FieldDeeds>(lord).joined) / battles) : 0;
}

void openBattlefield(Realm& realm, int64_t legion) {
    const int64_t foe = realm.read<LegionRecord>(legion).foe, mapId = realm.read<LegionRecord>(legion).mapId;
    if (!isFighting(realm, legion) || nextMinute.when(realm, mapId)) return;
    furnishBattlefield(realm, "pyramid", mapId);
    for (const int64_t side : {legion, foe}) bringComrades(realm, side, mapId, campOf(realm.read<LegionRecord>(side)));
    nextMinute.at(realm, realm.now() + span::minute, mapId);
}

ErrCode whyNotEnterLeagueBattle(const Realm& realm, Uid lord) {
    const int64_t legion = legionOf(realm, lord);
    if (!legion || !isFighting(realm, legion)) return leagueErrors::noBattle;
    if (castleLevelOf(realm, lord) < CASTLE_LV15_LIMITED) return leagueErrors::tooNew;
    if (const int64_t returns = returnToLeagueBattle(realm, lord); realm.now() < returns)
        return returns < endOfFightingOn(realm, realm.read<LegionRecord>(legion).mapId) ? leagueErrors::leftLately : mapErrors::noWayBack;
    if (battle::countOf(woundedIn(realm, lord, 0)) > 0) return leagueErrors::hasWounded;
    if (battle::countOf(woundedAwayOf(realm, lord)) > 0) return leagueErrors::woundedAway;
    if (leadsAnyRally(realm, lord)) return marchErrors::leadsRally;
    return isAtHome(realm, lord) ? gErrDef::Err_None : leagueErrors::inOtherBattle;
}

ErrCode enterLeagueBattle(Realm& realm, Uid lord) {
    if (const ErrCode err = whyNotEnterLeagueBattle(realm, lord)) return err;
    const int64_t legion = legionOf(realm, lord);
    const LegionRecord& own = realm.read<LegionRecord>(legion);
    const int64_t mapId = own.mapId;
    if (const ErrCode err = enterWarMap(realm, lord, {gPlayerBattleGround::PYRAMID, own.camp}, mapId, campOf(own))) return err;
    openBattlefield(realm, legion);
    FieldDeeds& deeds = realm.of<FieldDeeds>(lord);
    if (!hasFought(realm, lord, legion)) deeds = {.joined = deeds.joined + 1};
    deeds.legion = legion, deeds.mapId = mapId;
    if (lord == realm.uid()) realm.afterSaving([] { VeskDConfigSet(Config::pyramidWar_pyramidWarStatus, true); });
    realm.postTo(lord, MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLE{});
    return gErrDef::Err_None;
}

ErrCode leaveLeagueBattle(Realm& realm, Uid lord) {
    if (!isInLeagueBattle(realm, lord)) return leagueErrors::noBattle;
    if (leadsAnyRally(realm, lord)) return marchErrors::leadsRally;
    goHome(realm, lord);
    realm.of<FieldDeeds>(lord).left = realm.now();
    return gErrDef::Err_None;
}

int64_t returnToLeagueBattle(const Realm& realm, Uid lord) {
    return realm.read<FieldDeeds>(lord).left + PYRAMIDWAR_ENTER_BATTLEGROUND_CDTIME;
}

int64_t endOfLeagueBattle(const Realm& realm, int64_t mapId) {
    const LegionRecord& legion = realm.read<LegionRecord>(legionFightingOn(realm, mapId));
    return valueIn(legion.queue, legion.state()).ends();
}

std::vector<FieldPoints> fieldPointsOf(const Realm& realm, int64_t red, int camp) {
    std::vector<FieldPoints> all;
    for (const int64_t id : {red, realm.read<LegionRecord>(red).foe}) {
        const LegionRecord& legion = realm.read<LegionRecord>(id);
        if (camp && camp != legion.camp) continue;
        const double progress = progressOf(realm, id);
        const auto add = [&](Uid lord, int64_t points, int occupied, int64_t powerKilled) {
            const PlayerCard card = cardOf(realm, lord);
            all.push_back({lord, card.allianceAbbr, card.nickName, card.totalFc, points, legion.camp, occupied, powerKilled});
        };
        for (const auto& [lord, full] : fullScoresOf(realm, id)) {
            const auto points = int64_t(double(full) * progress);
            constexpr int64_t powerOfPoint = 900;
            add(lord, points, int(points / 150), points * powerOfPoint);
        }
        for (const Uid lord : playersWhoFoughtFor(realm, id)) {
            const FieldDeeds& deeds = realm.read<FieldDeeds>(lord);
            add(lord, pointsFor(deeds), int(deeds.taken.size()), deeds.powerKilled);
        }
    }
    std::ranges::stable_sort(all, std::greater{}, &FieldPoints::points);
    return all;
}

int64_t legionScoreOf(const Realm& realm, int64_t id) {
    int64_t score = 0;
    for (const auto& [lord, full] : fullScoresOf(realm, id)) score += int64_t(double(full) * progressOf(realm, id));
    for (const Uid lord : playersWhoFoughtFor(realm, id)) score += pointsFor(realm.read<FieldDeeds>(lord));
    return score;
}

void countLastMinute(Realm& realm, int64_t red) {
    const int64_t mapId = realm.read<LegionRecord>(red).mapId;
    if (const auto ends = nextMinute.when(realm, mapId); ends && *ends <= realm.now()) payHolders(realm, mapId);
}

void closeBattlefield(Realm& realm, int64_t red, bool redWon) {
    const int64_t blue = realm.read<LegionRecord>(red).foe, mapId = realm.read<LegionRecord>(red).mapId;
    if (!nextMinute.when(realm, mapId)) return;  // no player came
    const auto points = fieldPointsOf(realm, red);
    LeagueResult result{.attacker = campResult(realm, red, points), .defender = campResult(realm, blue, points)};
    result.style = realm.read<LegionRecord>(red).season;
    nextMinute.cancel(realm, mapId);
    std::vector<std::pair<Uid, bool>> atHome;  // who has left before its end, and whether he was of the red camp
    for (const int64_t id : {red, blue})
        for (const Uid lord : playersWhoFoughtFor(realm, id))
            if (!realm.read<FieldDeeds>(lord).mapId) atHome.emplace_back(lord, id == red);
    for (const Uid lord : fightersOn(realm, mapId)) {
        if (!realm.hasAccount(lord)) {
            goHome(realm, lord);
            continue;
        }
        result.isWin = (realm.read<MapMode>(lord).camp == gAllianceWarCampType::red) == redWon;
        reward(realm, lord, result);
    }
    for (const auto& [lord, wasRed] : atHome) {
        result.isWin = wasRed == redWon;
        reward(realm, lord, result);
    }
    clearMap(realm, mapId);
}
