#include <algorithm>
#include <ranges>

#include "base/lists.h"
#include "state/activities/timetable.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/records.h"
#include "state/city/grownHarvest.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/population.h"

using namespace mobilization;
using namespace gMobilizationActivityStatus;
using namespace gMobilizationAliStatus;
using mobilizationltCtrl::getTaskInfo;

// What everybody may ask of the mobilization. The work of simulated lords follows from the seed: kept is only when one has left.

namespace {
struct PlannedTask {
    int64_t type = 0, accepted = 0, ended = 0;
    bool isGivenUp = false;
};

Dice planOf(const Realm& realm, Uid lord) { return Dice(realm.seed(), "mobilization", lord, seasonOf(realm).number); }
int64_t rollCount(Dice& plan) { return plan.roll(0, tasksEach); }

/// All that he has done by that time, in order. A castle that grows later brings no past work.
std::vector<PlannedTask> planUntil(const Realm& realm, Uid lord, int64_t time, const std::vector<int64_t>& types) {
    const Season& season = seasonOf(realm);
    const SeededLord* seeded = populationOf(realm).lord(lord);
    const int64_t age = std::max<int64_t>(0, rollCallOf(realm) - realm.founded());
    if (!seeded || types.empty() || seeded->castleAt(age) < MOBILIZATION_CASTLE_NEED) return {};
    Dice dice = planOf(realm, lord);
    const int64_t count = rollCount(dice), each = open / std::max<int64_t>(1, count);
    std::vector<PlannedTask> tasks;
    for (int64_t begins = season.opened; std::ssize(tasks) < count && begins < time; begins += each) {
        const int64_t accepted = begins + dice.roll(0, each / 3), ended = accepted + dice.roll(each / 10, each / 2);
        const PlannedTask task{dice.pick(types), accepted, ended, dice.chance(0.07)};
        if (accepted <= time) tasks.push_back(task);
    }
    return tasks;
}

/// Until when each simulated lord has worked for that alliance: whoever was a member when the mobilization opened does so until he leaves.
using Workers = std::map<Uid, int64_t>;
Workers workersFor(const Realm& realm, int64_t aid) {
    const Season& season = seasonOf(realm);
    const int64_t now = season.counted ? season.counted : realm.now();
    Workers workers;
    if (const Board& kept = realm.read<Board>(aid); kept.season == season.number)
        for (const auto& [lord, left] : kept.leftAt) workers[lord] = std::min(left, now);
    if (const AllianceRecord* alliance = findAlliance(realm, aid))
        for (const auto& [lord, member] : alliance->members)
            if (isSimulated(lord) && wasInTime(realm, member.joined)) workers[lord] = now;
    return workers;
}

struct Work {
    int64_t score = 0;
    int accepted = 0, handedIn = 0;
};
Work workPlannedFor(const Realm& realm, Uid lord, int64_t until, const std::vector<int64_t>& types) {
    Work work;
    for (const PlannedTask& task : planUntil(realm, lord, until, types)) {
        ++work.accepted;
        if (task.isGivenUp || task.ended > until) continue;
        ++work.handedIn;
        work.score += getTaskInfo(task.type).point;
    }
    return work;
}
/// For that alliance; a member may have begun with another one.
Work workOf(const Realm& realm, Uid lord, int64_t aid, const Workers& workers, const std::vector<int64_t>& types) {
    Work work = workPlannedFor(realm, lord, valueIn(workers, lord), types);
    if (const Mobilized& kept = realm.read<Mobilized>(lord); kept.season == seasonOf(realm).number && kept.aid == aid) {
        work.score += kept.score;
        work.accepted += kept.accepted + kept.claimed;
        work.handedIn += kept.handedIn + kept.claimed;
    }
    return work;
}

int64_t scoreOfAlliance(const Realm& realm, int64_t aid) {
    const std::vector<int64_t> types = mobilizationltCtrl::taskTypes(true);
    int64_t score = 0;
    if (const Board& kept = realm.read<Board>(aid); kept.season == seasonOf(realm).number) {
        score = kept.score;
        for (const auto& [lord, points] : kept.left) score += points;
    }
    for (const auto& [lord, until] : workersFor(realm, aid)) score += workPlannedFor(realm, lord, until, types).score;
    return score;
}
}  // namespace

int64_t mobilization::secondsFor(const Realm& realm, int64_t type) {
    const int64_t lasts = getTaskInfo(type).lasts, over = mobilizationPhase(realm).calculatetime;
    return over ? std::min(lasts, over - realm.now()) : lasts;
}

int mobilization::tasksPlannedFor(const Realm& realm, Uid lord) {
    Dice plan = planOf(realm, lord);
    return isSimulated(lord) ? int(rollCount(plan)) : 0;
}

// --- The group

mobilization::Group mobilization::rankedGroupOf(const Realm& realm, int64_t aid) {
    constexpr int groupSize = 15;
    std::vector<int64_t> rivals = seasonOf(realm).alliances;
    std::erase(rivals, aid);
    Dice(realm.seed(), "mobilizationGroup", aid, seasonOf(realm).number).shuffle(rivals);
    rivals.resize(std::min<size_t>(rivals.size(), groupSize - 1));
    std::erase_if(rivals, [&](int64_t rival) { return !findAlliance(realm, rival); });  // a dissolved one leaves its place to the next
    rivals.push_back(aid);
    Group group;
    for (const int64_t each : rivals) group.emplace_back(each, scoreOfAlliance(realm, each));
    std::ranges::sort(group, [](const auto& a, const auto& b) { return std::pair(-a.second, a.first) < std::pair(-b.second, b.first); });
    return group;
}
int mobilization::placeIn(const Group& group, int64_t aid) {
    const auto own = std::ranges::find(group, aid, &std::pair<int64_t, int64_t>::first);
    return own == group.end() ? 0 : int(own - group.begin()) + 1;
}
int mobilization::levelAfter(int level, int place) {
    constexpr int lastToRise = 5, firstToFall = 11;
    const int change = place <= lastToRise ? 1 : place >= firstToFall ? -1 : 0;
    return std::clamp(level + change, gMobilizationMatchDef::MATCH_LEV_1 + 0, gMobilizationMatchDef::MATCH_LEV_MAX + 0);
}

// --- Reading

MobilizationPhase mobilizationPhase(const Realm& realm) {
    const timetable::Running running = timetable::standingOf(realm, activity).phase(1);
    switch (running.kind) {
        case ACTIVITY_PREPAREING:
            return {running.kind, running.ends, running.ends + open, running.ends + open + counting};
        case ACTIVITY_OPEN:
            return {running.kind, 0, running.ends, running.ends + counting};
        case ACTIVITY_CALCULATE:
            return {running.kind, 0, 0, running.ends};
        default:
            return {};
    }
}

bool takesPartInMobilization(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    if (!alliance) return false;
    const bool hasEarned = seasonOf(realm).counted && boardOf(realm, aid).score != 0;
    return hasEarned || std::ssize(alliance->members) >= seasonOf(realm).leastMembers;
}

int mobilizationStandingOf(const Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    const Mobilized& kept = realm.read<Mobilized>(lord);
    const bool isKept = kept.season == seasonOf(realm).number;
    if (isKept && kept.standing) return kept.standing;
    const int64_t first = isKept ? kept.aid : firstAllianceOf(realm, lord);
    if (!first) return STATUS_NOT_JOIN_WHEN_START;
    if (aid != first) return aid ? STATUS_NOT_ORIGIN_ALLIANCE : STATUS_NOT_ORIGIN_ALLIANCE_AND_NO_ALI;
    if (!takesPartInMobilization(realm, aid)) return STATUS_ALLIANCE_UNORGANIZED;
    return castleLevelOf(realm, lord) < MOBILIZATION_CASTLE_NEED ? STATUS_NOT_CASTLE_NOTENOUGH : STATUS_NORMAL;
}

static MobilizationTask describeTask(const HeldTask& held) {
    const auto& type = getTaskInfo(held.type);
    return {.tasktypeid = held.type,
            .point = type.point,
            .taskstatus = held.status,
            .curnum = held.count,
            .conditionnum = type.target,
            .endtime = held.ends,
            .lasttime = held.lasts ? held.lasts : type.lasts};
}

PersonalMission mobilizationMissionOf(const Realm& realm, Uid lord) {
    const Mobilized record = recordOf(realm, lord);
    PersonalMission mission{.curmission = describeTask(record.task),
                            .missiontimes = tasksEach,
                            .buymissiontimes = record.bought,
                            .totalmissiontimes = record.accepted,
                            .abbr = record.abbr,
                            .name = record.fullName,
                            .matchlev = boardOf(realm, record.aid).level,
                            .isAwardTaken = record.isAwardTaken};
    mission.awardListInfo = mobilizationltCtrl::stageChoices(mission.matchlev);
    return mission;
}

std::vector<ItemStack> mobilizationRewardOf(const Realm& realm, Uid lord, int64_t tasktypeid) {
    return grownReward(realm, lord, mobilizationltCtrl::getTaskInfo(tasktypeid).reward, smallCastle);
}

std::vector<MobilizationTask> personalTasksOf(const Realm& realm, Uid lord) {
    std::vector<MobilizationTask> tasks;
    for (const HeldTask& held : recordOf(realm, lord).ownList) tasks.push_back(describeTask(held));
    return tasks;
}

int mobilizationResetsOf(const Realm& realm, Uid lord) { return recordOf(realm, lord).resets; }
StageChoices stageChoicesOf(const Realm& realm, Uid lord) { return recordOf(realm, lord).choices; }
int64_t mobilizationScoreOf(const Realm& realm, Uid lord) {
    const int64_t aid = recordOf(realm, lord).aid;
    return workOf(realm, lord, aid, workersFor(realm, aid), mobilizationltCtrl::taskTypes(true)).score;
}

int matchLevelOf(const Realm& realm, int64_t aid) { return boardOf(realm, aid).level; }
int64_t mobilizationPointsOf(const Realm& realm, int64_t aid) { return scoreOfAlliance(realm, aid); }

AllianceMobilization allianceMobilizationOf(const Realm& realm, int64_t aid) {
    const Board board = boardOf(realm, aid);
    const auto group = rankedGroupOf(realm, aid);
    const int place = placeIn(group, aid);
    AllianceMobilization mobilization{.matchlev = board.level,
                                      .newmatchlev = levelAfter(board.level, place),
                                      .score = group[size_t(place) - 1].second,
                                      .grouprank = place};
    for (const Board::Place& each : board.places) {
        const auto& type = getTaskInfo(each.type);
        const bool isComing = each.newOneAt > realm.now();
        mobilization.MissionData.push_back({.index = int(mobilization.MissionData.size()) + 1,
                                            .tasktypeid = each.type,
                                            .point = type.point,
                                            .deltime = isComing ? each.newOneAt - seasonOf(realm).newTaskAfter : 0,
                                            .generatetime = isComing ? each.newOneAt : 0,
                                            .lasttime = secondsFor(realm, each.type)});
    }
    return mobilization;
}

/// Places wait for points: 0 until then.
static int placeWith(int64_t score, int place) { return score > 0 ? place : 0; }

MobilizationRanking<MobilizationMemberRank> mobilizedMembers(const Realm& realm, Uid lord) {
    MobilizationRanking<MobilizationMemberRank> ranking;
    const auto types = mobilizationltCtrl::taskTypes(true);
    const int64_t aid = allianceIdOf(realm, lord);
    const Workers workers = workersFor(realm, aid);
    for (const Uid member : membersOf(realm, aid)) {
        const Work work = workOf(realm, member, aid, workers, types);
        ranking.rankdata.push_back({.uInfo = cardOf(realm, member),
                                    .alliancerank = membershipOf(realm, member).rank,
                                    .score = work.score,
                                    .completenum = work.handedIn,
                                    .receivenum = work.accepted});
    }
    std::ranges::stable_sort(ranking.rankdata, std::greater(), &MobilizationMemberRank::score);
    for (size_t i = 0; i < ranking.rankdata.size(); ++i) {
        ranking.rankdata[i].rank = placeWith(ranking.rankdata[i].score, int(i) + 1);
        if (ranking.rankdata[i].uInfo.uid == lord) ranking.currank = int(i) + 1;
    }
    return ranking;
}

MobilizationRanking<MobilizationAllianceRank> mobilizationGroup(const Realm& realm, int64_t aid) {
    MobilizationRanking<MobilizationAllianceRank> ranking;
    if (!takesPartInMobilization(realm, aid)) return ranking;
    const auto group = rankedGroupOf(realm, aid);
    ranking.currank = placeIn(group, aid);
    for (const auto& [each, score] : group) {
        const Alliance alliance = allianceCardOf(realm, each).value_or(Alliance());
        ranking.rankdata.push_back({.rank = placeWith(score, int(ranking.rankdata.size()) + 1),
                                    .aid = each,
                                    .kid = alliance.sourceKid,
                                    .allianceFlag = alliance.flag,
                                    .allianceAbbr = alliance.abbr,
                                    .allianceName = alliance.name,
                                    .leadername = alliance.leaderName,
                                    .score = score});
    }
    return ranking;
}

std::vector<MobilizationLogEntry> mobilizationLogOf(const Realm& realm, int64_t aid) {
    using namespace gMobilizationOperateType;
    std::vector<MobilizationLogEntry> log;
    const Board board = boardOf(realm, aid);
    std::map<Uid, std::string> names;
    const auto nameOf = [&](Uid lord) -> const std::string& {
        std::string& name = names[lord];
        if (name.empty()) name = cardOf(realm, lord).nickName;
        return name;
    };
    const std::vector<int64_t> lines = linesOf(realm, aid, board);
    for (const int64_t id : lines | std::views::reverse) {
        const LogLine& line = realm.read<LogLine>(id);
        log.push_back({line.time, nameOf(line.lord), line.operation, line.type});
    }
    const auto types = mobilizationltCtrl::taskTypes(true);
    for (const auto& [lord, until] : workersFor(realm, aid))
        for (const PlannedTask& task : planUntil(realm, lord, until, types)) {
            log.push_back({task.accepted, nameOf(lord), OPERATE_ACCEPT, task.type});
            if (task.ended <= until) log.push_back({task.ended, nameOf(lord), task.isGivenUp ? OPERATE_ABORT : OPERATE_COMMIT, task.type});
        }
    std::ranges::stable_sort(log, std::greater(), &MobilizationLogEntry::time);
    return log;
}
