#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/time/clock.h"

/// What screens need for their nodes now and then: places beside other nodes, clicks with more to say, calls spread over time.
namespace util {
/// By the size of its box in the parent, so a scaled node counts as large as it looks.
bool isPointInNode(const engine::Node& node, engine::Vec2 world);
/// Whether a point lies in a diamond, such as a tile of a map. Its top corner has the smallest y.
bool quadContainsPointGL(engine::Vec2 left, engine::Vec2 top, engine::Vec2 right, engine::Vec2 bottom, engine::Vec2 point);

// --- Places

struct ViewParams {
    std::optional<engine::Vec2> anchor, position;
    std::optional<engine::Size> size;
    std::optional<int64_t> tag;
    std::optional<bool> visible, enable;  // `enable`: takes touches
    std::string name;
    engine::Node* parent = nullptr;
    float zorder = 0;
};
/// Sets what is given, and puts the node into its parent.
void initView(const engine::Ref<engine::Node>& view, const ViewParams& params);

/// Shows the top of what scrolls, whatever size it was given meanwhile.
engine::ScrollView& autoFixScrollView(engine::ScrollView& scrollView, bool bounceable = true);

/// Puts the node's anchor on that of an area, so far away. In a corner one number is the distance from both edges.
void alignNode(engine::Node& node, engine::Size area, engine::Vec2 anchor = {0.5f, 0.5f}, float offsetX = 0,
               std::optional<float> offsetY = {});
/// The same with the area of another node, wherever it stands, or with a part of the node's parent.
void alignRelative(engine::Node& node, const engine::Node& relativeNode, engine::Vec2 anchor = {0.5f, 0.5f},
                   std::optional<engine::Vec2> relativeAnchor = {}, engine::Vec2 offset = {0, 0});
void alignRelative(engine::Node& node, const engine::Rect& area, engine::Vec2 anchor = {0.5f, 0.5f},
                   std::optional<engine::Vec2> relativeAnchor = {}, engine::Vec2 offset = {0, 0});

// --- Touches

struct TouchEvents {
    engine::Fn<engine::Node&, engine::Vec2> clickListener;
    std::string sound;                                  // of a click
    bool swallows = true;                               // what stands behind hears nothing
    float moveDistance = 10;                            // a finger that went farther along an axis clicks nothing
    bool clickInner = false;                            // instead it clicks wherever it went, when it ends on the node
    float interval = 0;                                 // seconds between the clicks of a finger that stays; 0: only one, when it lifts
    float intervalDelay = 0.5f;                         // before they begin
    const engine::Node* container = nullptr;            // touches begin only where this one stands now
    engine::Fn<engine::Touch&, engine::Phase> onTouch;  // all of them
    std::function<bool(engine::Touch&)> onTouchBegan;   // false: refused
    engine::Fn<engine::Touch&> onTouchMoved, onTouchEnded, onTouchCancelled;
};
void bindNodeTouchEvent(engine::Node& node, const TouchEvents& events);

// --- Time

/// Once, after so many seconds; 0: now. For what belongs to nobody: a view's own calls end with it, see VeskDCreateDelayTimer().
engine::TimerId delayCall(engine::Fn<> fn, float time = 0.5f);
/// Calls fn(isLast, number from 1) every so many seconds for that time; with `atOnce` the first time now. Node::stop(tag) ends it.
void scheduleInDuration(engine::Node& node, engine::Fn<bool, int> fn, float seconds, float interval = 0, bool atOnce = false, int tag = 0);
}  // namespace util
