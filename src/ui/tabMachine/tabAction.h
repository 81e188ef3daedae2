#pragma once
#include "engine/action/action.h"
#include "ui/tabMachine/context.h"

namespace engine {
class Figure;
class Text;
class Timeline;
}  // namespace engine

/// Tabs that move things and end when these have arrived.
namespace g_t {
Tab waitForLastFrame(engine::Ref<engine::Timeline> animation);
/// Also ends when the node leaves the scene or somebody ends the action.
Tab waitForAct(engine::Ref<engine::Node> node, engine::Action action);
Tab playSpineAnimation(engine::Ref<engine::Figure> figure, std::string animation);
Tab tween(engine::Fn<float> setter, float from, float to, float duration, engine::Ease curve = engine::Ease::Linear);
/// Letter by letter.
Tab printText(engine::Ref<engine::Text> label, std::string text, float interval = 0.1f);

/// Moves a node by keyframes written as text: "t=1,x=20,+y=5,curve=quadEaseOut|t=2.5,a=0,e=gone". `t` is the time at which one is
/// reached; a plus adds to where the node was before.
///   x, y, s, sx, sy (scale), r (degrees), d (radians), a (opacity, 0 to 255), cr, cg, cb (colour, all three), curve (an ease),
///   e: one of `events`, which is called then and may call a tab
Tab timeLine(engine::Ref<engine::Node> node, std::string text, std::map<std::string, TabFunction<void>> events = {});

/// Moves a node, if there is one, smoothly through points; throws when there are fewer than two or the duration is not above 0.
Tab catmullRom(engine::Ref<engine::Node> node, float duration, std::vector<engine::Vec2> points, bool autoRotation = false);
}  // namespace g_t

/// What g_t::catmullRom() runs, for those who want to know where it is.
class catmullRomContext : public context {
public:
    catmullRomContext(engine::Ref<engine::Node> node, float duration, std::vector<engine::Vec2> points, bool autoRotation);
    engine::Vec2 getCurPos() const { return position_; }
    engine::Vec2 getDir() const { return direction_; }  // (0, 0) unless it turns the node

private:
    void update(float seconds);
    engine::Ref<engine::Node> node_;
    float duration_, passed_ = 0;
    std::vector<engine::Vec2> points_;
    bool turns_;
    engine::Vec2 position_{0}, direction_{0};
};
