#pragma once
#include "base/records/allianceEvents.h"
#include "state/alliance/activeness/allianceActiveltCtrl.h"
#include "state/kingdom/periods.h"

// The alliance's activeness: officers publish tasks, members accept and do them, and all that they earn in a day opens boxes for
// everybody. simulatedWork.h says what simulated lords do for it.

/// A player's part in it. By his uid.
struct ActiveMember {
    static constexpr std::string_view name = "activeMember";
    struct Work {
        int task = 0;
        int64_t done = 0;
        bool isClaimed = false;
        KEPT(task, done, isClaimed)
        bool isDone() const { return done >= allianceActiveltCtrl::task(task).aim; }
    };
    struct Today {
        std::map<int, Work> accepted;  // by index; of his alliance
        int taken = 0;                 // tasks, of any alliance
        int refreshes = 0;
        int64_t points = 0;
        KEPT(accepted, taken, refreshes, points)
    };
    Renewed<Today, Period::Day> today;
    Renewed<int64_t, Period::Week> week;  // points
    int64_t points = 0;                   // in all

    struct Boxes {
        int level = 0;  // of his alliance when his day began: they stay the same until it ends
        int open = 0;   // also when some who have opened them leave
        KEPT(level, open)
    };
    std::optional<int> paidLevel;  // of his alliance's levels; none: he is new there
    Renewed<Boxes, Period::Day> boxes;
    Renewed<int, Period::Day> paidBoxes;  // of those
    KEPT(today, week, points, paidLevel, boxes, paidBoxes)
};

/// An alliance's tasks of the day, and what it keeps of the past. By its aid.
struct ActiveBoard {
    static constexpr std::string_view name = "activeBoard";
    struct Offer {
        int index = 0, task = 0;
        KEPT(index, task)
    };
    struct Published {
        int index = 0, task = 0;
        Uid publisher = 0;
        int64_t time = 0;  // some officers publish later in the day
        KEPT(index, task, publisher, time)
    };
    struct Today {
        std::vector<Offer> offers;
        std::vector<Published> published;
        int lastIndex = 0;
        KEPT(offers, published, lastIndex)
    };
    Renewed<Today, Period::Day> today;
    int64_t points = 0;  // that players have earned for it, and simulated lords who have left
    // What those had earned in it who have left.
    Renewed<int64_t, Period::Day> leftToday;
    Renewed<int64_t, Period::Week> leftThisWeek;
    KEPT(today, points, leftToday, leftThisWeek)
};

// --- Reading

ActiveBoard::Today activeBoardOf(const Realm& realm, int64_t aid);  // only what is published by now
int membersWhoAccepted(const Realm& realm, int64_t aid, const ActiveBoard::Published& task);
/// What an alliance has earned in that period, up to now.
int64_t activePointsOf(const Realm& realm, int64_t aid, Period period);
inline int activeLevelOf(const Realm& realm, int64_t aid) {
    return allianceActiveltCtrl::levelAt(activePointsOf(realm, aid, Period::Ever));
}
/// Points of activeness among it.
std::vector<ItemStack> activeRewardOf(const Realm& realm, Uid lord, const allianceActiveltCtrl::Task& task);
/// Today's boxes of a member, and how many are open and in his bag.
struct BoxesOfDay {
    allianceActiveltCtrl::Boxes all;
    int open = 0, paid = 0;
};
BoxesOfDay activeBoxesOf(const Realm& realm, Uid lord);
/// The leader and whoever holds a post: they publish the day's tasks.
bool publishesActiveTasks(const Realm& realm, Uid lord);
/// Seconds until a new member may take part.
int64_t activeCoolingOf(const Realm& realm, Uid lord);

// --- What a member does. An index that has gone meanwhile changes nothing: a second tap does no harm.

ErrCode publishActiveTask(Realm& realm, Uid lord, int index);
ErrCode refreshActiveTask(Realm& realm, Uid lord, int index);  // another task takes the place of the offered one
ErrCode whyNotAcceptActiveTask(const Realm& realm, Uid lord, int index);
ErrCode acceptActiveTask(Realm& realm, Uid lord, int index);
ErrCode claimActiveTask(Realm& realm, Uid lord, int index);
