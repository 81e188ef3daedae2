#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/constants/activityDef.h"

/// What a card shows under its name.
struct EventLeftTime {
    enum class Type { noMsg, showTime, showMsg };
    using Formatter = std::function<std::string(const std::string& time)>;
    Type timeType = Type::noMsg;
    std::string timerLast;          // showTime: a text key that takes {time},
    Formatter timerFun;             // or what writes the line; with neither, the time stands alone
    std::string timerMsg;           // showMsg
    std::function<void()> lastFun;  // the screen runs it when the countdown ends
};

/// An activity as the centre shows it, built afresh at every refresh.
struct ActivityCard {
    int64_t eventID = 0;
    std::optional<int> eventState;  // gActivityState
    int eventType = 0;              // 1: a common event
    EventLeftTime eventLeftTime;
    std::string eventName;
    std::optional<std::string> eventDes;
    std::string flagIcon, pageBg;
    bool noPage = false;
};

/// The activity centre's cards, their order, marks and countdowns, and the one way to an activity's screen.
/// A feature's own card: cardMakers.h. Cards and countdowns end with the login.
namespace clientEventMgr {
using Card = std::optional<ActivityCard>;
using Cards = std::map<int64_t, ActivityCard>;

// --- Cards

void initialize();  // forgets those built last
/// Builds all anew, or one.
const Cards& getEventStateInfo();
Card getEventStateInfo(int64_t eid);
/// The same for festivals, which have a card also while they are closed.
const Cards& getCommonEventList();
Card getCommonEventList(int64_t eid);
/// As built last.
const Cards& nowEventStateList();
const ActivityCard* getEventInfoByeid(int64_t eid);
/// Whether its card may show on the map where the player stands.
bool conditionFilter(int64_t eventID);

struct OrderEntry {
    int64_t eid = 0, pow = 0;
};
using Order = std::vector<OrderEntry>;
/// Which of the ids have a card, the heaviest first. An update keeps the order that it is given.
Order getSortTblByCeHua(const std::vector<int64_t>& oriKeys, bool isFromUpdate = false, const Order* keysTb = nullptr);

// --- Marks

struct Mark {
    int64_t eid = 0;
    bool isNew = false;
    int redPoint = 0;  // rewards that wait
};
Mark getActivityInfo(int64_t eid);  // none while it is out of his reach
inline Mark getNewInfo(int64_t eid) { return getActivityInfo(eid); }
inline Mark getRedPointInfo(int64_t eid) { return getActivityInfo(eid); }
Mark getNewAndRedPointInfo(int64_t eid);  // counts rewards only while it is open
// Marks of the cards built last, without the classification that is left out: one that is new, one with rewards, all.
std::optional<Mark> getNewInfo();
std::optional<Mark> getRedPointInfo();
std::vector<Mark> getNewAndRedPointInfo();

// --- States and countdowns

bool judgeIsOpen(int64_t eid, bool popTip = false);
// The key of the countdown's line; empty when such a card doesn't show.
std::string judgeIsOnShow(int state);
std::string judgeIsOnlyOpenOnShow(int state);
std::string getStageTimeStr(int doStage, int64_t eid = 0);
std::string returnEventState(int state);  // in words

/// Replaces the id's countdown, whose `lastFun` then never runs.
void addEventTimer(int64_t eid, int64_t leftTime, std::function<void()> lastFun = {});
std::optional<int64_t> getEventTimer(int64_t eid);  // seconds left; none when it has ended
/// The line under a card's name, with so many seconds left.
std::string getEventTimeString(const EventLeftTime& timeObj, int64_t seconds);

std::string getEventNameById(int64_t eid);  // of the few that mails name; else empty
struct ActivityCfg {
    std::string name, icon, bg;
};
ActivityCfg getActivityCfg(int64_t activityID);  // in its present look

// --- Taps

namespace Entrance {
inline constexpr int centre = 1, popup = 3, guide = 5, chat = 6;
}
struct Clicked {
    bool trigger = false;  // something handles that id, if only with a tip
    std::string limit;     // of the row that refused
};
/// Opens the activity's screen, or tells why not; either way its new mark goes.
Clicked singleClickEvent(int64_t eid, std::optional<int> entrance = {});
/// Whether its click row names a screen that is built: nobody is interrupted by the page that stands in.
bool hasOwnScreen(int64_t eid);
}  // namespace clientEventMgr
