/*
 * A touch or a stored number becomes a few pictures drawn in the widget's own coordinates. Tapping
 * or dragging changes the value first and then calls change_; draw() later reads the same fields.
 * Slider and progress bar share drawBar(), which fills a well from the left or the right by a
 * share of its width. CheckBox and Slider call listen() while being built, and it can run again
 * after forget() when handlers are dropped. Copies take over values and pictures, but not change_.
 */
#include "engine/input/inList.h"
#include "engine/input/keyboard.h"
#include "engine/input/touch.h"
#include "engine/render/canvas.h"
#include "engine/text/language.h"
#include "engine/widget/looks.h"

namespace engine {
namespace {
constexpr float rim = 2;  // of the well, around the filling

/// The part of the box that is filled from one side.
Rect filled(Rect all, float share, bool fromRight) {
    // From the right, the unfilled part comes first: 96 wide at x = 2 with share 0.25 starts at 2
    // + 72 = 74 and is 24 wide.
    return {fromRight ? all.x + all.w * (1 - share) : all.x, all.y, all.w * share, all.h};
}
void drawBar(Canvas& canvas, const Node& node, Rect all, const std::string& well, const std::string& filling, float share, bool fromRight) {
    if (!well.empty()) {
        canvas.draw(node, well, all);
        // Shrinks this function's own copy, so 100 by 20 leaves 96 by 16. Without a well the
        // filling gets the whole box.
        all = {all.x + rim, all.y + rim, all.w - 2 * rim, all.h - 2 * rim};
    }
    if (share > 0) canvas.drawPart(node, findPicture(filling, {all.w, all.h}), all, filled(all, share, fromRight));
}

/// What stands on the box, or next to it in the same line.
const Text* captionOf(const CheckBox& box) {
    // A box with children never looks at its neighbours: if its first child is no Text, it has no
    // caption.
    if (!box.children().empty()) return dynamic_cast<const Text*>(box.children().front().get());
    if (!box.parent()) return nullptr;
    const auto& row = box.parent()->children();
    const auto next = std::ranges::find(row, static_cast<const Node*>(&box), &Ref<Node>::get) + 1;
    const auto* text = next == row.end() ? nullptr : dynamic_cast<const Text*>(next->get());
    const auto height = [](const Node& node) { return node.box().y + node.box().h / 2; };
    // In the same line means that the middles lie less than half the box's height apart, under 22
    // for a box 44 high.
    return text && std::abs(height(*text) - height(box)) < box.size().h / 2 ? text : nullptr;
}
}  // namespace

CheckBox::CheckBox() {
    setAnchor({0.5f, 0.5f});
    setSize({44, 44});
    CheckBox::listen();
}
void CheckBox::listen() {
    onTouch(*this, [](Touch& touch, Phase phase) {
        if (phase == Phase::Began) input::honourPress(touch);
        return true;
    });
    onTap(*this, [this](Touch&) {
        checked_ = !checked_;
        change_(checked_);
    });
}
void CheckBox::forget() { change_ = nullptr; }
void CheckBox::setFrames(std::string_view off, std::string_view on) { frames_ = {std::string(off), std::string(on)}; }
bool CheckBox::contains(Vec2 world) const {
    if (isUnderThumb(world)) return true;
    const Text* caption = captionOf(*this);
    if (!caption || !caption->visible()) return false;
    const Vec2 a = toLocal(caption->toWorld({0, 0})), b = toLocal(caption->toWorld({caption->size().w, caption->size().h}));
    const Vec2 low = glm::min(a, b), high = glm::max(a, b), at = toLocal(world);
    // The gap counts too. Beside a box 44 wide, a caption from 54 to 150 answers from 44 to 150,
    // and one from -100 to -10 answers from -100 to 0. The box itself was covered by
    // isUnderThumb().
    const bool isBetween = at.x >= std::min(low.x, size().w) && at.x <= std::max(high.x, 0.f);
    return isBetween && at.y >= std::min(low.y, 0.f) && at.y <= std::max(high.y, size().h);
}
void CheckBox::draw(Canvas& canvas) {
    const Rect all{0, 0, size().w, size().h};
    const auto* look = attached<CheckBoxLook>();
    const bool isOff = look && touchMode(*this) == Touch::Off;
    canvas.draw(*this, isOff && !look->disabledBox.empty() ? look->disabledBox : frames_[checked_], all);
    if (look && checked_ && !look->mark.empty())
        canvas.draw(*this, isOff && !look->disabledMark.empty() ? look->disabledMark : look->mark, all);
}
Ref<Node> CheckBox::blank() const { return create<CheckBox>(); }
void CheckBox::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const CheckBox&>(other);
    frames_ = from.frames_, checked_ = from.checked_;
    copyLook<CheckBoxPictures>(other, *this);
}

Slider::Slider() : fromRight_(readsRightToLeft()) {
    setAnchor({0.5f, 0.5f});
    Slider::listen();
}

/// In a list, up and down belong to the list: there it waits for a tap or a movement along its bar.
void Slider::listen() {
    onTouch(*this, [this, held = false](Touch& touch, Phase phase) mutable {
        constexpr float decisive = 6;
        const Vec2 moved = glm::abs(touch.point - touch.start);
        if (auto* look = attached<SliderLook>()) look->isPressed = phase == Phase::Began || phase == Phase::Moved;
        if (phase == Phase::Began) {
            input::honourPress(touch);
            held = !standsInList(*this);
        }
        // (10, 4) takes hold, (10, 12) and (5, 0) don't. `held` lives in the handler between
        // calls, so it stays set until the next press.
        if (phase == Phase::Moved && moved.x > std::max(decisive, moved.y)) held = true;
        if (held) touch.capture(*this);
        // Cancelling for another reason than Outside leaves the value alone. A touch that isn't
        // held still passes when it ends, which lets a tap set the value in a list.
        if ((phase == Phase::Cancelled && touch.reason != Touch::Outside) || (!held && phase != Phase::Ended)) return true;
        // The thumb is as wide as the slider is high, and its centre travels along way(). At 240
        // by 40, x = 120 gives (120 - 20) / 200 = 0.5. The check keeps a square slider from
        // dividing by zero.
        const float along = way() > 0 ? (toLocal(touch.point).x - size().h / 2) / way() : 0;
        const float before = value_;
        setValue(fromRight_ ? 1 - along : along);
        // Moving within one step reports nothing, as the rounded value stays the same.
        if (value_ != before) change_(value_);
        return true;
    });
}
void Slider::forget() { change_ = nullptr; }
float Slider::way() const { return size().w - size().h; }
void Slider::setValue(float value) {
    value_ = std::clamp(value, 0.f, 1.f);
    // So many steps give one position more: with 4, 0.6 becomes round(2.4) / 4 = 0.5. Zero or less
    // leaves the value continuous.
    if (steps_ > 0) value_ = std::round(value_ * float(steps_)) / float(steps_);
}
void Slider::setSteps(int steps) {
    steps_ = steps;
    setValue(value_);
}
static const std::string& thumbOf(const Slider& slider, const SliderPictures& look) {
    const std::string& own = look.thumbs[touchMode(slider) == Touch::Off ? 2 : look.isPressed ? 1 : 0];
    return own.empty() ? look.thumbs[0] : own;
}
void Slider::draw(Canvas& canvas) {
    const auto* look = attached<SliderLook>();
    const float thumb = size().h, bar = thumb * 0.55f;
    const float middle = thumb / 2 + way() * (fromRight_ ? 1 - value_ : value_);
    // The filling ends under the thumb's centre. At 240 by 40 and 0.25 from the right, middle is
    // 20 + 200 * 0.75 = 170 and share is 70 / 240.
    const float share = (fromRight_ ? size().w - middle : middle) / std::max(1.f, size().w);
    drawBar(canvas, *this, {0, (thumb - bar) / 2, size().w, bar}, look ? look->well : "bar_well", frame_, share, fromRight_);
    canvas.draw(*this, look ? thumbOf(*this, *look) : "slider_thumb", {middle - thumb / 2, 0, thumb, thumb});
}
Ref<Node> Slider::blank() const { return create<Slider>(); }
void Slider::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const Slider&>(other);
    // The direction comes from the original, replacing the one that the constructor took from
    // readsRightToLeft().
    frame_ = from.frame_, value_ = from.value_, steps_ = from.steps_, fromRight_ = from.fromRight_;
    copyLook<SliderPictures>(other, *this);
}

ProgressBar::ProgressBar() : fromRight_(readsRightToLeft()) { setAnchor({0.5f, 0.5f}); }
void ProgressBar::draw(Canvas& canvas) { drawBar(canvas, *this, {0, 0, size().w, size().h}, well_, frame_, percent_ / 100, fromRight_); }
Ref<Node> ProgressBar::blank() const { return create<ProgressBar>(); }
void ProgressBar::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const ProgressBar&>(other);
    percent_ = from.percent_, fromRight_ = from.fromRight_, frame_ = from.frame_, well_ = from.well_;
}

RadialBar::RadialBar() { setAnchor({0.5f, 0.5f}); }
void RadialBar::draw(Canvas& canvas) {
    if (percent_ <= 0 || frame_.empty()) return;
    // A percent is 3.6 degrees, so 25 gives a quarter turn of 90, or -90 when reversed.
    canvas.drawSector(*this, findPicture(frame_, size()), {0, 0, size().w, size().h}, percent_ * (reversed_ ? -3.6f : 3.6f));
}
Ref<Node> RadialBar::blank() const { return create<RadialBar>(); }
void RadialBar::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const RadialBar&>(other);
    percent_ = from.percent_, reversed_ = from.reversed_, frame_ = from.frame_;
}
}  // namespace engine
