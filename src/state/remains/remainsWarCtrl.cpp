/*
 * Answers what screens ask about the watched battle: the state of its tiles, its bosses, its
 * score, and the names and grades that go with them. It changes nothing. The player's Spectator
 * record tells which map he watches, and the room is worked out anew at each question. Without a
 * watched map the answers are empty or free.
 */
#include "state/remains/remainsWarCtrl.h"

#include <algorithm>

#include "base/lists.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "state/kingdom/lords.h"
#include "state/remains/anchorDef.h"
#include "state/remains/remainsWarUtil.h"
#include "state/remains/watchedBattle.h"
#include "state/worldMap/tileArea.h"

namespace {
Spectator::Boss bossOf(const Spectator& spectator, int bossType) { return valueIn(spectator.bosses, bossType); }
// A boss with no return time gives 0. Once the time has passed the result turns negative, which
// also means that it is up.
int64_t untilReturn(const Spectator& spectator, int bossType) {
    const int64_t returns = bossOf(spectator, bossType).returns;
    return returns ? returns - serverTime() : 0;
}
// A killer of 0 means that nobody has slain this boss in the watched battle yet.
std::optional<PlayerCard> killerOf(const Realm& realm, int bossType) {
    const Uid killer = bossOf(realm.player<Spectator>(), bossType).killer;
    return killer ? std::optional(cardOf(realm, killer)) : std::nullopt;
}
}  // namespace

// The tile comes counted from 1, while targetStatusAt looks it up as the map counts, so it is
// converted first.
int remainsWarCtrl::getBuildingStatus(Tile cell) const {
    const int64_t mapId = player<Spectator>().mapId;
    return mapId ? targetStatusAt(realm(), mapId, mapSyncUtilClient::serverTOClientPos(cell)) : gQueueTargetStatusType::free;
}
int64_t remainsWarCtrl::getBossRefreshTime_My() const { return untilReturn(player<Spectator>(), remainsMap::northBoss); }
int64_t remainsWarCtrl::getBossRefreshTime_Zjssg() const { return untilReturn(player<Spectator>(), remainsMap::southBoss); }
std::optional<PlayerCard> remainsWarCtrl::getBossKiller_My() const { return killerOf(realm(), remainsMap::northBoss); }
std::optional<PlayerCard> remainsWarCtrl::getBossKiller_Zjssg() const { return killerOf(realm(), remainsMap::southBoss); }

std::optional<AnchorRoom> remainsWarCtrl::getRemainsWarData() const {
    const auto room = findRemainsRoom(realm(), player<Spectator>().mapId);
    return room ? std::optional(describeRoom(realm(), *room)) : std::nullopt;
}
std::map<int, AnchorRoom::Camp> remainsWarCtrl::getRemainsWarCampData() const {
    const auto war = getRemainsWarData();
    return war ? war->warCampData : std::map<int, AnchorRoom::Camp>{};
}

std::string remainsWarRead::getDanName(int segment) { return i18n("remains_dan_" + std::to_string(segment)); }
std::string remainsWarRead::getScoreName(int grade) { return i18n("remains_grade_" + std::to_string(grade)); }

// The grade is the number of thresholds reached. 499 points reach one and give grade 1, 1500 reach
// three and give 3, and from 8000 on it stays 6.
int remainsWarltCtrl::getRuinsWarGrade(int64_t points) {
    constexpr int64_t needed[] = {0, 500, 1500, 3000, 5000, 8000};
    return int(std::ranges::upper_bound(needed, points) - std::begin(needed));
}

bool remainsWarUtil::checkIsInRemainsXianXia() {
    const auto room = findRemainsRoom(Realm::seen(), Realm::seen().player<Spectator>().mapId);
    return room && room->isXianXia;
}
