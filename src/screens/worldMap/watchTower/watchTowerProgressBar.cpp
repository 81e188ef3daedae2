/*
 * Runs a countdown in a text and a bar together: the timer label counts, and its update listener
 * redraws the bar from the seconds left. The bar therefore empties towards the arrival: 30 s left
 * of 120 s is 25 percent.
 */
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(watchTowerProgressBar)

std::string watchTowerHint(int level) { return i18n("common_text_596", {{"level", level}}); }

watchTowerProgressBar::watchTowerProgressBar(engine::Body body)
    : baseView(furnished(std::move(body), "watchTowerProgressBar")), title_(VeskDCreateTimerLabel(child<engine::Text>("Text_title"))) {}

void watchTowerProgressBar::initData(std::optional<double> curTime, std::optional<double> totalTime, std::string timeLast,
                                     engine::Fn<> ended) {
    // The same bar is filled repeatedly, so the old countdown must go before a branch that starts
    // none.
    title_.removeTime();
    if (!curTime || !totalTime) {
        setPercent(1, 1);
        return title_.setString(watchTowerHint(WATCH_TOWER_VIEW_ARRIVETIME_LV));
    }
    const auto arrive = [this, ended] {
        if (ended) ended();
        else title_.setString(i18n("Battlefield_queue_text_006"));
    };
    setPercent(std::max(0., *curTime), *totalTime);
    // A march that is already due gets its text at once, without a countdown and without a call of
    // `ended`.
    if (*curTime <= 0) return title_.setString(i18n("Battlefield_queue_text_006"));
    title_.setTimeLast([timeLast](const std::string& time, double) { return timeLast.empty() ? time : i18n(timeLast, {{"time", time}}); });
    title_.setTimeUpdateListener([this, total = *totalTime](double left) { setPercent(left, total); });
    title_.setTimeEndListener(arrive);
    title_.beginTime(*curTime);
}

void watchTowerProgressBar::setTitle(std::string_view text) { title_.setString(text); }
void watchTowerProgressBar::endTime() { title_.endTime(); }
