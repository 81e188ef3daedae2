#include "state/alliance/mobilization/mobilization.h"

#include <algorithm>

#include "app/common/core/settings.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/gameIDDef.h"
#include "app/records/activities.h"
#include "app/records/scenes.h"
#include "state/activities/timetable.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/standing.h"
#include "state/items/possessions.h"
#include "state/kingdom/cheats.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/realm/postOnce.h"

using namespace gMobilizationActivityStatus;
using namespace gMobilizationTaskStatus;
using namespace gMobilizationAliStatus;
using mobilizationltCtrl::getTaskInfo;

namespace {
constexpr int64_t activity = gActivityTimeActivityID::ALLIANCE_MOBILIZATION_ACTIVITY;
constexpr int64_t preparing = span::day, open = 5 * span::day, counting = span::day;
constexpr int boardSize = 12, ownListSize = 8, tasksEach = 10, mostBought = 1, groupSize = 15;

/// The running mobilization, else the last one. Testers may change its rules.
struct Season {
    static constexpr std::string_view name = "mobilizationSeason";
    int number = 0;
    int64_t opened = 0, counted = 0;  // counted 0: it is still open
    int leastMembers = MOBILIZATION_MEMBER_NEED;
    int64_t replaceAfter = 30 * span::minute;  // a deleted task
    KEPT(number, opened, counted, leastMembers, replaceAfter)
};
const Season& seasonOf(const Realm& realm) { return realm.kingdom<Season>(); }

struct HeldTask {
    int64_t type = 0, count = 0;
    int status = TASK_STATUS_DOING;
    int64_t ends = 0;  // of one from the board
    KEPT(type, count, status, ends)
};

/// What a lord does in a mobilization. By his uid.
struct Mobilized {
    static constexpr std::string_view name = "mobilized";
    int season = 0;
    int64_t aid = 0;  // with which he began
    HeldTask task{.status = TASK_STATUS_TASK_NIL};
    std::vector<HeldTask> ownList;
    int accepted = 0, handedIn = 0, bought = 0;  // from the board
    int claimed = 0, resets = 0;                 // of his own list
    int64_t score = 0;
    std::map<int, int> choices;
    bool isAwardTaken = false;
    int standing = 0;  // what a cheat says
    KEPT(season, aid, task, ownList, accepted, handedIn, bought, claimed, resets, score, choices, isAwardTaken, standing)
};

/// What an alliance has in a mobilization. By its aid.
struct Board {
    static constexpr std::string_view name = "mobilizationBoard";
    struct Place {
        int64_t type = 0, newOneAt = 0;  // newOneAt: the task was deleted
        KEPT(type, newOneAt)
    };
    int season = 0, level = 0, nextLevel = 0;
    std::vector<Place> places;
    int64_t score = 0;                    // without what follows from the seed
    int64_t firstLine = 0, nextLine = 0;  // of its log
    KEPT(season, level, nextLevel, places, score, firstLine, nextLine)
};

struct LogLine {
    static constexpr std::string_view name = "mobilizationLine";
    static int64_t idOf(int64_t aid, int64_t number) { return aid << 32 | number; }
    int64_t time = 0;
    Uid lord = 0;
    int operation = 0;
    int64_t type = 0;
    KEPT(time, lord, operation, type)
};

// --- Records begin anew with each mobilization, when they are first asked for

std::vector<HeldTask> dealOwnList(const Realm& realm, Uid lord, int season, int resets) {
    std::vector<int64_t> types = mobilizationltCtrl::taskTypes(false);
    Dice(realm.seed(), "mobilizationList", lord, season * 1000 + resets).shuffle(types);
    std::vector<HeldTask> list;
    for (size_t i = 0; i < std::min<size_t>(types.size(), ownListSize); ++i) list.push_back({types[i]});
    return list;
}

/// Whoever came after the opening begins with the alliance that he joins first.
Mobilized recordOf(const Realm& realm, Uid lord) {
    const int season = seasonOf(realm).number;
    if (const Mobilized& kept = realm.read<Mobilized>(lord); kept.season == season && season) return kept;
    return {.season = season, .aid = allianceIdOf(realm, lord), .ownList = dealOwnList(realm, lord, season, 0)};
}
Mobilized& changeRecord(Realm& realm, Uid lord) {
    Mobilized& kept = realm.of<Mobilized>(lord);
    if (kept.season != seasonOf(realm).number) kept = recordOf(realm, lord);
    return kept;
}

int firstMatchLevel(const Realm& realm, int64_t aid) {
    constexpr int membersForALevel = 15;
    return std::clamp(int(membersOf(realm, aid).size()) / membersForALevel, gMobilizationMatchDef::MATCH_LEV_1 + 0,
                      gMobilizationMatchDef::MATCH_LEV_MAX + 0);
}

Board boardOf(const Realm& realm, int64_t aid) {
    const int season = seasonOf(realm).number;
    const Board& kept = realm.read<Board>(aid);
    if (kept.season == season && season) return kept;
    Board board{.season = season, .level = kept.nextLevel ? kept.nextLevel : firstMatchLevel(realm, aid)};
    board.firstLine = board.nextLine = kept.nextLine;
    const std::vector<int64_t> types = mobilizationltCtrl::taskTypes(true);
    Dice dice(realm.seed(), "mobilizationBoard", aid, season);
    while (!types.empty() && std::ssize(board.places) < boardSize) board.places.push_back({dice.pick(types)});
    return board;
}
Board& changeBoard(Realm& realm, int64_t aid) {
    if (const Board& kept = realm.read<Board>(aid); kept.season != seasonOf(realm).number) {
        const Board fresh = boardOf(realm, aid);
        for (int64_t line = kept.firstLine; line < kept.nextLine; ++line) realm.drop<LogLine>(LogLine::idOf(aid, line));
        realm.of<Board>(aid) = fresh;
    }
    return realm.of<Board>(aid);
}

// --- What simulated lords do

struct PlannedTask {
    int64_t type = 0, accepted = 0, ended = 0;
    bool isGivenUp = false;
};

/// All that he has done by now, in order.
std::vector<PlannedTask> tasksPlannedFor(const Realm& realm, Uid lord, const std::vector<int64_t>& types) {
    const Season& season = seasonOf(realm);
    if (!isSimulated(lord) || types.empty() || castleLevelOf(realm, lord) < MOBILIZATION_CASTLE_NEED) return {};
    const int64_t now = season.counted ? season.counted : realm.now();
    Dice dice(realm.seed(), "mobilization", lord, season.number);
    const int64_t count = dice.roll(0, tasksEach), each = open / std::max<int64_t>(1, count);
    std::vector<PlannedTask> tasks;
    for (int64_t begins = season.opened; std::ssize(tasks) < count && begins < now; begins += each) {
        const int64_t accepted = begins + dice.roll(0, each / 3), ended = accepted + dice.roll(each / 10, each / 2);
        const PlannedTask task{dice.pick(types), accepted, ended, dice.chance(0.07)};
        if (accepted <= now) tasks.push_back(task);
    }
    return tasks;
}

struct Work {
    int64_t score = 0;
    int accepted = 0, handedIn = 0;
};
Work workPlannedFor(const Realm& realm, Uid lord, const std::vector<int64_t>& types) {
    const Season& season = seasonOf(realm);
    const int64_t now = season.counted ? season.counted : realm.now();
    Work work;
    for (const PlannedTask& task : tasksPlannedFor(realm, lord, types)) {
        ++work.accepted;
        if (task.isGivenUp || task.ended > now) continue;
        ++work.handedIn;
        work.score += getTaskInfo(task.type).point;
    }
    return work;
}
Work workOf(const Realm& realm, Uid lord, const std::vector<int64_t>& types) {
    Work work = workPlannedFor(realm, lord, types);
    if (const Mobilized& kept = realm.read<Mobilized>(lord); kept.season == seasonOf(realm).number) {
        work.score += kept.score;
        work.accepted += kept.accepted + kept.claimed;
        work.handedIn += kept.handedIn + kept.claimed;
    }
    return work;
}

int64_t scoreOfAlliance(const Realm& realm, int64_t aid) {
    const std::vector<int64_t> types = mobilizationltCtrl::taskTypes(true);
    const Board& kept = realm.read<Board>(aid);
    int64_t score = kept.season == seasonOf(realm).number ? kept.score : 0;
    for (const Uid member : membersOf(realm, aid)) score += workPlannedFor(realm, member, types).score;
    return score;
}

/// With their points, the best first.
std::vector<std::pair<int64_t, int64_t>> rankedGroupOf(const Realm& realm, int64_t aid) {
    std::vector<int64_t> rivals;
    for (int64_t kid = 1; kid <= kingdomCount; ++kid)
        for (const int64_t other : alliancesOf(realm, kid))
            if (other != aid && takesPartInMobilization(realm, other)) rivals.push_back(other);
    Dice(realm.seed(), "mobilizationGroup", aid, seasonOf(realm).number).shuffle(rivals);
    rivals.resize(std::min<size_t>(rivals.size(), groupSize - 1));
    rivals.push_back(aid);
    std::vector<std::pair<int64_t, int64_t>> group;
    for (const int64_t each : rivals) group.emplace_back(each, scoreOfAlliance(realm, each));
    std::ranges::sort(group, [](const auto& a, const auto& b) { return std::pair(-a.second, a.first) < std::pair(-b.second, b.first); });
    return group;
}
int placeIn(const std::vector<std::pair<int64_t, int64_t>>& group, int64_t aid) {
    const auto own = std::ranges::find(group, aid, &std::pair<int64_t, int64_t>::first);
    return own == group.end() ? 0 : int(own - group.begin()) + 1;
}
int levelAfter(int level, int place) {
    constexpr int lastToRise = 5, firstToFall = 11;
    const int change = place <= lastToRise ? 1 : place >= firstToFall ? -1 : 0;
    return std::clamp(level + change, gMobilizationMatchDef::MATCH_LEV_1 + 0, gMobilizationMatchDef::MATCH_LEV_MAX + 0);
}

// --- Telling the player

bool isAllyOfPlayer(const Realm& realm, int64_t aid) { return aid && aid == allianceIdOf(realm, realm.uid()); }
template <class M>
void tellMembers(Realm& realm, int64_t aid) {
    if (isAllyOfPlayer(realm, aid)) postOnce<M>(realm);
}
void tellBadges(Realm& realm, Uid lord) {
    realm.postTo(lord, MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ALLIANCE_TASK});
    realm.postTo(lord, MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{activity});
}
void tellOwnList(Realm& realm, Uid lord, bool isReset = false) {
    realm.postTo(lord, MESSAGE_ALLIANCE_TASK_REFRESH{isReset});
    tellBadges(realm, lord);
}

void writeLine(Realm& realm, int64_t aid, Uid lord, int operation, int64_t type) {
    const int64_t number = changeBoard(realm, aid).nextLine++;
    realm.of<LogLine>(LogLine::idOf(aid, number)) = {realm.now(), lord, operation, type};
    tellMembers<MESSAGE_ALLIANCE_NEW_TASK_LOG>(realm, aid);
}

// --- Tasks

ErrCode checkTakingPart(const Realm& realm, Uid lord) {
    if (mobilizationPhase(realm).status != ACTIVITY_OPEN) return allianceErrors::notMobilizing;
    return mobilizationStandingOf(realm, lord) == STATUS_NORMAL ? gErrDef::Err_None : allianceErrors::notMobilized;
}

const LordEvent taskRunsOut("mobilizationTaskEnds", [](Realm& realm, Uid lord, int64_t) {
    if (recordOf(realm, lord).task.status != TASK_STATUS_DOING) return;
    changeRecord(realm, lord).task.status = TASK_STATUS_TIME_OUT;
    realm.postTo(lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
});

/// Its subject is the alliance and the place on its board.
const Event taskIsReplaced("mobilizationTaskComes", [](Realm& realm, int64_t subject) {
    const int64_t aid = subject / boardSize;
    if (!findAlliance(realm, aid)) return;
    Board& board = changeBoard(realm, aid);
    board.places[size_t(subject % boardSize)] = {realm.dice().pick(mobilizationltCtrl::taskTypes(true))};
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(realm, aid);
});

/// A place on the board that holds a task now.
bool isTaskThere(const Realm& realm, const Board& board, int index) {
    return index >= 1 && index <= std::ssize(board.places) && board.places[size_t(index) - 1].newOneAt <= realm.now();
}

void advance(HeldTask& task, const DoneDeed& done) {
    const auto& type = getTaskInfo(task.type);
    if (task.status != TASK_STATUS_DOING || !type.counts(done)) return;
    task.count = std::min(type.target, task.count + done.count);
    if (task.count == type.target) task.status = TASK_STATUS_COMPLETE;
}
bool counts(const HeldTask& task, const DoneDeed& done) { return task.status == TASK_STATUS_DOING && getTaskInfo(task.type).counts(done); }

const DeedListener workForTheAlliance([](Realm& realm, const DoneDeed& done) {
    if (!realm.hasAccount(done.lord) || checkTakingPart(realm, done.lord)) return;
    const Mobilized record = recordOf(realm, done.lord);
    const bool advancesOwn = std::ranges::any_of(record.ownList, [&](const HeldTask& task) { return counts(task, done); });
    const bool advancesShared = counts(record.task, done);
    if (!advancesOwn && !advancesShared) return;
    Mobilized& changed = changeRecord(realm, done.lord);
    for (HeldTask& task : changed.ownList) advance(task, done);
    advance(changed.task, done);
    if (advancesOwn) tellOwnList(realm, done.lord);
    if (advancesShared) realm.postTo(done.lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
});

void earn(Realm& realm, Uid lord, int64_t type) {
    const auto& task = getTaskInfo(type);
    Mobilized& record = changeRecord(realm, lord);
    record.score += task.point;
    ++(task.isShared() ? record.handedIn : record.claimed);
    changeBoard(realm, record.aid).score += task.point;
    if (!isSimulated(lord)) gainShown(realm, lord, task.reward);
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_SCORE>(realm, record.aid);
}

/// A member takes a task, or hands his in; now and then an officer deletes one.
const Habit mobilizing("mobilizationTask", {.who = Circle::Allies, .every = 3min}, [](Realm& realm, Uid lord) {
    if (checkTakingPart(realm, lord)) return;
    if (recordOf(realm, lord).task.status == TASK_STATUS_DOING) {
        HeldTask& task = changeRecord(realm, lord).task;
        task.status = TASK_STATUS_COMPLETE;
        completeMobilizationTask(realm, lord, task.type);
    } else if (const int index = int(realm.roll(1, boardSize)); !realm.dice().chance(0.1) || deleteMobilizationTask(realm, lord, index)) {
        acceptMobilizationTask(realm, lord, index);
    }
});

// --- Its phases

/// Players who have an account, by the alliance with which they began.
std::map<int64_t, std::vector<Uid>> mobilizedPlayers(const Realm& realm) {
    std::map<int64_t, std::vector<Uid>> players;
    for (const Uid lord : realm.players())
        if (const int64_t aid = recordOf(realm, lord).aid; findAlliance(realm, aid)) players[aid].push_back(lord);
    return players;
}

void openSeason(Realm& realm, const timetable::Standing& now) {
    Season& season = realm.kingdom<Season>();
    season.number = now.openCount;
    season.opened = now.phase(1).begins;
    season.counted = 0;
    const bool beganEarlier = season.opened < realm.now();  // the realm was founded into it
    if (beganEarlier) return;
    for (const Uid lord : realm.players()) changeRecord(realm, lord);
    realm.afterSaving([] { VeskDConfigSet(Config::alliance_mobilization, false); });  // he hasn't looked at this one
}

ErrCode checkStageChoices(const Realm& realm, Uid lord, const StageChoices& choices) {
    const Mobilized record = recordOf(realm, lord);
    const Board board = boardOf(realm, record.aid);
    const int reached = mobilizationltCtrl::getActivitStage(scoreOfAlliance(realm, record.aid), board.level);
    if (!reached) return allianceErrors::noStageReached;
    const auto stages = mobilizationltCtrl::stageChoices(board.level);
    for (int stage = 1; stage <= reached; ++stage) {
        const auto chosen = choices.find(stage);
        if (chosen == choices.end()) return allianceErrors::stageNotChosen;
        if (!std::ranges::count(stages[size_t(stage) - 1], chosen->second, &StageChoice::index)) return gErrDef::Err_ILLEGAL_PARAMS;
    }
    return gErrDef::Err_None;
}

bool mayHaveStageRewards(const Realm& realm, Uid lord) {
    return mobilizationStandingOf(realm, lord) == STATUS_NORMAL && castleLevelOf(realm, lord) >= CASTLE_LV15_LIMITED &&
           !recordOf(realm, lord).isAwardTaken;
}

/// Of every reached stage what he chose, else the first.
std::vector<ItemStack> takeStageRewards(Realm& realm, Uid lord) {
    Mobilized& record = changeRecord(realm, lord);
    const int level = boardOf(realm, record.aid).level;
    const auto stages = mobilizationltCtrl::stageChoices(level);
    const int reached = mobilizationltCtrl::getActivitStage(scoreOfAlliance(realm, record.aid), level);
    record.isAwardTaken = true;
    std::vector<ItemStack> rewards;
    for (int stage = 1; stage <= reached; ++stage) {
        const auto& choices = stages[size_t(stage) - 1];
        const auto chosen = std::ranges::find(choices, record.choices[stage], &StageChoice::index);
        if (!choices.empty()) rewards.push_back((chosen == choices.end() ? choices.front() : *chosen).reward);
    }
    return rewards;
}

void closeSeason(Realm& realm) {
    if (!seasonOf(realm).number) return;
    for (const auto& [aid, players] : mobilizedPlayers(realm)) {
        if (!takesPartInMobilization(realm, aid)) continue;
        const auto group = rankedGroupOf(realm, aid);
        const int place = placeIn(group, aid);
        Board& board = changeBoard(realm, aid);
        board.nextLevel = levelAfter(board.level, place);
        realm.of<AllianceStanding>(group.front().first).mobiBestUntil = realm.now() + span::fortnight;
        for (const Uid lord : players) {
            if (mobilizationStandingOf(realm, lord) != STATUS_NORMAL) continue;
            gain(realm, lord, mobilizationltCtrl::rewardOfPlace(board.level, place));
            if (mayHaveStageRewards(realm, lord)) gain(realm, lord, takeStageRewards(realm, lord));
        }
    }
}

void followPhases(Realm& realm, const timetable::Standing& now) {
    const int64_t ends = now.phase(now.isOpen()).ends;
    const bool isPast = ends && ends <= realm.present();
    if (now.began(ACTIVITY_OPEN, 1)) openSeason(realm, now);
    if (now.began(ACTIVITY_CALCULATE, 1)) {
        realm.kingdom<Season>().counted = realm.now();
        if (!isPast) realm.post(MESSAGE_ALLIANCE_TASK_ENTER_CALCULATE{});
    }
    if (now.began(gActivityState::CLOSE)) {
        closeSeason(realm);
        if (!isPast) realm.post(MESSAGE_ALLIANCE_TASK_ACTIVITY_CLOSE{});
    }
    if (isPast) return;
    realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
    tellBadges(realm, realm.uid());
}

/// The kingdom is founded on the third day of one.
const timetable::Schedule fortnights({.id = activity,
                                      .every = span::fortnight,
                                      .first = -(preparing + 2 * span::day + 9 * span::hour),
                                      .fromFounding = true,
                                      .phases = {{.kind = gActivityState::OPEN,
                                                  .inner = {{.kind = ACTIVITY_PREPAREING, .lasts = preparing},
                                                            {.kind = ACTIVITY_OPEN, .lasts = open},
                                                            {.kind = ACTIVITY_CALCULATE, .lasts = counting}}}},
                                      .changed = followPhases});

const MembershipListener changeOfStanding([](Realm& realm, const MembershipListener::Change& change) {
    if (!realm.hasAccount(change.lord) || !seasonOf(realm).number) return;
    if (change.joined) changeRecord(realm, change.lord);  // whoever came late begins with his first alliance
    realm.postTo(change.lord, MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
});

// --- Cheats

const Cheat standingCheat("mobilization", "STANDING", "his standing in the mobilization, 1 to 6 (gMobilizationAliStatus); 0: the true one",
                          [](Realm& realm, int standing) -> ErrCode {
                              if (standing < 0 || standing > STATUS_NOT_JOIN_WHEN_START) return Cheat::misused;
                              changeRecord(realm, realm.uid()).standing = standing;
                              realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
                              return Cheat::done;
                          });
const Cheat scoreCheat("mobilizationScore", "POINTS", "so many points are his alliance's in all",
                       [](Realm& realm, int64_t points) -> ErrCode {
                           const int64_t aid = allianceIdOf(realm, realm.uid());
                           if (!aid) return allianceErrors::notMember;
                           if (points < 0) return Cheat::misused;
                           changeBoard(realm, aid).score += points - scoreOfAlliance(realm, aid);
                           realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_SCORE{});
                           return Cheat::done;
                       });
const Cheat taskCheat("mobilizationTask", "TYPE [DONE]",
                      "that task stands first in his own list or on the board; one that he has is done so far",
                      [](Realm& realm, int64_t type, std::optional<int64_t> done) -> ErrCode {
                          const auto* task = mobilizationltCtrl::findTask(type);
                          if (!task || done.value_or(0) < 0 || done.value_or(0) > task->target) return Cheat::misused;
                          const int64_t aid = allianceIdOf(realm, realm.uid()), count = done.value_or(0);
                          if (!aid) return allianceErrors::notMember;
                          const HeldTask held{type, count, count == task->target ? TASK_STATUS_COMPLETE : TASK_STATUS_DOING};
                          Mobilized& record = changeRecord(realm, realm.uid());
                          if (!task->isShared()) {
                              std::erase_if(record.ownList, [=](const HeldTask& other) { return other.type == type; });
                              record.ownList.insert(record.ownList.begin(), held);
                          } else if (done && record.task.type == type) {
                              record.task = {type, count, held.status, record.task.ends};
                          } else {
                              changeBoard(realm, aid).places.front() = {type};
                          }
                          tellOwnList(realm, realm.uid());
                          realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
                          return Cheat::done;
                      });
const Cheat logCheat("mobilizationLog", "COUNT", "adds so many lines to the log of his alliance's mobilization",
                     [](Realm& realm, int count) -> ErrCode {
                         constexpr int most = 10000;
                         const int64_t aid = allianceIdOf(realm, realm.uid());
                         if (!aid) return allianceErrors::notMember;
                         if (count < 1 || count > most) return Cheat::misused;
                         const auto members = membersOf(realm, aid);
                         const auto types = mobilizationltCtrl::taskTypes(true);
                         for (int i = 0; i < count; ++i)
                             writeLine(realm, aid, members[size_t(i) % members.size()], i % gMobilizationOperateType::OPERATE_BUYTIMES + 1,
                                       types[size_t(i) % types.size()]);
                         return Cheat::done;
                     });
const Cheat beginIt("CREATE_MOBILIZATION_ACTIVITY", "", "opens a mobilization", [](Realm& realm) -> ErrCode {
    timetable::bringTo(realm, activity, gActivityState::CLOSE);
    timetable::bringTo(realm, activity, gActivityState::OPEN);
    timetable::endPhase(realm, activity);  // the preparation
    return Cheat::done;
});
const Cheat nextPhase("CHANGE_MOBILIZATION_STATE", "", "ends the mobilization's phase", [](Realm& realm) -> ErrCode {
    timetable::endPhase(realm, activity);
    return Cheat::done;
});
const Cheat fewerMembers("CHANGE_MOBILIZATION_MEMBER", "MINMEMBER", "so many members are enough for the mobilization",
                         [](Realm& realm, int least) -> ErrCode {
                             if (least < MOBILIZATION_MIN_MEMBER) return Cheat::misused;
                             realm.kingdom<Season>().leastMembers = least;
                             realm.post(MESSAGE_ALLIANCE_TASK_UPDATE_STATE{});
                             return Cheat::done;
                         });
const Cheat soonerTasks("CHANGE_MOBILIZATION_REGENERATE", "TIME", "seconds until a deleted task of the board is replaced",
                        [](Realm& realm, int64_t seconds) -> ErrCode {
                            if (seconds < 1) return Cheat::misused;
                            realm.kingdom<Season>().replaceAfter = seconds;
                            return Cheat::done;
                        });
}  // namespace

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
    return alliance && std::ssize(alliance->members) >= seasonOf(realm).leastMembers;
}

int mobilizationStandingOf(const Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    const Mobilized& kept = realm.read<Mobilized>(lord);
    const bool isKept = kept.season == seasonOf(realm).number && kept.season;
    if (isKept && kept.standing) return kept.standing;
    const int64_t first = isKept ? kept.aid : aid;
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
            .lasttime = type.lasts};
}

PersonalMission mobilizationMissionOf(const Realm& realm, Uid lord) {
    const Mobilized record = recordOf(realm, lord);
    PersonalMission mission{.curmission = describeTask(record.task),
                            .missiontimes = tasksEach,
                            .buymissiontimes = record.bought,
                            .totalmissiontimes = record.accepted,
                            .matchlev = boardOf(realm, record.aid).level,
                            .isAwardTaken = record.isAwardTaken};
    if (const AllianceRecord* alliance = findAlliance(realm, record.aid)) mission.abbr = alliance->abbr, mission.name = alliance->fullName;
    mission.awardListInfo = mobilizationltCtrl::stageChoices(mission.matchlev);
    return mission;
}

std::vector<MobilizationTask> personalTasksOf(const Realm& realm, Uid lord) {
    std::vector<MobilizationTask> tasks;
    for (const HeldTask& held : recordOf(realm, lord).ownList) tasks.push_back(describeTask(held));
    return tasks;
}

int mobilizationResetsOf(const Realm& realm, Uid lord) { return recordOf(realm, lord).resets; }
StageChoices stageChoicesOf(const Realm& realm, Uid lord) { return recordOf(realm, lord).choices; }
int64_t mobilizationScoreOf(const Realm& realm, Uid lord) { return workOf(realm, lord, mobilizationltCtrl::taskTypes(true)).score; }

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
                                            .deltime = isComing ? each.newOneAt - seasonOf(realm).replaceAfter : 0,
                                            .generatetime = isComing ? each.newOneAt : 0,
                                            .lasttime = type.lasts});
    }
    return mobilization;
}

MobilizationRanking<MobilizationMemberRank> mobilizedMembers(const Realm& realm, Uid lord) {
    MobilizationRanking<MobilizationMemberRank> ranking;
    const auto types = mobilizationltCtrl::taskTypes(true);
    for (const Uid member : membersOf(realm, allianceIdOf(realm, lord))) {
        const Work work = workOf(realm, member, types);
        ranking.rankdata.push_back({.uInfo = cardOf(realm, member),
                                    .alliancerank = membershipOf(realm, member).rank,
                                    .score = work.score,
                                    .completenum = work.handedIn,
                                    .receivenum = work.accepted});
    }
    std::ranges::stable_sort(ranking.rankdata, std::greater(), &MobilizationMemberRank::score);
    for (size_t i = 0; i < ranking.rankdata.size(); ++i) {
        ranking.rankdata[i].rank = int(i) + 1;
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
        ranking.rankdata.push_back({.rank = int(ranking.rankdata.size()) + 1,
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
    for (int64_t number = board.nextLine - 1; number >= board.firstLine; --number) {
        const LogLine& line = realm.read<LogLine>(LogLine::idOf(aid, number));
        log.push_back({line.time, nameOf(line.lord), line.operation, line.type});
    }
    const auto types = mobilizationltCtrl::taskTypes(true);
    const int64_t now = seasonOf(realm).counted ? seasonOf(realm).counted : realm.now();
    for (const Uid member : membersOf(realm, aid))
        for (const PlannedTask& task : tasksPlannedFor(realm, member, types)) {
            log.push_back({task.accepted, nameOf(member), OPERATE_ACCEPT, task.type});
            if (task.ended <= now) log.push_back({task.ended, nameOf(member), task.isGivenUp ? OPERATE_ABORT : OPERATE_COMMIT, task.type});
        }
    std::ranges::stable_sort(log, std::greater(), &MobilizationLogEntry::time);
    return log;
}

// --- Doing

ErrCode acceptMobilizationTask(Realm& realm, Uid lord, int index) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const Mobilized record = recordOf(realm, lord);
    if (record.task.status == TASK_STATUS_DOING || record.task.status == TASK_STATUS_COMPLETE) return allianceErrors::holdsTask;
    if (record.accepted >= tasksEach + record.bought) return allianceErrors::noTaskLeft;
    const Board board = boardOf(realm, record.aid);
    if (!isTaskThere(realm, board, index)) return allianceErrors::taskIsGone;

    const int64_t type = board.places[size_t(index) - 1].type, ends = realm.now() + getTaskInfo(type).lasts;
    Mobilized& changed = changeRecord(realm, lord);
    changed.task = {.type = type, .ends = ends};
    ++changed.accepted;
    if (!isSimulated(lord)) taskRunsOut.at(realm, ends, lord);
    changeBoard(realm, record.aid).places[size_t(index) - 1] = {realm.dice().pick(mobilizationltCtrl::taskTypes(true))};
    writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_ACCEPT, type);
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(realm, record.aid);
    return gErrDef::Err_None;
}

ErrCode giveUpMobilizationTask(Realm& realm, Uid lord, int64_t tasktypeid) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const HeldTask task = recordOf(realm, lord).task;
    if (task.type != tasktypeid || (task.status != TASK_STATUS_DOING && task.status != TASK_STATUS_TIME_OUT))
        return allianceErrors::taskIsGone;
    Mobilized& record = changeRecord(realm, lord);
    record.task = {.status = TASK_STATUS_TASK_NIL};
    taskRunsOut.cancel(realm, lord);
    writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_ABORT, tasktypeid);
    realm.postTo(lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
    return gErrDef::Err_None;
}

ErrCode completeMobilizationTask(Realm& realm, Uid lord, int64_t tasktypeid) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const Mobilized record = recordOf(realm, lord);
    const auto isDone = [=](const HeldTask& task) { return task.type == tasktypeid && task.status == TASK_STATUS_COMPLETE; };
    if (isDone(record.task)) {
        changeRecord(realm, lord).task = {.status = TASK_STATUS_TASK_NIL};
        taskRunsOut.cancel(realm, lord);
        earn(realm, lord, tasktypeid);
        writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_COMMIT, tasktypeid);
        realm.postTo(lord, MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS{});
        return gErrDef::Err_None;
    }
    if (std::ranges::none_of(record.ownList, isDone)) return allianceErrors::taskNotDone;
    std::erase_if(changeRecord(realm, lord).ownList, isDone);
    earn(realm, lord, tasktypeid);
    tellBadges(realm, lord);
    return gErrDef::Err_None;
}

ErrCode deleteMobilizationTask(Realm& realm, Uid lord, int index) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    if (!reachesRank(membershipOf(realm, lord).rank, gAllianceRank::R4)) return gErrDef::ERR_NO_PERMISSION;
    const int64_t aid = allianceIdOf(realm, lord);
    const Board board = boardOf(realm, aid);
    if (!isTaskThere(realm, board, index)) return allianceErrors::taskIsGone;
    const int64_t newOneAt = realm.now() + seasonOf(realm).replaceAfter, type = board.places[size_t(index) - 1].type;
    changeBoard(realm, aid).places[size_t(index) - 1].newOneAt = newOneAt;
    taskIsReplaced.at(realm, newOneAt, aid * boardSize + index - 1);
    writeLine(realm, aid, lord, gMobilizationOperateType::OPERATE_DELETE, type);
    tellMembers<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(realm, aid);
    return gErrDef::Err_None;
}

ErrCode buyMobilizationTask(Realm& realm, Uid lord) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    if (recordOf(realm, lord).bought >= mostBought) return allianceErrors::noTaskLeft;
    if (countOf(realm, lord, gIDDef::GOLD) < MOBILIZATION_BUY_COST) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, MOBILIZATION_BUY_COST}});
    Mobilized& record = changeRecord(realm, lord);
    ++record.bought;
    writeLine(realm, record.aid, lord, gMobilizationOperateType::OPERATE_BUYTIMES, mobilizationltCtrl::taskTypes(true).front());
    return gErrDef::Err_None;
}

ErrCode resetPersonalTasks(Realm& realm, Uid lord) {
    if (const ErrCode err = checkTakingPart(realm, lord)) return err;
    const Mobilized record = recordOf(realm, lord);
    const int64_t gold = mobilizationltCtrl::getResetGold(boardOf(realm, record.aid).level, record.resets + 1);
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, gold}});
    Mobilized& changed = changeRecord(realm, lord);
    ++changed.resets;
    changed.ownList = dealOwnList(realm, lord, changed.season, changed.resets);
    tellOwnList(realm, lord, true);
    return gErrDef::Err_None;
}

ErrCode chooseStageRewards(Realm& realm, Uid lord, const StageChoices& choices) {
    const bool mayChoose = mobilizationPhase(realm).status == ACTIVITY_CALCULATE;
    if (!mayChoose || !mayHaveStageRewards(realm, lord) || choices == recordOf(realm, lord).choices) return gErrDef::Err_None;
    const auto stages = mobilizationltCtrl::stageChoices(boardOf(realm, recordOf(realm, lord).aid).level);
    Mobilized& record = changeRecord(realm, lord);
    for (const auto& [stage, index] : choices)
        if (stage >= 1 && stage <= std::ssize(stages) && std::ranges::count(stages[size_t(stage) - 1], index, &StageChoice::index))
            record.choices[stage] = index;
    return gErrDef::Err_None;
}

ErrCode claimStageRewards(Realm& realm, Uid lord, const StageChoices& choices) {
    if (mobilizationPhase(realm).status != ACTIVITY_CALCULATE) return allianceErrors::notCounting;
    if (!mayHaveStageRewards(realm, lord)) return gErrDef::ERR_AWARD_HAVE_GET;
    if (const ErrCode err = checkStageChoices(realm, lord, choices)) return err;
    changeRecord(realm, lord).choices = choices;
    gainShown(realm, lord, takeStageRewards(realm, lord));
    return gErrDef::Err_None;
}
