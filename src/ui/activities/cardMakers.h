#pragma once
#include <initializer_list>

#include "state/activities/activityShowCtrl.h"
#include "ui/activities/clientEventMgr.h"

/// Most cards are a row of res/tables/activities.csv and no more. One with rules of its own has a builder too, in any folder:
///
///     const clientEventMgr::CardBuilder arenaCard(ids::ARENA_ACTIVITY, [](int64_t id) -> clientEventMgr::Card {
///         return VeskDGetCastleLv() >= CASTLE_LV10_LIMITED ? addNormalEvent(infoOf(id)) : std::nullopt;
///     });
///
/// A builder keeps no state, and gives no card when it lacks a record.
namespace clientEventMgr {
namespace ids = gActivityCenterUIEnum;

using Builder = Card (*)(int64_t eid);
struct CardBuilder {
    CardBuilder(std::initializer_list<int64_t> eids, Builder builder);
    CardBuilder(int64_t eid, Builder builder) : CardBuilder({eid}, builder) {}
};
/// Its own, or the one that its row names; null when it has no card.
Builder getEventOriginalInfo(int64_t eid);

/// A card's words and pictures.
struct CardSource {
    int64_t eid = 0;
    std::string name;
    std::optional<std::string> des;
    std::string icon, bg;
    bool noPage = false;
};
/// From its row, in the running edition and language.
CardSource infoOf(int64_t eid, int classtype = 0);

// The timetable's state and countdown: unless closed; in stages; only while open; in the look that the timetable names.
Card addNormalEvent(const CardSource& infoTbl);
Card addNormalEvent_Stage(const CardSource& infoTbl);
Card addNormalOnlyOpenEvent(const CardSource& infoTbl);
Card addNormalEvent_new(int64_t activityID, std::optional<int> classtype = {}, bool noPage = false);

ActivityCard cardOf(const CardSource& source, std::optional<int> state, EventLeftTime line = {});
/// Arms the countdown first. No card without seconds.
Card countingCard(const CardSource& source, int state, std::optional<int64_t> seconds, EventLeftTime line);

inline constexpr const char *beginsIn = "common_text_606", *endsIn = "common_text_607";
inline EventLeftTime showTime(std::string key) { return {.timeType = EventLeftTime::Type::showTime, .timerLast = std::move(key)}; }
inline EventLeftTime showTimeBy(EventLeftTime::Formatter write) {
    return {.timeType = EventLeftTime::Type::showTime, .timerFun = std::move(write)};
}
inline EventLeftTime showMsg(std::string text) { return {.timeType = EventLeftTime::Type::showMsg, .timerMsg = std::move(text)}; }

inline const activityShowCtrl& shown() { return VeskDGetCtrl<activityShowCtrl>(); }
inline int stateOf(int64_t eid) { return shown().getStateByID(eid); }
inline bool isOpenOrPrepare(int state) { return state == gActivityState::OPEN || state == gActivityState::PREPARE; }
std::optional<int64_t> timeLeftOf(int64_t eid);  // of its state on the timetable
bool isGreatChallengeOpen();                     // any of the eight
}  // namespace clientEventMgr
