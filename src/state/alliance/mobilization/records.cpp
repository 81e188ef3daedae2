#include "state/alliance/mobilization/records.h"

#include <algorithm>

#include "base/constants/gameDefines.h"
#include "base/lists.h"
#include "base/records/activities.h"
#include "base/records/scenes.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"

namespace mobilization {
std::vector<HeldTask> dealOwnList(const Realm& realm, Uid lord, int64_t season, int resets, const std::vector<HeldTask>& before) {
    constexpr size_t ownListSize = 8;
    std::vector<int64_t> types = mobilizationltCtrl::taskTypes(false);
    std::erase_if(types, [&](int64_t type) { return !mobilizationltCtrl::getTaskInfo(type).isLeftFor(realm, lord); });
    Dice(realm.seed(), "mobilizationList", lord, season * 1000 + resets).shuffle(types);
    std::ranges::stable_partition(types, [&](int64_t type) { return !findIn(before, type, &HeldTask::type); });
    std::vector<HeldTask> list;
    for (size_t i = 0; i < std::min(types.size(), ownListSize); ++i) list.push_back({types[i]});
    return list;
}

int64_t firstAllianceOf(const Realm& realm, Uid lord) {
    const bool cameLater = isSimulated(lord) && !wasInTime(realm, membershipOf(realm, lord).joined);
    return cameLater ? 0 : allianceIdOf(realm, lord);
}

Mobilized recordOf(const Realm& realm, Uid lord) {
    const int season = seasonOf(realm).number;
    if (const Mobilized& kept = realm.read<Mobilized>(lord); kept.season == season) return kept;
    Mobilized record{.season = season, .aid = firstAllianceOf(realm, lord), .ownList = dealOwnList(realm, lord, season, 0)};
    if (const AllianceRecord* alliance = findAlliance(realm, record.aid))
        record.abbr = alliance->abbr, record.fullName = alliance->fullName;
    return record;
}
Mobilized& changeRecord(Realm& realm, Uid lord) {
    Mobilized& kept = realm.of<Mobilized>(lord);
    if (kept.season != seasonOf(realm).number) kept = recordOf(realm, lord);
    return kept;
}

static int firstMatchLevel(const Realm& realm, int64_t aid) {
    constexpr int membersForALevel = 15;
    return std::clamp(int(membersOf(realm, aid).size()) / membersForALevel, gMobilizationMatchDef::MATCH_LEV_1 + 0,
                      gMobilizationMatchDef::MATCH_LEV_MAX + 0);
}

Board boardOf(const Realm& realm, int64_t aid) {
    const int season = seasonOf(realm).number;
    const Board& kept = realm.read<Board>(aid);
    if (kept.season == season) return kept;
    Board board{.season = season, .level = kept.nextLevel ? kept.nextLevel : firstMatchLevel(realm, aid)};
    board.firstLine = board.nextLine = kept.nextLine;
    const std::vector<int64_t> types = mobilizationltCtrl::taskTypes(true);
    Dice dice(realm.seed(), "mobilizationBoard", aid, season);
    while (!types.empty() && std::ssize(board.places) < boardSize) board.places.push_back({dice.pick(types)});
    return board;
}
std::vector<int64_t> linesOf(const Realm& realm, int64_t aid, const Board& board) {
    return realm.owners<LogLine>(LogLine::idOf(aid, board.firstLine), LogLine::idOf(aid, board.nextLine) - 1);
}
Board& changeBoard(Realm& realm, int64_t aid) {
    if (const Board& kept = realm.read<Board>(aid); kept.season != seasonOf(realm).number) {
        const Board fresh = boardOf(realm, aid);
        for (const int64_t line : linesOf(realm, aid, kept)) realm.drop<LogLine>(line);
        realm.of<Board>(aid) = fresh;
    }
    return realm.of<Board>(aid);
}

void tellBadges(Realm& realm, Uid lord) {
    realm.postTo(lord, MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ALLIANCE_TASK});
    realm.postTo(lord, MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{activity});
}
void tellOwnList(Realm& realm, Uid lord, bool isReset) {
    realm.postTo(lord, MESSAGE_ALLIANCE_TASK_REFRESH{isReset});
    tellBadges(realm, lord);
}

void writeLine(Realm& realm, int64_t aid, Uid lord, int operation, int64_t type) {
    const int64_t number = changeBoard(realm, aid).nextLine++;
    realm.of<LogLine>(LogLine::idOf(aid, number)) = {realm.now(), lord, operation, type};
    tellMembers<MESSAGE_ALLIANCE_NEW_TASK_LOG>(realm, aid);
}
}  // namespace mobilization
