#pragma once
#include "base/constants/activityDef.h"
#include "state/alliance/mobilization/mobilization.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/periods.h"
#include "state/realm/postOnce.h"

/// What the rules of the mobilization keep and share among themselves. Everybody else asks mobilization.h.
namespace mobilization {
inline constexpr int64_t activity = gActivityTimeActivityID::ALLIANCE_MOBILIZATION_ACTIVITY;
inline constexpr int64_t preparing = span::day, open = 5 * span::day, counting = span::day;
inline constexpr int boardSize = 12, tasksEach = 10;  // tasks that one may accept

/// The running mobilization, else the last one. Testers may change its rules.
struct Season {
    static constexpr std::string_view name = "mobilizationSeason";
    int number = 0;
    int64_t opened = 0, counted = 0;  // counted 0: it is still open
    std::vector<int64_t> alliances;   // that took part when it opened: groups are drawn from them, whoever comes or goes
    int64_t lateUntil = 0;            // who came by then counts as in time: earlier releases counted everybody
    int leastMembers = MOBILIZATION_MEMBER_NEED;
    int64_t newTaskAfter = mobilizationltCtrl::deletedTaskReturns;
    KEPT(number, opened, counted, alliances, lateUntil, leastMembers, newTaskAfter)
};
inline const Season& seasonOf(const Realm& realm) { return realm.kingdom<Season>(); }
/// Who is a member by then works for his alliance, with the castle of that time. The realm is founded into the first one, with all members.
inline int64_t rollCallOf(const Realm& realm) { return std::max({seasonOf(realm).opened, seasonOf(realm).lateUntil, realm.founded() - 1}); }
inline bool wasInTime(const Realm& realm, int64_t joined) { return joined <= rollCallOf(realm); }

struct HeldTask {
    int64_t type = 0, count = 0;
    int status = gMobilizationTaskStatus::TASK_STATUS_DOING;
    int64_t ends = 0, lasts = 0;  // of one from the board
    KEPT(type, count, status, ends, lasts)
};

/// What a lord does in a mobilization. By his uid.
struct Mobilized {
    static constexpr std::string_view name = "mobilized";
    int season = 0;
    int64_t aid = 0;             // with which he began
    std::string abbr, fullName;  // of that alliance, which may be gone by now
    HeldTask task{.status = gMobilizationTaskStatus::TASK_STATUS_TASK_NIL};
    std::vector<HeldTask> ownList;
    int accepted = 0, handedIn = 0, bought = 0;  // from the board
    int claimed = 0, resets = 0;                 // of his own list
    int64_t score = 0;
    std::map<int, int> choices;
    bool isAwardTaken = false;
    int standing = 0;  // what a cheat says
    KEPT(season, aid, abbr, fullName, task, ownList, accepted, handedIn, bought, claimed, resets, score, choices, isAwardTaken, standing)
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
    std::map<Uid, int64_t> leftAt;        // when simulated members left who had begun with it: what they did until then stays
    std::map<Uid, int64_t> left;          // the points of those of whom an earlier save doesn't know when
    int64_t firstLine = 0, nextLine = 0;  // of its log
    KEPT(season, level, nextLevel, places, score, leftAt, left, firstLine, nextLine)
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

/// With which he begins this mobilization: that in which he was when it opened. Only whoever has an account since then begins with the
/// alliance that he joins first. 0: none.
int64_t firstAllianceOf(const Realm& realm, Uid lord);

// Records begin anew with each mobilization, when they are first asked for.

Mobilized recordOf(const Realm& realm, Uid lord);
Mobilized& changeRecord(Realm& realm, Uid lord);
/// What he had before comes only where too few others are left.
std::vector<HeldTask> dealOwnList(const Realm& realm, Uid lord, int64_t season, int resets, const std::vector<HeldTask>& before = {});
Board boardOf(const Realm& realm, int64_t aid);
Board& changeBoard(Realm& realm, int64_t aid);
std::vector<int64_t> linesOf(const Realm& realm, int64_t aid, const Board& board);  // the ids of its log, the oldest first

/// So long a task of the board may take: the mobilization can end sooner.
int64_t secondsFor(const Realm& realm, int64_t type);

/// So many of his tasks a simulated lord takes unseen in the course of the mobilization.
int tasksPlannedFor(const Realm& realm, Uid lord);

// --- Who stands where

/// An alliance's group with the points of each, the best first.
using Group = std::vector<std::pair<int64_t, int64_t>>;
Group rankedGroupOf(const Realm& realm, int64_t aid);
int placeIn(const Group& group, int64_t aid);  // 0: not in it
int levelAfter(int level, int place);          // in the next mobilization

// --- Telling the player

/// If he is a member.
template <class M>
void tellMembers(Realm& realm, int64_t aid) {
    if (aid && aid == allianceIdOf(realm, realm.uid())) postOnce<M>(realm);
}
void tellBadges(Realm& realm, Uid lord);
void tellOwnList(Realm& realm, Uid lord, bool isReset = false);
/// Into the log of the alliance.
void writeLine(Realm& realm, int64_t aid, Uid lord, int operation, int64_t type);
}  // namespace mobilization
