#include "engine/list/scrollView.h"

#include <glm/common.hpp>

#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/render/canvas.h"
#include "engine/text/language.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr float springSeconds = 0.3f;
constexpr float flingSeconds = 0.45f;   // a fling goes as far as its first speed would in this time
constexpr float beyondSeconds = 0.06f;  // the same past an end
constexpr float slowest = 20;           // points a second
constexpr float slowestBeyond = 200;    // below it the content springs back
constexpr float nearEnd = 50;
constexpr float wheelWay = 60;  // points for each notch
constexpr float wheelZoom = 1.1f;
constexpr uint64_t speedSteps = 6;  // over which a finger's speed is measured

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
    axis_ = from.axis_, bounces_ = from.bounces_, scrollable_ = from.scrollable_, sized_ = from.sized_, inertia_ = from.inertia_,
    pointsOn_ = from.pointsOn_;
    leastZoom_ = from.leastZoom_, mostZoom_ = from.mostZoom_, wanted_ = from.wanted_;
}

void ScrollView::onExit() {
    Panel::onExit();
    fingers_.clear();
    if (motion_ == Motion::Drag) motion_ = Motion::Rest;
}

// What lies beyond the edges.

/// Whether that line runs through a thing, and not only through what holds many. `along`: 0 across the view, 1 up.
static bool isCut(const Node& holder, float line, int along, float most) {
    return std::ranges::any_of(holder.children(), [&](const Ref<Node>& thing) {
        if (!thing->visible()) return false;
        const auto [from, to] = std::minmax({thing->toWorld({0, 0})[along], thing->toWorld({thing->size().w, thing->size().h})[along]});
        if (from == to || to - from > most) return isCut(*thing, line, along, most);
        const float rim = std::min(16.f, (to - from) / 4);  // which says nothing of a row
        return from + rim < line && line < to - rim;
    });
}

bool ScrollView::pointsOn(Edge edge) const {
    constexpr float worthIt = 24, holdsMany = 0.7f;  // points; of the view
    const bool sideways = edge == Edge::Left || edge == Edge::Right, first = edge == Edge::Left || edge == Edge::Bottom;
    if (!pointsOn_ || axis_ == Axis::Both || sideways != (axis_ == Axis::Horizontal) || !scrollable_ || isMoving() || snaps()) return false;
    const int along = sideways ? 0 : 1;
    const Vec2 beyond = first ? -offset() : offset() - lowest();
    if (beyond[along] < worthIt) return false;
    const Vec2 low = toWorld({0, 0}), high = toWorld({size().w, size().h});
    return !isCut(content(), (first ? low : high)[along], along, std::abs(high[along] - low[along]) * holdsMany);
}

/// In the middle of the edge, so low that it covers only the rim of a row.
Rect ScrollView::arrowAt(Edge edge) const {
    constexpr float wide = 44, high = 14;
    const auto [w, h] = size();
    if (edge == Edge::Top || edge == Edge::Bottom) return {(w - wide) / 2, edge == Edge::Top ? h - high : 0, wide, high};
    return {edge == Edge::Right ? w - high : 0, (h - wide) / 2, high, wide};
}

void ScrollView::visit(Canvas& canvas) {
    Panel::visit(canvas);
    if (!visible() || shade().tint.a <= 0) return;
    for (const auto& [edge, arrow] : {std::pair(Edge::Bottom, "list_more_down"),
                                      {Edge::Top, "list_more_up"},
                                      {Edge::Left, "list_more_left"},
                                      {Edge::Right, "list_more_right"}})
        if (pointsOn(edge)) canvas.draw(*this, arrow, arrowAt(edge));
}

// The range. Offsets run from lowest() to 0 on both axes: the top and the right end are the lowest ones.

Vec2 ScrollView::lowest() const { return {std::min(0.f, size().w - shown().w), std::min(0.f, size().h - shown().h)}; }
Vec2 ScrollView::held(Vec2 offset) const { return glm::clamp(offset, lowest(), Vec2(0)); }

/// What can be zoomed keeps its middle, a list its top.
void ScrollView::setSize(Size size) {
    const Vec2 middle = centre();
    const bool atTop = offset().y <= lowest().y;
    Panel::setSize(size);
    const Size content{std::max(wanted_.w, size.w), std::max(wanted_.h, size.h)};
    const Vec2 risen{0, content.h - contentSize().h};
    if (sized_ && risen.y != 0 && axis_ == Axis::Vertical)
        for (const Ref<Node>& row : this->content().children()) row->setPosition(row->position() + risen);
    reshape(content,
            leastZoom_ < mostZoom_ ? offsetFor(middle, zoom()) : Vec2(offset().x, atTop ? size.h - content.h * zoom() : offset().y));
}

void ScrollView::setContentSize(Size wanted, Hold hold) {
    wanted_ = wanted;
    const Size next{std::max(wanted.w, size().w), std::max(wanted.h, size().h)};
    const Vec2 top{0, size().h - next.h * zoom()};
    if (!std::exchange(sized_, true) || hold == Hold::Start) return reshape(next, top);
    const bool fitted = contentSize().h * zoom() <= size().h;  // what grows out of the view begins at its top
    if (hold == Hold::Offset) return reshape(next, {offset().x, fitted ? top.y : offset().y});
    if (hold == Hold::End && -offset().y <= nearEnd) return reshape(next, {offset().x, 0});
    reshape(next, {offset().x, offset().y + (contentSize().h - next.h) * zoom()});
}

void ScrollView::reshape(Size next, Vec2 to) {
    const Vec2 before = offset();
    content().setSize(next);
    if (mostZoom_ != leastZoom_) content().setScale(heldZoom(zoom()));
    const bool pulledOut = motion_ == Motion::Drag || motion_ == Motion::Spring;
    if (!pulledOut) to = held(to);
    if (zoomFrom_ == zoomTo_) from_ += to - before, to_ = held(to_ + to - before);
    pulledTo_ = held(to) + (to - held(to)) * 2.f;
    moveTo(to);
}

void ScrollView::moveTo(Vec2 next, std::optional<float> zoomed) {
    if (zoomed) {
        const Vec2 corner = Vec2(size().w, size().h) - Vec2(contentSize().w, contentSize().h) * *zoomed;
        next = glm::clamp(next, glm::min(corner, Vec2(0)), Vec2(0));
    }
    if (next == offset() && zoomed.value_or(zoom()) == zoom()) return placeContent();
    content().setPosition(next);
    if (zoomed) content().setScale(*zoomed);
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
        case Edge::Top:
            to.y = lowest().y;
            break;
        case Edge::Bottom:
            to.y = 0;
            break;
        case Edge::Left:
            to.x = 0;
            break;
        case Edge::Right:
            to.x = lowest().x;
            break;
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
    from_ = offset(), to_ = to, zoomFrom_ = zoomTo_ = zoom();
    passed_ = 0, seconds_ = seconds, eased_ = eased;
    wake();
}

void ScrollView::rest() {
    motion_ = Motion::Rest;
    ended_();
}

bool ScrollView::tick(float dt) {
    if (motion_ == Motion::Fling) advanceFling(dt);
    else if (motion_ == Motion::Glide || motion_ == Motion::Spring) advanceGlide(dt);
    return tapped_.watch(content(), dt) || (isMoving() && !isDragged());
}

void ScrollView::advanceFling(float dt) {
    const Vec2 inRange = held(offset());
    Vec2 next = offset();
    for (int i = 0; i < 2; ++i) {
        const float fading = next[i] != inRange[i] ? beyondSeconds : flingSeconds * inertia_;
        const float left = std::exp(-dt / fading);
        next[i] += speed_[i] * fading * (1 - left);
        speed_[i] *= left;
    }
    if (!bounces_) next = held(next);
    const bool stopped = next == offset() || std::max(std::abs(speed_.x), std::abs(speed_.y)) < slowest;
    moveTo(next);
    if (motion_ != Motion::Fling) return;  // the handler wanted something else
    if (held(offset()) != offset() && (stopped || glm::length(speed_) < slowestBeyond)) springBack();
    else if (stopped) rest();
}

void ScrollView::advanceGlide(float dt) {
    passed_ += dt;
    const float part = std::min(1.f, passed_ / seconds_);
    const float done = eased_ ? 1 - std::pow(1 - part, 3.f) : part;
    const Vec2 at = part >= 1 ? to_ : from_ + (to_ - from_) * done;
    if (zoomFrom_ == zoomTo_) {
        moveTo(at);
    } else {
        const float zoom = zoomFrom_ + (zoomTo_ - zoomFrom_) * done;
        moveTo(offsetFor(at, zoom), zoom);
    }
    if (passed_ >= seconds_ && (motion_ == Motion::Glide || motion_ == Motion::Spring)) rest();  // else the handler wanted something else
}

// Zoom.

/// The content always fills the view.
float ScrollView::heldZoom(float zoom) const {
    const float fills = std::max(size().w / std::max(1.f, contentSize().w), size().h / std::max(1.f, contentSize().h));
    return std::max(std::clamp(zoom, leastZoom_, mostZoom_), fills);
}
Vec2 ScrollView::offsetFor(Vec2 centre, float zoom) const { return Vec2(size().w, size().h) / 2.f - centre * zoom; }
Vec2 ScrollView::centre() const { return (Vec2(size().w, size().h) / 2.f - offset()) / zoom(); }

void ScrollView::setZoomRange(float least, float most) {
    leastZoom_ = least, mostZoom_ = most;
    lookAt(centre(), zoom());
}

void ScrollView::lookAt(Vec2 point, std::optional<float> wanted, float seconds, bool eased) {
    const float next = wanted ? heldZoom(*wanted) : zoom();
    if (seconds <= 0) {
        const bool moving = motion_ != Motion::Rest && motion_ != Motion::Drag;
        moveTo(offsetFor(point, next), next);
        if (moving) rest();
    } else if (next == zoom()) {
        scrollToOffset(offsetFor(point, next), seconds, eased);
    } else {
        glide(Motion::Glide, point, seconds, eased);
        from_ = centre(), zoomTo_ = next;
    }
}

/// The content's point that was at `from` comes to `to`.
void ScrollView::pinch(Vec2 from, Vec2 to, float factor) {
    const Vec2 point = (from - offset()) / zoom();
    const float next = heldZoom(zoom() * factor);
    moveTo(to - point * next, next);
    pulledTo_ = offset();
}

// Motion by the finger.

Vec2 ScrollView::along(Vec2 way) const { return {axis_ == Axis::Vertical ? 0 : way.x, axis_ == Axis::Horizontal ? 0 : way.y}; }

bool ScrollView::canMove(Axis axis) const {
    return scrollable_ && ((axis != Axis::Horizontal && lowest().y < 0) || (axis != Axis::Vertical && lowest().x < 0));
}

/// Whether the content stands at the end to which a finger that goes that way would pull it.
static bool isAtEnd(const ScrollView& list, Vec2 way, ScrollView::Axis axis) {
    constexpr float rest = 0.5f;
    const bool across = axis == ScrollView::Axis::Horizontal;
    const float view = across ? list.size().w : list.size().h, content = across ? list.contentSize().w : list.contentSize().h;
    const float along = across ? way.x : way.y, at = across ? list.offset().x : list.offset().y;
    return along > 0 ? at > -rest : at < view - content * list.zoom() + rest;
}

/// By axis; of two lists on one axis the inner one, unless it is at its end that way.
bool ScrollView::wants(Vec2 way) const {
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    if (!scrollable_ || glm::length(along(way)) <= dragSlop_) return false;
    if (axis_ != Axis::Both && sideways != (axis_ == Axis::Horizontal)) return false;
    const Axis leading = sideways ? Axis::Horizontal : Axis::Vertical;
    const bool moves = canMove(leading);
    if (moves && !isAtEnd(*this, way, leading)) return true;
    if (!moves && !bounces_) return false;
    for (const Node* outer = parent(); outer; outer = outer->parent())
        if (const auto* list = dynamic_cast<const ScrollView*>(outer))
            if ((list->axis_ == Axis::Both || list->axis_ == leading) && list->canMove(leading) && !(moves && isAtEnd(*list, way, leading)))
                return false;
    return true;
}

void ScrollView::hear(Touch& touch, Phase phase) {
    const Vec2 at = toLocal(touch.point);
    if (phase == Phase::Began) {
        fingers_.push_back({touch.finger, at});
        if (fingers_.size() > 1) return;
        caught_ = motion_ == Motion::Fling || motion_ == Motion::Glide;
        if (caught_) motion_ = Motion::Rest;
    } else if (phase == Phase::Moved) {
        follow(touch, at);
    } else {
        std::erase_if(fingers_, [&](const Finger& finger) { return finger.id == touch.finger; });
        if (!fingers_.empty()) return;
        if (touch.dragged()) tapped_.forget();
        else tapped_.press(content(), touch.point), wake();  // now: what the row did at once is what he wanted
        if (touch.reason == Touch::Removed) motion_ = Motion::Rest, moveTo(held(offset()));  // the view left or was hidden
        else if (motion_ == Motion::Drag || (std::exchange(caught_, false) && motion_ == Motion::Rest)) letGo();
    }
}

void ScrollView::follow(Touch& touch, Vec2 at) {
    const auto finger = std::find_if(fingers_.begin(), fingers_.end(), [&](const Finger& finger) { return finger.id == touch.finger; });
    if (finger == fingers_.end()) return;
    const Vec2 before = std::exchange(finger->at, at);
    const bool zooms = fingers_.size() == 2 && leastZoom_ != mostZoom_;
    if (zooms) {
        touch.capture(*this);
        motion_ = Motion::Drag;
        samples_.clear();
        const Vec2 other = fingers_[finger == fingers_.begin() ? 1 : 0].at;
        pinch((before + other) / 2.f, (at + other) / 2.f, glm::distance(at, other) / std::max(1.f, glm::distance(before, other)));
    } else if (finger != fingers_.begin()) {
        return;
    } else if (motion_ == Motion::Drag) {
        samples_.push_back({stepCount(), at});
        drag(along(at - before));
    } else if (wants(at - toLocal(touch.start))) {
        touch.capture(*this);
        motion_ = Motion::Drag;
        pulledTo_ = held(offset()) + (offset() - held(offset())) * 2.f;
        samples_ = {{stepCount(), at}};
    }
}

/// The mouse wheel: zooms what can be zoomed; a vertical one also moves what scrolls sideways only, down as one reads.
bool ScrollView::turn(Vec2 notches) {
    if (!scrollable_) return false;
    if (leastZoom_ != mostZoom_) {
        const bool isHeld = isDragged();
        motion_ = Motion::Drag;  // for who hears of it: as by two fingers
        lookAt(centre(), zoom() * std::pow(wheelZoom, notches.y));
        if (!isHeld) rest();
        return true;
    }
    if (axis_ == Axis::Horizontal && notches.x == 0) notches.x = readsRightToLeft() ? notches.y : -notches.y;
    const Vec2 step = along(notches) * wheelWay, from = motion_ == Motion::Glide ? to_ : offset(), to = held(offset() - step);
    if (to == offset()) return false;
    if (!landing(from)) {
        setOffset(to);
        return true;
    }
    // A list that snaps goes on to the next place where it rests.
    Vec2 end = from, place = from;
    while (place == from && end != held(end - step)) {
        end = held(end - step);
        place = held(landing(end).value_or(from));
    }
    glide(Motion::Glide, place, springSeconds, true);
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
    const auto first =
        std::find_if(samples_.begin(), samples_.end(), [&](const Sample& sample) { return sample.step + speedSteps >= now; });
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
