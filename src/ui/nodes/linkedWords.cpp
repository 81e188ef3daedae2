#include "ui/nodes/linkedWords.h"

#include "engine/input/touch.h"
#include "ui/sound.h"

void VeskDDrawTextUnderLine(engine::Text& text) { text.setPlate("link_plate"); }
void VeskDHideTextUnderLine(engine::Text& text) { text.setPlate({}); }

void makeLink(engine::Text& text, engine::Fn<> tapped) {
    VeskDDrawTextUnderLine(text);
    growWhilePressed(text, text);
    engine::onTap(text, [tapped = std::move(tapped)](engine::Touch&) mutable {
        VeskDPlaySound();
        tapped();
    });
}

void growWhilePressed(engine::Node& pressed, engine::Node& grows) {
    engine::observeTouch(pressed, [&grows](engine::Touch&, engine::Phase phase) {
        constexpr float large = 1.1f;
        if (phase != engine::Phase::Moved) grows.setScale(phase == engine::Phase::Began ? large : 1);
    });
}
