#pragma once
#include "engine/text/text.h"
#include "ui/baseView.h"

/// A text that counts down by the server's clock, also through a stay in the background.
class timerLabel : public baseView {
public:
    explicit timerLabel(engine::Body text = engine::Ref<engine::Node>(engine::create<engine::Text>()));

    /// Both replace a running count, show the first value at once and end in a later step, also when nothing is left.
    void beginTime(double seconds);
    void beginTimeNode(std::function<double()> secondsLeft);  // asked each second
    /// What it shows; default: the time alone.
    void setTimeLast(std::function<engine::Markup(const std::string& time, double left)> text);
    void setTimeUpdateListener(engine::Fn<double> eachSecond) { eachSecond_ = std::move(eachSecond); }
    void setTimeEndListener(engine::Fn<> ended) { ended_ = std::move(ended); }
    /// Both stop without calling anyone.
    void removeTime();
    void endTime() { removeTime(); }

    void setString(std::string_view text) { text_.setText(text); }
    void setColor(engine::Colour colour) { text_.setColour(colour); }
    double timeNumber = 0;  // seconds left

private:
    void show();
    void tick();
    engine::Text& text_;
    std::function<double()> left_;
    std::function<engine::Markup(const std::string&, double)> wording_;
    engine::Fn<double> eachSecond_;
    engine::Fn<> ended_;
    uint64_t timer_ = 0;
};

/// Makes a text count. What counted in it before is gone, with its handlers.
timerLabel& VeskDCreateTimerLabel(engine::Text& label);
