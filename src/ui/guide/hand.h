#pragma once
#include <functional>
#include <optional>

#include "engine/object/fn.h"
#include "engine/scene/node.h"

struct FingerOptions {
    bool isHideEffect = false, isStopAction = false, isHideFinger = false;
    int actionTimes = 0;      // hides after so many taps; 0: never
    bool isTutorial = false;  // no other hand shows while it stands in the scene
};
/// The finger that taps where the player should. Only one is seen at a time: the newest.
engine::Ref<engine::Node> VeskDFingerAction(const FingerOptions& options = {});

/// What a hand points at: asked in each step, since it may move and be made anew. A place on the screen, or nothing while it isn't there.
using PointedAt = std::function<std::optional<engine::Rect>()>;
/// Nothing while it is hidden, scrolled out of sight or off.
std::optional<engine::Rect> placeOf(const engine::Node* node);

struct HandOptions {
    engine::Ref<engine::Node> hand = VeskDFingerAction();
    bool untilTouch = true;  // the next one ends it
    engine::Fn<> tap;        // else a touch on the hand does what it would do in the middle of what it points at
};
/// It stands in front of all that `layer` shows, beside its target, where it hides least of the rest; or below a mere point of the layer.
engine::Node& showHand(engine::Node& layer, PointedAt target, HandOptions options = {});
engine::Node& showHand(engine::Node& layer, engine::Vec2 at, HandOptions options = {});
std::optional<engine::Rect> boxOfHand(const engine::Node& hand);  // where it is painted on the screen, with its swing; hidden: nowhere
