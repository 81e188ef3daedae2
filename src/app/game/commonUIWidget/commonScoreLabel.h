#pragma once
#include "app/game/baseView.h"
#include "engine/text/text.h"

/// A number that rolls from one value to another.
class commonScoreLabel : public baseView {
public:
    explicit commonScoreLabel(engine::Body text = engine::Body(engine::create<engine::Text>()));
    void setIsFormatThousands(bool on) { thousands_ = on; }
    void runScoreAnimation(int64_t from, int64_t to, float seconds);
    void setUpdateHandler(engine::Fn<int64_t> shown) { shown_ = std::move(shown); }

private:
    void show(int64_t number);
    bool thousands_ = false;
    engine::Fn<int64_t> shown_;
};
/// Around a text.
commonScoreLabel& VeskDCreateScoreLabel(engine::Text& label, bool isThousandFormat = false);
