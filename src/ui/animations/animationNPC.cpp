#include "ui/animations/animationNPC.h"

#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "ui/viewClass.h"

REGISTER_VIEW(animationNPC)

animationNPC::animationNPC() : basePanel("animationNPC") {
    isHidePrePanel = false;
    if (engine::Timeline* motion = layoutRoot()->timeline()) motion->play(true);
    playBlinkAction();
}

/// Its own node is a point, so that it takes no touches and can be mirrored.
void animationNPC::fitToScreen() {
    node().setSize({0, 0});
    node().setPosition({0, 0});
}

void animationNPC::setNPCPosition(std::optional<engine::Vec2> pos) {
    figure_.setPosition(pos.value_or(engine::Vec2{engine::screenSize().w / 2, engine::screenSize().h / 2}));
}

void animationNPC::setNPCFlippedX() {
    figure_.setPosition({-figure_.position().x, figure_.position().y});
    node().setScale({-1, 1});
}

void animationNPC::playBlinkAction() {
    eyelid_.setScale({1, 0});
    eyelid_.run(engine::forever(engine::sequence({
        engine::delay(1),
        engine::together({engine::scaleTo(0.1f, {1, 1}), engine::fadeTo(0.1f, 255)}),
        engine::together({engine::scaleTo(0.3f, {1, 0}), engine::fadeTo(0.2f, 0)}),
        engine::delay(1),
    })));
}
