/*
 * Shows a figure that moves in a loop and blinks, and lets its user place it or turn it to face
 * the other way.
 */
#include "app/game/animations/animationNPC.h"

#include "app/game/viewClass.h"
#include "engine/action/action.h"
#include "engine/layout/layout.h"

REGISTER_VIEW(animationNPC)

using namespace engine;

animationNPC::animationNPC() : basePanel("animationNPC") {
    isHidePrePanel = false;
    if (Timeline* motion = layoutRoot()->timeline()) motion->play(true);
    playBlinkAction();
}

/// Its own node is a point, so that it takes no touches and can be mirrored.
void animationNPC::fitToScreen() {
    node().setSize({0, 0});
    node().setPosition({0, 0});
}

void animationNPC::setNPCPosition(std::optional<Vec2> pos) {
    figure_.setPosition(pos.value_or(Vec2{screenSize().w / 2, screenSize().h / 2}));
}

void animationNPC::setNPCFlippedX() {
    // Negating x cancels the mirroring of the parent: 200 becomes -200 and is drawn at 200 again,
    // only reversed. The position must therefore be set before the flip.
    figure_.setPosition({-figure_.position().x, figure_.position().y});
    node().setScale({-1, 1});
}

void animationNPC::playBlinkAction() {
    eyelid_.setScale({1, 0});
    eyelid_.run(forever(sequence({
        delay(1),
        together({scaleTo(0.1f, {1, 1}), fadeTo(0.1f, 255)}),
        together({scaleTo(0.3f, {1, 0}), fadeTo(0.2f, 0)}),
        delay(1),
    })));
}
