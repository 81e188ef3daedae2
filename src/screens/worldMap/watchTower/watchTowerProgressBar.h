#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class timerLabel;

/// Counts down how long a march still takes, as far as the watch tower reveals it.
class watchTowerProgressBar : public baseView {
public:
    explicit watchTowerProgressBar(engine::Body body = "watchTowerProgressBar");
    /// Without both times it is full and says what it takes to know them. `timeLast`: a text key for {time}; `ended` comes at the end.
    void initData(std::optional<double> curTime, std::optional<double> totalTime, std::string timeLast = {}, engine::Fn<> ended = {});
    void setTitle(std::string_view text);
    void setPercent(double cur, double max) { bar_.setPercent(max > 0 ? float(cur / max * 100) : 0); }
    void endTime();

private:
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_progress");
    timerLabel& title_;
};

/// "Needs a watchtower of that level".
std::string watchTowerHint(int level);
