#pragma once
#include "engine/text/text.h"
#include "ui/baseView.h"

/// A line of text that slides back and forth when it is longer than its place. What stands around it clips it.
class scrollLabel : public baseView {
public:
    enum Type {
        scrollTypeRepeat = 1,
        scrollTypeRepeatReverse,
        scrollTypeRepeatReset
    };  // stands still; back and forth; from its start again

    explicit scrollLabel(engine::Body text = engine::Ref<engine::Node>(engine::create<engine::Text>()));
    void setPlace(float width, float speed);  // points, points a second
    void setString(std::string_view text);
    void setScrollType(Type type);
    void beginScroll();

private:
    engine::Text& text_;
    float home_, width_ = 120, speed_ = 10;
    Type type_ = scrollTypeRepeatReverse;
};

scrollLabel& VeskDCreateScrollLabel(engine::Text& label, float width = 120, float speed = 10);  // makes such a line of a text
