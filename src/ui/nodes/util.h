#pragma once
#include <functional>
#include <glm/mat3x3.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/input/phase.h"
#include "engine/object/fn.h"
#include "engine/object/value.h"
#include "engine/particle/particles.h"
#include "engine/text/text.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/nodeCache.h"

/// What screens need now and then: boxes of nodes, their touches, changes that follow a finger, bearings, records as text.
namespace util {
// --- Boxes

/// Everything that stands in it, in its parent's space. What has no size does not count.
engine::Rect calMaxBox(const engine::Node& node);
/// Itself, or the first one in it that has a size.
engine::Node* findRealNode(engine::Node& node);
/// A node without a size, as if it had that of the first one in it: where it stands, and its anchor in that box.
struct VirtualNode {
    engine::Vec2 pos, anchor;
    engine::Size size;
};
std::optional<VirtualNode> getVirtualNode(engine::Node& node);
/// A row in the middle of its parent.
void layoutHorizontal(NodeList nodes, float space);

/// Where a node has to stand for its lower left corner to be there, and back.
engine::Vec2 convertOriginToAnchorEx(engine::Vec2 originPos, engine::Vec2 anchor, engine::Size size);
inline engine::Vec2 convertOriginToAnchor(engine::Vec2 originPos, const engine::Node& node) {
    return convertOriginToAnchorEx(originPos, node.anchor(), node.size());
}
inline engine::Vec2 convertAnchorToOrigin(engine::Vec2 anchorPos, const engine::Node& node) {
    return convertOriginToAnchorEx(anchorPos, -node.anchor(), node.size());
}

// --- Nodes

::cloneCache& cloneCache();  // the client's
struct ParticleParams {
    std::string_view plist;
    engine::Vec2 pos{0}, scale{1};
    engine::Particles::Follow posType = engine::Particles::Follow::Relative;
    float rotate = 0;
};
engine::Ref<engine::Particles> createParticle(const ParticleParams& params);
struct TextElement {
    std::string text;
    engine::Colour fontColor{};
    float fontSize = 16;
};
/// In one line, or wrapped at a width.
engine::Ref<engine::Text> createRichText(const std::vector<TextElement>& elements, std::optional<float> width = {});

// --- Touches. A node has one listener.

inline bool hitTest(engine::Node& node, engine::Vec2 world) { return node.contains(world); }
/// On something that is drawn there, be it thin.
bool hitAlphaTest(engine::Node& node, engine::Vec2 world);
using HitFunction = std::function<bool(engine::Node&, engine::Vec2 world)>;
using TouchListener = engine::Fn<engine::Node&, engine::Phase, engine::Vec2>;
/// Hears touches that begin on the node and on `clip`, as `hitFunc` says. One that ends elsewhere is cancelled.
void addTouch(engine::Node& node, TouchListener listener, bool swallow = false, engine::Node* clip = nullptr,
              HitFunction hitFunc = hitTest);
/// Below 0 before all that stands in the scene, above 0 after it; the lowest first.
void addTouchByPriority(engine::Node& node, TouchListener listener, bool swallow = false, int priority = 0);
void delTouch(engine::Node& node);

// --- Changes that their owner drives: to any share of the way with update(), or frame by frame with updateByTime()

class Action {
public:
    using Update = std::function<void(engine::Node&, float share)>;
    explicit Action(Update update) : update_(std::move(update)) {}
    void update(engine::Node& node, float share) const { update_(node, share); }

    /// Also gives one that runs another node or duration: it goes on from where it is.
    void startWithDuration(engine::Node& node, float duration);
    void setFinishCb(engine::Fn<> finished) { finished_ = std::move(finished); }
    void updateByTime(float seconds);
    bool isFinish() const { return elapsed_ == duration_; }

private:
    Update update_;
    engine::WeakRef<engine::Node> node_;
    engine::Fn<> finished_;
    float duration_ = 0, elapsed_ = 0;
};
Action MoveTo(engine::Vec2 start, engine::Vec2 end);
Action ScaleTo(float start, float end);  // of the scale that the node had at first
Action RotateTo(float start, float end);
Action Rotate3DTo(engine::Vec3 start, engine::Vec3 end);
Action FadeTo(float start, float end);                                // 0 to 255
Action FadeTimeTo(float start, float middle, float end, float time);  // `time`: the share of the way at which the middle is reached
Action DeepTo(float start, float end);                                // its z among its siblings
Action ColorTo(engine::Colour start, engine::Colour end);
Action ValueTo(engine::Fn<float> setter, float start, float end);
Action EllipseTo(float start, float end, engine::Vec2 centre, float a, float b);

// --- Bearings, colours, numbers

/// From a to b as on a compass: 0 is up, a quarter turn is right; 0 to 2 pi, or 0 to 360.
float getRadian(engine::Vec2 a, engine::Vec2 b);
float getAngle(engine::Vec2 a, engine::Vec2 b);
/// Counter-clockwise from the right.
engine::Vec2 getEllipsePos(float degrees, engine::Vec2 centre, float a, float b);
/// Clockwise about another point.
engine::Vec2 rotatePoint(engine::Vec2 point, engine::Vec2 about, float degrees);
/// A place in a ring that is counted from 1: after the last comes the first.
int mod(int place, int count);
/// Turns colours about grey.
glm::mat3 hueMatrix(float radian);
/// The pieces that are numbers.
std::vector<double> splitNum(std::string_view text, std::string_view delimiter);
/// Writes into the log how long it takes.
void calRuntime(const std::function<void()>& func, std::string_view title = {});

/// A record as text, and back: {["x"]=1,[2]="a"}. Nothing when the text is anything else; reading runs nothing.
std::string serialize(const engine::Value& record);
std::optional<engine::Value> unserialize(std::string_view text);
}  // namespace util
