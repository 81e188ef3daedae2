#pragma once
#include "engine/object/fn.h"
#include "engine/object/types.h"

namespace engine {
class Node;
enum class Ease {
    Linear,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    QuintIn,
    QuintOut,
    QuintInOut,
    SineIn,
    SineOut,
    SineInOut,
    ExpoIn,
    ExpoOut,
    ExpoInOut,
    CircleIn,
    CircleOut,
    CircleInOut,
    BackIn,
    BackOut,
    BackInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
};
/// Progress 0 to 1 through the curve; nothing is clamped.
float eased(Ease ease, float progress);

/// A description of motion: Node::run() copies it, so one may serve many nodes. A "to" starts from the value found when it
/// begins; a "by" adds its change to what is there, so several at once add up.
class Action {
public:
    struct Step;  // what runs: made anew for each start
    using Make = std::function<std::shared_ptr<Step>()>;
    explicit Action(Make make);
    /// Bends its time; of a composed action, that of each part.
    Action ease(Ease ease) const;
    Action rate(float exponent) const;  // progress to that power
    std::shared_ptr<Step> start() const { return make_(); }

private:
    Make make_;
};

Action moveTo(float seconds, Vec2 to);
Action moveBy(float seconds, Vec2 by);
Action jumpTo(float seconds, Vec2 to, float height, int jumps = 1);
Action jumpBy(float seconds, Vec2 by, float height, int jumps = 1);
Action bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to);
/// Smoothly from where the node stands through all the points.
Action moveThrough(float seconds, std::vector<Vec2> points);
/// Round an ellipse, counter-clockwise from the right.
Action moveRound(float seconds, Vec2 centre, Vec2 radii, float fromDegrees, float toDegrees);
Action scaleTo(float seconds, Vec2 to);
Action scaleTo(float seconds, float to);
Action scaleXTo(float seconds, float to);
Action scaleYTo(float seconds, float to);
Action scaleBy(float seconds, Vec2 factor);
Action rotateTo(float seconds, float degrees);
Action rotateBy(float seconds, float degrees);
Action fadeTo(float seconds, float opacity);  // 0 to 255
/// To one opacity and on to another; `turn` is the part of the time after which the first is reached.
Action fadeOver(float seconds, float first, float second, float turn = 0.5f);
Action tintTo(float seconds, Colour to);
Action tintBy(float seconds, Vec3 by);
Action place(Vec2 at);
Action show();
Action hide();
Action removeSelf();
Action delay(float seconds);
Action call(Fn<> fn);
Action tween(float seconds, float from, float to, Fn<float> set);
/// Frames named after `pattern` with one number (%d, %02d, ...); missing ones are left out. Without any the picture stays for as long.
Action animate(std::string_view pattern, int first, int last, float secondsPerFrame = 1.f / 6);
Action sequence(std::vector<Action> steps);
Action together(std::vector<Action> tracks);
Action forever(Action body);
Action repeat(int times, Action body);
}  // namespace engine
