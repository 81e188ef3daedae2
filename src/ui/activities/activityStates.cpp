/*
 * Tells whether an activity is open, words its state and its time, and keeps the countdowns.
 * addEventTimer stores the end in server time, getEventTimer works out the seconds left from it,
 * and getEventTimeString makes them a text. A countdown with a lastFun also gets a delayed call,
 * which runs that function through endCountdown.
 */
#include <span>

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "ui/activities/cardMakers.h"
#include "ui/panels/dialogs.h"
#include "ui/timers.h"

namespace clientEventMgr {
namespace {
/// The countdowns: each is the server time of its end, and only one with a `lastFun` needs a timer. They end with the login.
struct clientEventMgrTimerMgr : Ctrl {
    struct Countdown {
        int64_t ends = 0;
        std::function<void()> lastFun;
    };
    std::map<int64_t, Countdown> queue;
};
auto& countdowns() { return VeskDGetCtrl<clientEventMgrTimerMgr>().queue; }

void endCountdown(int64_t eid) {
    const auto found = countdowns().find(eid);
    // The entry is taken out before its function runs, so that lastFun may start a new countdown
    // for the same activity without losing it. A countdown that was replaced by one without a
    // function is left alone.
    if (found != countdowns().end() && found->second.lastFun) countdowns().extract(found).mapped().lastFun();
}
}  // namespace

bool judgeIsOpen(int64_t eid, bool popTip) {
    if (shown().isActivityOpen(eid)) return true;
    // While the state is still being calculated no tip appears, even if one was asked for.
    if (popTip && stateOf(eid) != gActivityState::CALCULATE) VeskDShowMsgTip(returnEventState(stateOf(eid)));
    return false;
}

// Any state other than closed and open is worded as one that is yet to begin.
std::string judgeIsOnShow(int state) { return state == gActivityState::CLOSE ? "" : state == gActivityState::OPEN ? endsIn : beginsIn; }
std::string judgeIsOnlyOpenOnShow(int state) { return state == gActivityState::OPEN ? endsIn : ""; }

std::string returnEventState(int state) {
    return i18n(state == gActivityState::OPEN      ? "common_text_1516"
                : state == gActivityState::PREPARE ? "common_text_608"
                                                   : "common_text_2486");
}

std::string getStageTimeStr(int doStage, int64_t eid) {
    using Lines = std::span<const char* const>;
    static constexpr const char *usual[] = {"palace_text_01", "palace_text_02", "palace_text_03"},
                                *prayer[] = {"pray_text_21", "pray_text_22"};
    const Lines lines = eid == ids::SUMMER_PRAY_ACTIVITY ? Lines(prayer) : Lines(usual);
    // A stage outside the list falls back to endsIn: stage 2 has a line of its own usually, but
    // not for the prayer, which has only two.
    return 0 <= doStage && doStage < std::ssize(lines) ? lines[size_t(doStage)] : endsIn;
}

void addEventTimer(int64_t eid, int64_t leftTime, std::function<void()> lastFun) {
    // A time already past counts as 0, so lastFun falls due at once.
    leftTime = std::max<int64_t>(0, leftTime);
    if (lastFun)
        VeskDDelayCallOnce(
            engine::ownerKey("clientEventMgr"), std::to_string(eid), [eid] { endCountdown(eid); }, float(leftTime));
    // Replaces an earlier countdown of this activity. The delayed call knows only the eid and
    // looks up the function when it fires.
    countdowns()[eid] = {serverTime() + leftTime, std::move(lastFun)};
}

std::optional<int64_t> getEventTimer(int64_t eid) {
    const auto found = countdowns().find(eid);
    // A countdown that has run out counts as none, though without a lastFun its entry stays in the
    // map.
    const int64_t left = found == countdowns().end() ? 0 : found->second.ends - serverTime();
    return left > 0 ? std::optional(left) : std::nullopt;
}

std::string getEventTimeString(const EventLeftTime& timeObj, int64_t seconds) {
    if (timeObj.timeType == EventLeftTime::Type::noMsg) return "";
    if (timeObj.timeType == EventLeftTime::Type::showMsg) return timeObj.timerMsg;
    const std::string time = VeskDConvertSecondToString(double(std::max<int64_t>(0, seconds)));
    // timerLast goes before timerFun; with neither, the bare time is returned.
    if (!timeObj.timerLast.empty()) return i18n(timeObj.timerLast, {{"time", time}});
    return timeObj.timerFun ? timeObj.timerFun(time) : time;
}

std::string getEventNameById(int64_t eid) {
    // Holds text keys, not texts, so the translation is made at each call. Activities not listed
    // get an empty name.
    static const std::map<int64_t, const char*> eventNameList = {{ids::DECRYPTION_ACTIVITY, "activity_name_05"},
                                                                 {ids::NEW_SERVER_RANK_MATCH, "kindom_competition_text_01"},
                                                                 {ids::ANNIVERSARY_CELEBRATION, "celebration_text_01"},
                                                                 {ids::ROYAL_SUMMONS, "summoned_name_01"},
                                                                 {ids::PARTY_ACTIVITY, "mail_feast_theme_01"}};
    return eventNameList.contains(eid) ? i18n(eventNameList.at(eid)) : "";
}
}  // namespace clientEventMgr
