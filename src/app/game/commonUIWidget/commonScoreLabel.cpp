/*
 * Rolls a label's number from one value to another and passes each number shown to shown_.
 */
#include "app/game/commonUIWidget/commonScoreLabel.h"

#include "app/common/format.h"
#include "app/game/viewClass.h"
#include "engine/action/action.h"

REGISTER_VIEW(commonScoreLabel)

static constexpr int rolling = 4711;  // tag of the running change

commonScoreLabel::commonScoreLabel(engine::Body text) : baseView(std::move(text)) {}

void commonScoreLabel::runScoreAnimation(int64_t from, int64_t to, float seconds) {
    // A change still running would go on writing its own numbers; the tag stops that one alone.
    node().stop(rolling);
    show(from);
    // From 100 to 200, a share of 0.25 shows 125. The end is taken directly, free of rounding.
    const auto roll = [=, this](float share) { show(share < 1 ? from + int64_t(double(to - from) * double(share)) : to); };
    node().run(engine::tween(seconds, 0, 1, roll), rolling);
}

void commonScoreLabel::show(int64_t number) {
    // The cast needs the node to be a text.
    static_cast<engine::Text&>(node()).setText(thousands_ ? formatnumberthousands(number) : std::to_string(number));
    shown_(number);
}

commonScoreLabel& VeskDCreateScoreLabel(engine::Text& label, bool isThousandFormat) {
    auto& rolling = label.attach<commonScoreLabel>();
    rolling.setIsFormatThousands(isThousandFormat);
    return rolling;
}
