/*
 * A press runs in two stages: the touch handler records pressed_ and pressedFor_ and calls wake(),
 * then tick() moves depth_ between 0 and 1, and the zoom, the title's height and the pressed
 * picture follow from it. The click comes from the handler on release, or from tick() while a
 * repeating button is held. The title is a child found by its name, made on first use and placed
 * anew when size or depth changes. Control adds a larger touch area for small widgets and the
 * renewal of their handlers.
 */
#include "engine/input/heard.h"
#include "engine/input/inList.h"
#include "engine/input/keyboard.h"
#include "engine/render/canvas.h"
#include "engine/texture/art.h"
#include "engine/texture/pictures.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"

namespace engine {
namespace {
constexpr float zoomWhenPressed = 1.1f;
constexpr float shortestPress = 0.1f;  // a quick tap is seen too
constexpr float untilRepeat = 0.5f;
constexpr float downSeconds = 0.05f, upSeconds = 0.1f;
constexpr float sinks = 4, lip = 6;  // of a button 72 high: how far its top goes down, and the edge below the top
constexpr float titleShare = 0.36f;  // of the height
constexpr float titleMargin = 20;    // beside the title, both sides together
constexpr std::string_view titleName = "title", stateNames[] = {"", "_pressed", "_disabled"};
}  // namespace

void Control::dropHandlers() {
    // Read first and set last, so a control with touch Off stays Off whatever forget() and
    // listen() do in between.
    const Touch::Mode mode = touchMode(*this);
    Node::dropHandlers();
    forget();
    listen();
    setTouch(*this, mode);
}

bool Control::isUnderThumb(Vec2 world) const {
    constexpr float thumb = 48;
    if (Node::contains(world)) return true;
    if (!parent() || !isAround(world, {std::max(size().w, thumb), std::max(size().h, thumb)})) return false;
    return std::ranges::none_of(parent()->children(), [&](const Ref<Node>& other) {
        // Asks for the other's bare box. Its own contains() may call isUnderThumb() too, and two
        // small neighbours would then ask one another without end.
        return other->visible() && answersTouches(*other) && other->Node::contains(world);
    });
}

Button::Button() {
    setAnchor({0.5f, 0.5f});
    // Counts as a press long over; from 0, tick() would show one that never happened.
    pressedFor_ = shortestPress;
    Button::listen();
}

void Button::listen() {
    onTouch(*this, [this](Touch& touch, Phase phase) {
        if (phase == Phase::Began) {
            input::honourPress(touch);
            pressed_ = true, pressedFor_ = 0;
            wake();
        } else if (phase != Phase::Moved) {
            const bool dragsList = touch.dragged() && standsInList(*this);  // also one that didn't follow the finger
            // A repeating button held for 0.5 seconds leaves clicking to tick(), so its release
            // adds none. Let go at 0.3, it clicks once here.
            const bool clicks = phase == Phase::Ended && !dragsList && !(repeat_ > 0 && pressedFor_ >= untilRepeat);
            pressed_ = false;
            wake();
            if (clicks) click_();
        }
        return true;
    });
}

void Button::forget() { click_ = nullptr; }

void Button::setFrames(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    frames_ = {std::string(normal), std::string(pressed), std::string(disabled)};
    if (size() == Size{} && !normal.empty()) setSize(frameSize(normal));
}

void Button::setEnabled(bool enabled) {
    enabled_ = enabled;
    setTouch(*this, enabled ? Touch::Swallow : Touch::Off);
}

void Button::setTitle(std::string_view text) { title().setText(text); }

Text& Button::title() {
    if (Text* made = find<Text>(titleName, true)) return *made;  // by name, so a clone finds its own
    Text& title = add(create<Text>());
    // placeTitle() finds the title by this name, so it must be set before that call.
    title.name = titleName;
    title.setStyle({.size = titleSize(), .align = Align::Centre, .font = "heading", .bold = true, .outline = 1.6f});
    placeTitle();
    return title;
}

float Button::titleSize() const { return size().h > 0 ? std::round(size().h * titleShare) : 22; }

void Button::placeTitle() {
    Text* title = find<Text>(titleName, true);
    if (!title) return;
    const float scale = std::min(1.f, size().h / 72);
    title->setFit(Fit::Shrink, {std::max(0.f, size().w - titleMargin), size().h - lip * scale});
    // At 72 high the title's centre rests at 36 + 3 = 39 and sinks to 35. At 36 high the scale of
    // 0.5 makes that 19.5 and 17.5.
    title->setPosition({size().w / 2, size().h / 2 + (lip / 2 - sinks * depth_) * scale});
}

void Button::setSize(Size size) {
    // Taken before the height changes. A title still at this size grows along, from 26 at 72 high
    // to 36 at 100; a different size is kept.
    const float before = titleSize();
    Node::setSize(size);
    if (Text* title = find<Text>(titleName, true); title && title->style().size == before) {  // nobody chose another
        TextStyle style = title->style();
        style.size = titleSize();
        title->setStyle(style);
    }
    placeTitle();
}

/// A line over or below the button is as wide as the button at least, and reaches up to it.
static bool isOnLine(const Node& button, const Text& text, Vec2 world) {
    constexpr float farthest = 20, overlap = 0.06f;  // of the height: a pressed button is seen larger
    const Rect letters = text.letters();
    if (letters.w <= 0 || letters.h <= 0) return false;
    if (letters.contains(text.toLocal(world))) return true;
    const Vec2 a = button.toLocal(text.toWorld({letters.x, letters.y}));
    const Vec2 b = button.toLocal(text.toWorld({letters.x + letters.w, letters.y + letters.h}));
    const Vec2 low = glm::min(a, b), high = glm::max(a, b), at = button.toLocal(world);
    const auto [w, h] = button.size();
    if (high.x < 0 || low.x > w || high.y < -farthest || low.y > h + farthest) return false;
    // The gap to the line answers as well: below a button 72 high, a line from -18 to -4 answers
    // from -18 to 4.3.
    return at.x >= std::min(low.x, 0.f) && at.x <= std::max(high.x, w) && at.y >= std::min(low.y, (1 - overlap) * h) &&
           at.y <= std::max(high.y, overlap * h);
}

static bool hasLineAt(const Node& button, const Node& node, Vec2 world) {
    if (!node.visible()) return false;
    if (const auto* text = dynamic_cast<const Text*>(&node); text && isOnLine(button, *text, world)) return true;
    return std::ranges::any_of(node.children(), [&](const Ref<Node>& child) { return hasLineAt(button, *child, world); });
}

bool Button::contains(Vec2 world) const { return isUnderThumb(world) || hasLineAt(*this, *this, world); }

bool Button::tick(float dt) {
    pressedFor_ += dt;
    // True about once per repeat_: with 0.1 and a dt of 0.016, 0.608 leaves 0.008 and clicks,
    // 0.624 leaves 0.024 and doesn't. A dt longer than repeat_ gives one click per tick.
    if (pressed_ && repeat_ > 0 && pressedFor_ >= untilRepeat && std::fmod(pressedFor_ - untilRepeat, repeat_) < dt) click_();
    const bool down = pressed_ || pressedFor_ < shortestPress;
    showPress(std::clamp(depth_ + (down ? dt / downSeconds : -dt / upSeconds), 0.f, 1.f));
    // Goes on while depth_ still moves, a quick tap is shown to its end, or a held button repeats.
    return down ? depth_ < 1 || !pressed_ || repeat_ > 0 : depth_ > 0;
}

void Button::showPress(float depth) {
    if (depth == depth_) return;
    depth_ = depth;
    if (zooms_) setZoom(1 + (zoomWhenPressed - 1) * depth);
    placeTitle();
}

void Button::onExit() {
    pressed_ = false, pressedFor_ = shortestPress;
    showPress(0);
}

/// The picture of the state it is in; the normal one where that has none. Of a loaded picture no state is drawn.
std::string Button::shownFrame() const {
    const int state = !bright_ ? 2 : depth_ > 0.5f ? 1 : 0;
    if (state == 0 || !frames_[state].empty()) return frames_[state];
    const std::string_view stem = stemOf(frames_[0]);
    const std::string inState = std::string(stem) + std::string(stateNames[state]);
    // When realPicture() finds the normal picture, it must find the state's too; otherwise
    // hasFrame() decides. One button thus doesn't mix the two kinds.
    const bool isThere = realPicture(frames_[0], stem) ? realPicture(inState, inState) != nullptr : hasFrame(inState);
    return isThere ? inState : frames_[0];
}

void Button::visit(Canvas& canvas) {
    const bool greyed = grey();
    // Grey stands in for a missing disabled picture during this visit; afterwards the former
    // setting returns.
    if (!bright_ && shownFrame() == frames_[0]) setGrey(true);
    Node::visit(canvas);
    setGrey(greyed);
}

void Button::draw(Canvas& canvas) {
    if (!frames_[0].empty()) canvas.draw(*this, shownFrame(), {0, 0, size().w, size().h});
}

Ref<Node> Button::blank() const { return create<Button>(); }
void Button::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const Button&>(other);
    repeat_ = from.repeat_;
    frames_ = from.frames_, bright_ = from.bright_, zooms_ = from.zooms_, enabled_ = from.enabled_;
}
}  // namespace engine
