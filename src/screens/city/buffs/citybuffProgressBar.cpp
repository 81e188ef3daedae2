/*
 * Draws the remaining time of a boost as text and as a shrinking bar. The init methods turn their
 * differing sources into a way to tell the seconds left and a total, which run() hands to the
 * countdown label. While time is left run() shows all the parts, the value text included, so a
 * caller that wants the value hidden must do so after starting the countdown. When the time is up
 * the parts are hidden, but the widget's own node is left alone.
 */
#include "screens/city/buffs/citybuffProgressBar.h"

#include "base/constants/buffDef.h"
#include "base/constants/conquestWarDef.h"
#include "base/records/seasonalWar.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/descriptions/buffDesRead.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/wars/intetiorCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(citybuffProgressBar)

using namespace gBuffEffect;

// countdown_ is declared last in the class, so time_ is already bound when it is passed to the
// timer label here.
citybuffProgressBar::citybuffProgressBar(engine::Body body)
    : basePanel(furnished(std::move(body), "citybuffProgressBar")), countdown_(VeskDCreateTimerLabel(time_)) {
    time_.setText(VeskDConvertSecondToString(0));
}

void citybuffProgressBar::open(const engine::Value& record) {
    const int64_t now = serverTime(), seconds = record.value("seconds", int64_t{1800});
    // The beginning is set as far back as the end lies ahead, so the bar starts half full: 1800
    // seconds left of 3600.
    initRemainsWarBuff({record.value("effect", int64_t{TROOP_ATTACK_REDUCE}), record.value("value", 50.), now - seconds, now + seconds});
}

// --- The countdown, and the bar that follows it

void citybuffProgressBar::run(std::function<double()> secondsLeft, int64_t total, engine::Fn<> ended) {
    // The same bar can be started again for another boost, so the former countdown is removed
    // before the new time is judged.
    countdown_.removeTime();
    const bool isRunning = secondsLeft() > 0;
    setVisible(isRunning);
    // A boost that is already over when it is set just hides the parts; `ended` is called only for
    // a countdown that ran out here.
    if (!isRunning) return;
    countdown_.setTimeLast([this, total](const std::string& time, double left) {
        // The share of the total that is left, so 900 of 3600 seconds gives 25. The lower limit of
        // 1 keeps a total of 0 from dividing by zero.
        bar_.setPercent(float(left * 100 / double(std::max<int64_t>(1, total))));
        return i18n("common_text_421", {{"time", time}});
    });
    countdown_.setTimeEndListener([this, ended] {
        setVisible(false);
        ended();
    });
    // Moved only now, because the check above still had to call it.
    countdown_.beginTimeNode(std::move(secondsLeft));
}

void citybuffProgressBar::runUntil(int64_t finishTime, int64_t total, engine::Fn<> ended) {
    // The server time is read anew at each call, so the countdown follows that clock; past the end
    // it stays at 0.
    run([finishTime] { return double(std::max<int64_t>(0, finishTime - serverTime())); }, total, std::move(ended));
}

// --- The sources

/// One that is only on or off says so.
void citybuffProgressBar::initData(const Buff& buff) {
    const std::string value = buffDesRead::getTitleValueWithValue(buff.effectType, int64_t(buff.effect));
    value_.setText(buff.effect == 1 ? i18n("common_text_246") : i18n("common_text_2837", {{"val", value}}));
    runUntil(buff.endTime, buff.time);
}

void citybuffProgressBar::initKingBattleData() {
    value_.setText(i18n("common_text_246"));
    // The controller is asked for the seconds left each time, so no end time is needed here.
    run([] { return double(VeskDGetCtrl<conquestWarCtrl>().getConquestWarWinBuffLefttime()); }, CONQUESTWAR_WIN_BUFF_LASTTIME);
}

void citybuffProgressBar::initLegendMData(const Span& span) { runUntil(span.finishTime, span.totalTime); }

void citybuffProgressBar::initTrickData(const intetiorTrickSkill& skill) {
    value_.setText(i18n("common_text_246"));
    // The skill tells how many seconds are left, so they are added to the server time to get an
    // end.
    runUntil(serverTime() + skill.getSkillEffectTime(), skill.getSkillTotalTime());
}

void citybuffProgressBar::initAtlantisOutWarBuff(const UsedAtlantisSkill& skill) {
    const AtlantisSkill* config = atlantisActivityCtrl::getSkillConfig(skill.skillId);
    // Uses left never go below 0: a count of 3 with 1 used leaves 2. An unknown skill has none.
    const int64_t usesLeft = config ? std::max<int64_t>(0, config->count - skill.useCount) : 0;
    initLegendMData({skill.time + (config ? config->time : 0), config ? config->time : 0});
    value_.setText(i18n("common_text_1673", {{"count", usesLeft}}));
    value_.setVisible(usesLeft > 0);
}

void citybuffProgressBar::initAtlantisInWarBuff(const AtlantisBoost& boost) {
    initLegendMData({boost.endTime, boost.endTime - boost.beginTime});
    value_.setVisible(false);
}

void citybuffProgressBar::initRemainsWarBuff(const RemainsWarBuff& buff) {
    const auto isOneOf = [&](std::initializer_list<int64_t> effects) { return std::ranges::count(effects, buff.effect) > 0; };
    const int64_t total = buff.endTime && buff.beginTime ? *buff.endTime - *buff.beginTime : 1;
    // ended_ is read when the time runs out, so the listener may be set before or after this call.
    // The message goes out before it is told.
    runUntil(buff.endTime.value_or(0), std::max<int64_t>(1, total), [this] {
        VeskDSendMessage(MESSAGE_SERVER_REMAINS_WAR_BUFF_REFRESH{});
        ended_();
    });
    const auto* number = std::get_if<double>(&buff.value);
    // The order of these cases matters: an effect listed here hides its value even if a number
    // came with it, and a bool or an on/off effect is dealt with before the number is looked at.
    if (isOneOf({RUINS_WAR_OCCUPY_DOUBLE_POINTS, RUINS_WAR_MOVE_CITY_LOCKED, RUINS_WAR_SPEED_QUEUE_LOCKED})) {
        value_.setVisible(false);
    } else if (std::holds_alternative<bool>(buff.value) ||
               isOneOf({RUINS_WAR_SEND_ROME, RUINS_WAR_LOCK_PLAYER_MOVE_CITY, RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE})) {
        value_.setText(i18n("common_text_246"));
    } else if (number) {
        // Tenths of a per cent become per cent: 125 gives 12.5, with a minus before it for the two
        // reductions.
        const std::string share = numberText(*number / 10);
        const std::string amount = isOneOf({TROOP_ATTACK_REDUCE, TROOP_DEFENSE_REDUCE})
                                       ? "-" + share + "%"
                                       : i18n("common_text_1298", {{"title", ""}, {"value", share}});
        value_.setText(i18n("common_text_2837", {{"val", amount}}));
    }
}

// --- Its parts

void citybuffProgressBar::setVisible(bool visible) {
    for (engine::Node* part : std::initializer_list<engine::Node*>{&ground_, &frame_, &bar_, &value_, &time_}) part->setVisible(visible);
}

void citybuffProgressBar::setMeSize(float wider) {
    constexpr float ground = 410, frame = 420, end = 180;
    // Widths are counted from fixed base sizes, so repeated calls don't add up. With 100 the
    // ground and bar are 510 wide and the frame 520, and the two texts stand 180 + 50 = 230 to
    // either side of the middle.
    ground_.setSize({ground + wider, ground_.size().h});
    bar_.setSize({ground + wider, bar_.size().h});
    frame_.setSize({frame + wider, frame_.size().h});
    const float x = VeskDFSign(end + wider / 2);
    time_.setPosition({x, time_.position().y});
    value_.setPosition({-x, value_.position().y});
}

void citybuffProgressBar::setMeHeightSize(float higher) {
    constexpr float ground = 24, bar = 21, frame = 41;
    // Also counted from fixed sizes, and widths are kept, so this and setMeSize() can be called in
    // either order.
    ground_.setSize({ground_.size().w, ground + higher});
    bar_.setSize({bar_.size().w, bar + higher});
    frame_.setSize({frame_.size().w, frame + higher});
}
