/*
 * Works out from the realm's seed and the present time which battles are on in the rooms, who
 * fights in them and how they stand. No battle is saved: roomAt turns the clock into a battle
 * number and a phase, and teamsOf draws the lords of that battle, so the same seed and moment give
 * the same answer. The describing functions turn a room into what screens show, with scores that
 * grow by the minute. For the battle that the player watches, they add what his Spectator record
 * has counted and take places from the real map.
 */
#include "state/remains/remainsRooms.h"

#include <algorithm>

#include "base/constants/mapDef.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/realm/existing.h"
#include "state/remains/watchedBattle.h"

using serviceFunctions::NameMatch;

namespace {
constexpr int64_t firstMap = GAME_KINGDOM_ID_ASSIGN::RUINS.START + 1;
// A cycle is 1800 + 3600 + 1800 = 7200 s: waiting, fighting, resting.
constexpr int64_t waits = 30 * span::minute, rests = 30 * span::minute, cycle = waits + RemainsRoom::lasts + rests;
// With 300 s between rooms, 24 of them fill a cycle, so some battle is running at any moment. Room
// 24 lags by exactly 7200 s: it is in step with room 0, one battle number behind.
constexpr int64_t apart = 5 * span::minute;  // one room begins so much after the other
constexpr size_t teamSize = TEAM_MEMBER_MAX;

using Teams = std::array<std::vector<Uid>, remainsCamps>;

/// Lords of other kingdoms. Each belongs to one room, so none fights twice at a time.
const Teams& teamsOf(const Realm& realm, int number, int64_t battle) {
    // Keeps the last draw of each room, as the teams are asked for far more often than they
    // change. The returned reference shows other lords once that room is asked for another battle
    // or seed; roomAt therefore copies it.
    static std::array<std::pair<std::optional<std::pair<uint64_t, int64_t>>, Teams>, remainsRoomCount> known;
    auto& [key, teams] = known[size_t(number)];
    if (const std::pair wanted{realm.seed(), battle}; key != wanted) {
        key = wanted;
        std::vector<Uid> lords;
        // The remainder picks the room, so uid 57 can only fight in room 57 % 25 = 7.
        for (const SeededLord& lord : populationOf(realm).lords)
            if (lord.kid != homeKingdom && lord.uid % remainsRoomCount == number) lords.push_back(lord.uid);
        Dice(realm.seed(), "remainsTeams", number, battle).shuffle(lords);
        lords.resize(std::min(lords.size(), teamSize * remainsCamps));
        // Too few lords still make two teams. An odd one goes to the second: 7 lords become 3 and
        // 4.
        const auto half = lords.begin() + std::ssize(lords) / 2;
        teams = {std::vector(lords.begin(), half), std::vector(half, lords.end())};
    }
    return teams;
}

/// Half of them are champions: more than a spectator gets at once.
int divisionOf(int number) {
    using namespace RUINS_WAR_SEGMENT;
    // The row repeats every four rooms: room 5 takes entry 5 % 4 = 1.
    constexpr int divisions[] = {RUINS_WAR_SEGMENT_6, RUINS_WAR_SEGMENT_7, RUINS_WAR_SEGMENT_8, RUINS_WAR_SEGMENT_7};
    return divisions[size_t(number) % std::size(divisions)];
}

// Room 3 at time 98000: its own clock shows 98000 - 900 = 97100, which is battle 13 and 3500 s
// into the cycle. That lies between 1800 and 5400, so it is being fought, and it started at 98000
// - 3500 + 1800 = 96300.
RemainsRoom roomAt(const Realm& realm, int number) {
    const int64_t time = realm.now() - number * apart, battle = time / cycle, into = time % cycle;
    RemainsRoom room{.mapId = firstMap + number,
                     .battle = battle,
                     .segment = divisionOf(number),
                     .isXianXia = number == remainsRoomCount - 1,
                     .starts = realm.now() - into + waits,
                     .teams = teamsOf(realm, number, battle)};
    room.status = into < waits                        ? gKingdomWarStatusType::close
                  : into < waits + RemainsRoom::lasts ? gKingdomWarStatusType::inWar
                                                      : gKingdomWarStatusType::rule;
    return room;
}

// Whole minutes, from 0 before the start to 60 once the battle is over, so scores stand still
// between minutes and keep their final value while the room rests. 150 s give 2.
double minutesFought(const Realm& realm, const RemainsRoom& room) {
    return double(std::clamp<int64_t>(realm.now() - room.starts, 0, RemainsRoom::lasts) / span::minute);
}
}  // namespace

// A lord's rank in his team is his index into the camp's table of places, so the order of the
// teams must not change during a battle. Who isn't in the room gets an empty tile.
Tile RemainsRoom::placeOf(Uid lord) const {
    for (size_t camp = 0; camp < teams.size(); ++camp) {
        const auto place = std::ranges::find(teams[camp], lord);
        if (place != teams[camp].end()) return RW_PLAYER_CAMP_POS(int(camp) + 1)[size_t(place - teams[camp].begin())];
    }
    return {};
}

// Numbers run from 0 to 24; a map outside that range has no room, which callers treat as no
// battle.
std::optional<RemainsRoom> findRemainsRoom(const Realm& realm, int64_t mapId) {
    const int64_t number = mapId - firstMap;
    return 0 <= number && number < remainsRoomCount ? std::optional(roomAt(realm, int(number))) : std::nullopt;
}

std::vector<RemainsRoom> remainsRooms(const Realm& realm) {
    std::vector<RemainsRoom> rooms;
    for (int number = 0; number < remainsRoomCount; ++number) rooms.push_back(roomAt(realm, number));
    return rooms;
}

std::vector<RemainsRoom> searchRemainsRooms(const Realm& realm, const AnchorRoomQuery& query) {
    std::vector<RemainsRoom> rooms = remainsRooms(realm);
    // A criterion that the query leaves out excludes nothing; a given name needs at least a vague
    // match.
    std::erase_if(rooms, [&](const RemainsRoom& room) {
        return (query.segment && room.segment != *query.segment) ||
               (query.nickname && findLordCalled(realm, room, *query.nickname) == NameMatch::None);
    });
    constexpr int order[] = {3, 1, 0, 2};  // by status: those that run, then those to come
    std::ranges::stable_sort(rooms, {}, [&](const RemainsRoom& room) { return order[room.status]; });
    // Done last, so an exact name outranks the status. Being stable, it keeps the order by status
    // within both groups.
    if (query.nickname)
        std::ranges::stable_partition(
            rooms, [&](const RemainsRoom& room) { return findLordCalled(realm, room, *query.nickname) == NameMatch::Equal; });
    return rooms;
}

NameMatch findLordCalled(const Realm& realm, const RemainsRoom& room, std::string_view name) {
    NameMatch best = NameMatch::None;
    for (const auto& team : room.teams)
        for (const Uid lord : team) {
            const NameMatch match = serviceFunctions::vagueCompare(name, existing(populationOf(realm).lord(lord)).name);
            // Nothing comes nearer than an equal name, so the search can stop here.
            if (match == NameMatch::Equal) return match;
            if (match != NameMatch::None) best = match;
        }
    return best;
}

// The dice are seeded by lord and battle, so the answer holds for the whole battle. bringTeams and
// describePlayer both ask and must agree on who is missing.
bool staysAway(const Realm& realm, const RemainsRoom& room, Uid lord) {
    return Dice(realm.seed(), "remainsAbsent", lord, room.battle).chance(0.1);
}

AnchorRoom describeRoom(const Realm& realm, const RemainsRoom& room) {
    AnchorRoom shown{.mapId = room.mapId, .warStatus = room.status, .warStartTime = room.starts, .warTotalTime = RemainsRoom::lasts};
    for (int camp = 1; camp <= remainsCamps; ++camp) {
        const auto& team = room.teams[size_t(camp - 1)];
        shown.pointsData[camp] = remainsPointsOf(realm, room, camp);
        // An empty team has points but no camp entry, as there is no leader to show. The camp's id
        // is unique across battles: battle 13, room 3, camp 2 gives 13 * 50 + 3 * 2 + 2 = 658.
        if (!team.empty())
            shown.warCampData[camp] = {camp, room.battle * remainsRoomCount * remainsCamps + (room.mapId - firstMap) * remainsCamps + camp,
                                       cardOf(realm, team.front())};
    }
    return shown;
}

RemainsPlayer describePlayer(const Realm& realm, const RemainsRoom& room, Uid lord) {
    const PlayerCard card = cardOf(realm, lord);
    // Seeded alike at each call, so a lord keeps his numbers. They depend on the order of the
    // rolls: one put in between would change all that follow.
    Dice dice(realm.seed(), "remainsLord", lord, room.battle);
    const bool isThere = !staysAway(realm, room, lord);
    const double minutes = isThere ? minutesFought(realm, room) : 0;
    // Rolls an amount for an hour and takes the share of the minutes fought, rounded down: 3000
    // after 20 minutes is 1000. An absent lord has 0 minutes and so gets 0.
    const auto soFar = [&](int64_t least, int64_t mostAnHour) { return int64_t(double(dice.roll(least, mostAnHour)) * minutes / 60); };
    RemainsPlayer player{.uid = lord,
                         .fromKid = card.kid,
                         .headid = card.iconID,
                         .avatar = card.avatar,
                         .nickName = card.nickName,
                         .allianceAbb = card.allianceAbbr,
                         .segment = std::max(1, room.segment - int(dice.roll(0, 1)))};
    player.point = soFar(600, 6000);
    player.killArmyFc = player.point * 850;
    player.killRedNpcNum = int(soFar(0, 9)), player.killBlueNpcNum = int(soFar(0, 9));
    player.atkCityWinNum = int(soFar(0, 6));
    player.isIn = room.status == gKingdomWarStatusType::inWar && isThere;
    const Spectator* spectator = spectatorOf(realm, room);
    if (!spectator) return player;
    const CityPlace city = cityPlaceOf(realm, lord);
    // In the watched battle the real map decides: a lord whose city isn't there doesn't count as
    // in, whatever the schedule says.
    player.isIn = city.mapId == room.mapId;
    const Tile tile = player.isIn ? city.tile : room.placeOf(lord);  // elsewhere he stands on another map
    player.x = tile.x, player.y = tile.y;
    if (player.isIn) player.beAttackStatus = targetStatusAt(realm, room.mapId, city.tile);
    // Deeds come on top of the figures by the clock and don't replace them, so beginning to watch
    // never lowers a score.
    if (const auto seen = spectator->deeds.find(lord); seen != spectator->deeds.end()) {
        player.point += seen->second.points, player.killArmyFc += seen->second.power, player.atkCityWinNum += seen->second.cities;
        player.killMyBossNum = seen->second.bosses[0], player.killZjssgBossNum = seen->second.bosses[1];
        player.moveCityCDEndTime = seen->second.rests;
    }
    return player;
}

// Adds up the very points that describePlayer shows, so a camp's score matches its list of
// players. Camps count from 1, the array from 0.
int64_t remainsPointsOf(const Realm& realm, const RemainsRoom& room, int camp) {
    int64_t points = 0;
    for (const Uid lord : room.teams[size_t(camp - 1)]) points += describePlayer(realm, room, lord).point;
    return points;
}
