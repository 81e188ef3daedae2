/*
 * Draws the link between two technologies as timed segments and lights it when the prerequisite
 * becomes active. initData works out path_ and draws the whole line into the grey or the lit
 * layer. A later message lights a grey line once: gold strokes grow on the line's own node, then
 * the full line goes into the lit layer and the strokes are removed.
 */
#include "screens/research/warTechnologyScrollLine.h"

#include "engine/action/action.h"
#include "state/research/technologyCtrl.h"

namespace treeLine {
constexpr engine::Colour gold{245, 171, 0}, grey{120, 128, 168};
constexpr float width = 3, lightingSeconds = 3;
constexpr float elbowAt = 0.45f, elbowEndsAbove = 50;
}  // namespace treeLine

warTechnologyScrollLine::warTechnologyScrollLine() : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {}

void warTechnologyScrollLine::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto&) { updateLine(); });
}

void warTechnologyScrollLine::initData(const Data& data, engine::Shapes& greyLayer, engine::Shapes& litLayer, bool isStraight) {
    using namespace treeLine;
    const engine::Vec2 from = data.prerequisite, to = data.dependent;
    if (isStraight) {
        path_ = {{from, to, lightingSeconds}};
    } else {
        // From y 400 to y 100 the bend lies at 235 and the line ends at 150. The three parts take
        // a second apiece; with equal x the middle takes 0 and the first 2, so the sum stays 3.
        const float bend = to.y + elbowAt * (from.y - to.y), third = lightingSeconds / 3, across = from.x == to.x ? 0 : third;
        path_ = {{from, {from.x, bend}, 2 * third - across},
                 {{from.x, bend}, {to.x, bend}, across},
                 {{to.x, bend}, {to.x, to.y + elbowEndsAbove}, third}};
    }
    toid_ = data.toid;
    // Kept for the end of the lighting, long after this call.
    litLayer_ = &litLayer;
    isLit_ = isPrerequisiteKnown();
    draw(isLit_ ? litLayer : greyLayer, isLit_ ? gold : grey, lightingSeconds);
}

bool warTechnologyScrollLine::isPrerequisiteKnown() const { return VeskDGetCtrl<technologyCtrl>().isActiveTech(toid_); }

/// As far as the lighting has come after so many seconds.
void warTechnologyScrollLine::draw(engine::Shapes& layer, engine::Colour colour, float seconds) const {
    // After 1.5 seconds an elbowed line has its first part whole, half of its second and none of
    // its third.
    for (const Segment& segment : path_) {
        if (seconds <= 0) return;
        // A part of 0 seconds takes the branch with 1, so nothing is divided by zero.
        const float share = seconds < segment.seconds ? seconds / segment.seconds : 1;
        layer.line(segment.from, segment.from + (segment.to - segment.from) * share, treeLine::width, colour);
        seconds -= segment.seconds;
    }
}

void warTechnologyScrollLine::updateLine() {
    if (isLit_ || !isPrerequisiteKnown()) return;
    // Set before the lighting starts, so that a message during those three seconds doesn't start a
    // second one.
    isLit_ = true;
    lightUp();
}

void warTechnologyScrollLine::lightUp() {
    using namespace treeLine;
    auto& strokes = node().add(engine::create<engine::Shapes>());
    const auto grow = [this, &strokes](float seconds) {
        // draw begins at the start of the path again, so the strokes of the step before must go.
        strokes.clear();
        draw(strokes, gold, seconds);
    };
    // The lit layer gets the line before the strokes remove themselves, so the gold doesn't vanish
    // in between.
    strokes.run(engine::sequence({engine::tween(lightingSeconds, 0, lightingSeconds, grow),
                                  engine::call([this] { draw(*litLayer_, gold, lightingSeconds); }), engine::removeSelf()}));
}
