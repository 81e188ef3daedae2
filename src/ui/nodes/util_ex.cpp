#include "ui/nodes/util_ex.h"

#include <glm/common.hpp>

#include "engine/action/action.h"
#include "ui/phone/audioEngine.h"

using engine::Node, engine::Phase, engine::Rect, engine::Touch, engine::Vec2;

namespace util {
bool isPointInNode(const Node& node, Vec2 world) {
    const Rect box = node.box();
    return Rect{0, 0, box.w, box.h}.contains(node.toLocal(world));
}

/// By the side that faces the point: it is outside when it lies to the left of the way along that side.
bool quadContainsPointGL(Vec2 left, Vec2 top, Vec2 right, Vec2 bottom, Vec2 point) {
    const auto isWithin = [point](Vec2 from, Vec2 to) {
        const Vec2 a = from - point, b = to - point;
        return a.x * b.y - a.y * b.x <= 0;
    };
    if (point.x >= top.x && point.y <= right.y) return isWithin(right, top);
    if (point.x < top.x && point.y < left.y) return isWithin(top, left);
    if (point.x <= bottom.x && point.y >= left.y) return isWithin(left, bottom);
    return point.x > bottom.x && point.y > right.y && isWithin(bottom, right);
}

engine::ScrollView& autoFixScrollView(engine::ScrollView& scrollView, bool bounceable) {
    scrollView.stopScrolling();
    scrollView.setOffset({0, scrollView.size().h - scrollView.contentSize().h * scrollView.zoom()});
    scrollView.setBounce(bounceable);
    return scrollView;
}

void initView(const engine::Ref<Node>& view, const ViewParams& params) {
    if (!view) return;
    if (params.anchor) view->setAnchor(*params.anchor);
    if (params.position) view->setPosition(*params.position);
    if (params.size) view->setSize(*params.size);
    if (params.tag) view->tag = *params.tag;
    if (params.visible) view->setVisible(*params.visible);
    if (params.enable) engine::setTouch(*view, *params.enable ? Touch::Swallow : Touch::Off);
    if (!params.name.empty()) view->name = params.name;
    if (params.parent) params.parent->add(view, params.zorder);
}

void alignNode(Node& node, engine::Size area, Vec2 anchor, float offsetX, std::optional<float> offsetY) {
    const float corner = 4 * (anchor.x - 0.5f) * (anchor.y - 0.5f);  // 1 or -1 in a corner, 0 elsewhere
    node.setAnchor(anchor);
    node.setPosition(anchor * Vec2(area.w, area.h) + Vec2(offsetX, offsetY.value_or(corner * offsetX)));
}

/// Puts the point of the node that `anchor` names there.
static void placeBy(Node& node, Vec2 anchor, Vec2 at) {
    node.setPosition(at + (node.anchor() - anchor) * Vec2(node.size().w, node.size().h));
}
void alignRelative(Node& node, const Node& relativeNode, Vec2 anchor, std::optional<Vec2> relativeAnchor, Vec2 offset) {
    const engine::Size area = relativeNode.size();
    Vec2 at = relativeNode.toWorld(relativeAnchor.value_or(anchor) * Vec2(area.w, area.h));
    const Node* const around = relativeNode.parent();  // whose points the offset counts
    at = around ? around->toWorld(around->toLocal(at) + offset) : at + offset;
    placeBy(node, anchor, node.parent() ? node.parent()->toLocal(at) : at);
}
void alignRelative(Node& node, const Rect& area, Vec2 anchor, std::optional<Vec2> relativeAnchor, Vec2 offset) {
    placeBy(node, anchor, Vec2(area.x, area.y) + relativeAnchor.value_or(anchor) * Vec2(area.w, area.h) + offset);
}

namespace {
/// What a node has heard since the finger came.
class Clicking : public engine::Object {
public:
    Clicking(Node& node, const TouchEvents& events) : node_(node), events_(events) {
        if (!events.container) return;
        const engine::Size size = events.container->size();
        const Vec2 low = events.container->toWorld({0, 0}), high = events.container->toWorld({size.w, size.h});
        container_ = {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    ~Clicking() override { engine::scheduler().cancel(holding_); }

    /// One finger at a time: what a second one does on the node meanwhile is nobody's.
    bool hear(Touch& touch, Phase phase) {
        if (finger_ && (phase == Phase::Began || touch.finger != *finger_)) return true;
        events_.onTouch(touch, phase);
        if (phase == Phase::Began) {
            if (!begin(touch)) return false;
            finger_ = touch.finger;
            return true;
        }
        if (!finger_) return true;  // the second one stayed longer
        if (phase == Phase::Moved) {
            const Vec2 way = glm::abs(touch.point - touch.start);
            moved_ |= !events_.clickInner && std::max(way.x, way.y) > events_.moveDistance;
            events_.onTouchMoved(touch);
            return true;
        }
        finger_.reset();
        engine::scheduler().cancel(std::exchange(holding_, 0));
        const bool lifted = phase == Phase::Ended || touch.reason == Touch::Outside;
        if (!lifted) {
            events_.onTouchCancelled(touch);
            return true;
        }
        if (clicksAt(touch.point)) click(touch.point);
        events_.onTouchEnded(touch);
        return true;
    }

private:
    bool begin(Touch& touch) {
        if ((container_ && !container_->contains(touch.start)) || !isPointInNode(node_, touch.start)) return false;
        moved_ = false;
        if (events_.onTouchBegan && !events_.onTouchBegan(touch)) return false;
        if (events_.interval > 0 && events_.clickListener)
            holding_ = engine::scheduler().once(node_.id(), events_.intervalDelay, [this, at = touch.start] {
                if (!moved_) holding_ = engine::scheduler().every(node_.id(), events_.interval, [this, at](float) { repeat(at); });
            });
        return true;
    }
    void repeat(Vec2 at) {
        if (clicksAt(at)) click(at);
        else engine::scheduler().cancel(std::exchange(holding_, 0));
    }
    bool clicksAt(Vec2 point) const { return events_.clickInner ? isPointInNode(node_, point) : !moved_; }
    void click(Vec2 point) {
        if (!events_.sound.empty() && events_.clickListener) AudioEngine::playEffect(events_.sound);
        events_.clickListener(node_, point);
    }

    Node& node_;
    const TouchEvents events_;
    std::optional<Rect> container_;  // on the screen
    std::optional<int> finger_;
    bool moved_ = false;
    engine::TimerId holding_ = 0;
};
}  // namespace

void bindNodeTouchEvent(Node& node, const TouchEvents& events) {
    engine::onTouch(
        node, [clicking = engine::create<Clicking>(node, events)](Touch& touch, Phase phase) { return clicking->hear(touch, phase); });
    engine::setTouch(node, events.swallows ? Touch::Swallow : Touch::Pass);
}

engine::TimerId delayCall(engine::Fn<> fn, float time) {
    if (time != 0) return engine::scheduler().once(engine::ownerKey("delayCall"), time, std::move(fn));
    fn();
    return 0;
}

void scheduleInDuration(Node& node, engine::Fn<bool, int> fn, float seconds, float interval, bool atOnce, int tag) {
    const int total = interval > 0 ? std::max(1, int(seconds / interval + 0.0001f)) : 1;
    const engine::Action step = engine::call([fn, total, number = int(atOnce)]() mutable {
        ++number;
        fn(number == total, number);
    });
    if (atOnce) fn(total == 1, 1);
    if (const int left = total - int(atOnce))
        node.run(engine::repeat(left, engine::sequence({engine::delay(interval > 0 ? interval : seconds), step})), tag);
}
}  // namespace util
