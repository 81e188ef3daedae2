#include "engine/list/scrollView.h"

#include "engine/action/action.h"
#include "engine/loop/loop.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr float springSeconds = 0.3f;
constexpr float flingSeconds = 0.45f;  // a fling goes as far as its first speed would in this time
constexpr float beyondSeconds = 0.06f; // the same past an end
constexpr float slowest = 20;          // points a second
constexpr float nearEnd = 50;
constexpr float wheelWay = 60;         // points for each notch
constexpr uint64_t speedSteps = 6;     // over which a finger's speed is measured

/// Told apart from other children after clone().
class Content : public Node {
protected:
    Ref<Node> blank() const override { return create<Content>(); }
};
}  // namespace

ScrollView::ScrollView() : content_(create<Content>()) {
    add(content_);
    setClip(true);
    listen();
}

void ScrollView::listen() {
    setTouch(*this, Touch::Around);
    observeTouch(*this, [this](Touch& touch, Phase phase) { hear(touch, phase); });
    onWheel(*this, [this](Vec2 notches) { return turn(notches); });
}

void ScrollView::dropHandlers() {
    Panel::dropHandlers();
    moved_ = ended_ = {};
    bounced_ = {};
    listen();
}

Node& ScrollView::content() const {
    if (content_->parent() != this)
        for (const Ref<Node>& child : children())
            if (dynamic_cast<Content*>(child.get())) content_ = child;
    return *content_;
}

Ref<Node> ScrollView::blank() const { return create<ScrollView>(); }

void ScrollView::copyFrom(const Node& other) {
    Panel::copyFrom(other);
    const auto& from = static_cast<const ScrollView&>(other);
    axis_ = from.axis_, bounces_ = from.bounces_, scrollable_ = from.scrollable_, sized_ = from.sized_, inertia_ = from.inertia_;
}

void ScrollView::onExit() {
    Panel::onExit();
    if (motion_ == Motion::Drag) letGo();
}

// The range. Offsets run from lowest() to 0 on both axes: the top and the right end are the lowest ones.

Vec2 ScrollView::lowest() const { return {std::min(0.f, size().w - contentSize().w), std::min(0.f, size().h - contentSize().h)}; }
Vec2 ScrollView::held(Vec2 offset) const { return glm::clamp(offset, lowest(), Vec2(0)); }

void ScrollView::setSize(Size size) {
    const bool atTop = offset().y <= lowest().y;
    Panel::setSize(size);
    const Size inside = sized_ ? contentSize() : Size{};
    const Size content{std::max(inside.w, size.w), std::max(inside.h, size.h)};
    reshape(content, {offset().x, atTop ? size.h - content.h : offset().y});
}

void ScrollView::setContentSize(Size wanted, Hold hold) {
    const Size next{std::max(wanted.w, size().w), std::max(wanted.h, size().h)};
    const Vec2 top{0, size().h - next.h};
    if (!std::exchange(sized_, true) || hold == Hold::Start) return reshape(next, top);
    if (hold == Hold::Offset) return reshape(next, offset());
    if (hold == Hold::End && -offset().y <= nearEnd) return reshape(next, {offset().x, 0});
    reshape(next, {offset().x, offset().y + contentSize().h - next.h});
}

void ScrollView::reshape(Size next, Vec2 to) {
    const Vec2 before = offset();
    content().setSize(next);
    const bool pulledOut = motion_ == Motion::Drag || motion_ == Motion::Spring;
    if (!pulledOut) to = held(to);
    from_ += to - before, to_ = held(to_ + to - before);
    pulledTo_ = held(to) + (to - held(to)) * 2.f;
    moveTo(to);
}

void ScrollView::moveTo(Vec2 next) {
    if (next == offset()) return placeContent();
    content().setPosition(next);
    placeContent();
    report();
}

/// What the handler itself moves is reported once, after it has returned.
void ScrollView::report() {
    if (reporting_) {
        movedMeanwhile_ = true;
        return;
    }
    reporting_ = true;
    movedMeanwhile_ = false;
    moved_();
    if (movedMeanwhile_) moved_();
    reporting_ = false;
}

// Motion by code.

void ScrollView::setOffset(Vec2 wanted) {
    const Vec2 next = held(wanted);
    if (reporting_) return reshape(contentSize(), next);  // a running fling goes on from there
    const bool moving = motion_ != Motion::Rest && motion_ != Motion::Drag;
    pulledTo_ = next;
    moveTo(next);
    if (moving) rest();
}

void ScrollView::scrollToOffset(Vec2 to, float seconds, bool eased) {
    if (seconds <= 0) return setOffset(to);
    glide(Motion::Glide, held(to), seconds, eased);
}

void ScrollView::scrollTo(Edge edge, float seconds, bool eased) {
    Vec2 to = offset();
    switch (edge) {
        case Edge::Top: to.y = lowest().y; break;
        case Edge::Bottom: to.y = 0; break;
        case Edge::Left: to.x = 0; break;
        case Edge::Right: to.x = lowest().x; break;
    }
    scrollToOffset(to, seconds, eased);
}

void ScrollView::scrollToPercent(float percent, float seconds, bool eased) {
    const float part = percent / 100;
    Vec2 to = offset();
    if (axis_ != Axis::Horizontal) to.y = lowest().y * (1 - part);
    if (axis_ != Axis::Vertical) to.x = lowest().x * part;
    scrollToOffset(to, seconds, eased);
}

void ScrollView::stopScrolling() {
    if (motion_ == Motion::Rest) return;
    moveTo(held(offset()));
    rest();
}

void ScrollView::glide(Motion motion, Vec2 to, float seconds, bool eased) {
    motion_ = motion;
    from_ = offset(), to_ = to;
    passed_ = 0, seconds_ = seconds, eased_ = eased;
    wake();
}

void ScrollView::rest() {
    motion_ = Motion::Rest;
    ended_();
}

bool ScrollView::tick(float dt) {
    if (motion_ == Motion::Fling) {
        const Vec2 inRange = held(offset());
        Vec2 next = offset();
        for (int i = 0; i < 2; ++i) {
            const bool beyond = next[i] != inRange[i];
            const float fades = std::exp(-dt / (beyond ? beyondSeconds : flingSeconds * inertia_));
            next[i] += speed_[i] * (beyond ? beyondSeconds : flingSeconds * inertia_) * (1 - fades);
            speed_[i] *= fades;
        }
        if (!bounces_) next = held(next);
        const bool stopped = next == offset() || std::max(std::abs(speed_.x), std::abs(speed_.y)) < slowest;
        moveTo(next);
        if (motion_ != Motion::Fling) return isMoving();  // the handler wanted something else
        if (held(offset()) != offset() && (stopped || glm::length(speed_) < 200)) springBack();
        else if (stopped) rest();
    } else if (motion_ == Motion::Glide || motion_ == Motion::Spring) {
        passed_ += dt;
        const float part = std::min(1.f, passed_ / seconds_);
        const Motion mine = motion_;
        moveTo(part >= 1 ? to_ : from_ + (to_ - from_) * (eased_ ? 1 - std::pow(1 - part, 3.f) : part));
        if (part >= 1 && motion_ == mine && passed_ >= seconds_) rest();
    }
    return motion_ != Motion::Rest && motion_ != Motion::Drag;
}

// Motion by the finger.

Vec2 ScrollView::along(Vec2 way) const { return {axis_ == Axis::Vertical ? 0 : way.x, axis_ == Axis::Horizontal ? 0 : way.y}; }

bool ScrollView::canMove(Axis axis) const {
    return scrollable_ && ((axis != Axis::Horizontal && lowest().y < 0) || (axis != Axis::Vertical && lowest().x < 0));
}

/// By axis; of two lists on one axis the inner one, unless it has nothing to scroll.
bool ScrollView::wants(Vec2 way) const {
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    if (!scrollable_ || glm::length(along(way)) <= dragSlop_) return false;
    if (axis_ != Axis::Both && sideways != (axis_ == Axis::Horizontal)) return false;
    const Axis leading = sideways ? Axis::Horizontal : Axis::Vertical;
    if (canMove(leading)) return true;
    if (!bounces_) return false;
    for (const Node* outer = parent(); outer; outer = outer->parent())
        if (const auto* list = dynamic_cast<const ScrollView*>(outer); list && (list->axis_ == Axis::Both || list->axis_ == leading) && list->canMove(leading))
            return false;
    return true;
}

void ScrollView::hear(Touch& touch, Phase phase) {
    const Vec2 at = toLocal(touch.point);
    switch (phase) {
        case Phase::Began:
            caught_ = motion_ == Motion::Fling || motion_ == Motion::Glide;
            if (caught_) motion_ = Motion::Rest;
            break;
        case Phase::Moved:
            if (motion_ != Motion::Drag) {
                if (!wants(at - toLocal(touch.start))) break;
                touch.capture(*this);
                motion_ = Motion::Drag;
                pulledTo_ = held(offset()) + (offset() - held(offset())) * 2.f;
                samples_ = {{stepCount(), at}};
            } else {
                samples_.push_back({stepCount(), at});
                drag(along(at - finger_));
            }
            finger_ = at;
            break;
        case Phase::Ended:
        case Phase::Cancelled:
            if (motion_ == Motion::Drag) letGo();
            else if (std::exchange(caught_, false) && motion_ == Motion::Rest) held(offset()) == offset() ? rest() : springBack();
            break;
    }
}

/// The mouse wheel: a vertical one also moves what scrolls sideways only.
bool ScrollView::turn(Vec2 notches) {
    if (axis_ == Axis::Horizontal && notches.x == 0) notches.x = -notches.y;
    const Vec2 to = held(offset() - along(notches) * wheelWay);
    if (!scrollable_ || to == offset()) return false;
    setOffset(to);
    return true;
}

/// Past an end the content follows at half speed, up to half a view.
void ScrollView::drag(Vec2 way) {
    pulledTo_ += way;
    const Vec2 end = held(pulledTo_);
    if (!bounces_) pulledTo_ = end;
    const Vec2 most{size().w / 2, size().h / 2};
    const Vec2 pull = glm::clamp((pulledTo_ - end) / 2.f, -most, most);
    moveTo(end + pull);
    pulled(pull, false);
}

Vec2 ScrollView::fingerSpeed() const {
    const uint64_t now = stepCount();
    const auto first = std::find_if(samples_.begin(), samples_.end(), [&](const Sample& sample) { return sample.step + speedSteps >= now; });
    if (first == samples_.end() || first->step == now) return Vec2(0);
    return along(samples_.back().at - first->at) / (float(now - first->step) * stepSeconds);
}

void ScrollView::letGo() {
    speed_ = fingerSpeed();
    samples_.clear();
    motion_ = Motion::Rest;
    const Vec2 beyond = offset() - held(offset());
    if (beyond != Vec2(0)) springBack();
    pulled(beyond, true);
    if (beyond != Vec2(0)) return;
    if (glm::length(speed_) < slowest) speed_ = Vec2(0);
    const Vec2 naturalEnd = held(offset() + speed_ * flingSeconds * inertia_);
    if (const std::optional<Vec2> better = landing(naturalEnd)) {
        const float way = glm::distance(held(*better), offset());
        const float seconds = std::clamp(3 * way / std::max(1.f, glm::length(speed_)), springSeconds, 1.f);  // starts at the finger's speed
        return glide(Motion::Glide, held(*better), seconds, true);
    }
    if (speed_ == Vec2(0) || inertia_ <= 0) return rest();
    motion_ = Motion::Fling;
    wake();
}

void ScrollView::springBack() {
    const Vec2 beyond = offset() - held(offset());
    glide(Motion::Spring, held(offset()), springSeconds, true);
    if (beyond.y != 0) bounced_(beyond.y < 0 ? Edge::Top : Edge::Bottom);
    if (beyond.x != 0) bounced_(beyond.x > 0 ? Edge::Left : Edge::Right);
}
}  // namespace engine
