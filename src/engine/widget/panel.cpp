/*
 * Rectangles are painted with colours or pictures: a panel lays its picture over a gradient and
 * can clip what is visited inside it, while an image shows its frame plain, tiled or with a slice
 * centre. Whether an image's size follows its frame is settled in setFrame() and setNatural();
 * draw() then works with the size it finds.
 */
#include "engine/render/canvas.h"
#include "engine/widget/widgets.h"

namespace engine {
void Panel::setBackground(Colour colour, float opacity) { setGradient(colour, colour, opacity); }
void Panel::setGradient(Colour top, Colour bottom, float opacity) { top_ = top, bottom_ = bottom, background_ = opacity; }
void Panel::setPicture(std::string_view frame) { picture_ = frame; }

void Panel::visit(Canvas& canvas) {
    // Kept in a variable so that push and pop stay paired, even if visiting changes clip_ or the
    // visibility.
    const bool clips = clip_ && visible();
    if (clips) canvas.pushClip(*this, {0, 0, size().w, size().h});
    Node::visit(canvas);
    if (clips) canvas.popClip();
}

void Panel::draw(Canvas& canvas) {
    const Rect all{0, 0, size().w, size().h};
    // Opacity is stored on a scale to 255: 51 is passed on as 0.2.
    if (background_ > 0) canvas.fill(*this, all, top_, bottom_, background_ / 255);
    if (!picture_.empty()) canvas.draw(*this, picture_, all);
}

Ref<Node> Panel::blank() const { return create<Panel>(); }
void Panel::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const Panel&>(other);
    top_ = from.top_, bottom_ = from.bottom_, background_ = from.background_, picture_ = from.picture_, clip_ = from.clip_;
}

void Image::setFrame(std::string_view name) {
    const Size kept = size();
    Sprite::setFrame(name);
    // Puts the earlier size back should Sprite::setFrame() have changed it. An image that had no
    // size yet keeps what it got.
    if (!natural_ && kept != Size{}) setSize(kept);
}
void Image::setNatural(bool natural) {
    natural_ = natural;
    if (natural && !frame_.empty()) setSize(frameSize(frame_));
}
void Image::setNineSlice(Rect centre) { slice_ = centre; }

void Image::draw(Canvas& canvas) {
    const Rect all{0, 0, size().w, size().h};
    if (!tiled_ && !slice_) return Sprite::draw(canvas);
    const Size one = frameSize(frame_);  // of a larger one no more is painted than shows
    // For an image 100.4 wide, a frame 256 wide is asked for at 101, while one 40 wide stays at
    // 40.
    const Size tile{std::min(one.w, std::ceil(size().w)), std::min(one.h, std::ceil(size().h))};
    Picture picture = findPicture(frame_, tiled_ ? tile : size());
    if (tiled_) return canvas.tile(*this, picture, all);
    // slice_ has a value here: an image with neither tiling nor slice has returned above, and so
    // has a tiled one.
    picture.centre = *slice_;
    canvas.draw(*this, picture, all);
}

Ref<Node> Image::blank() const { return create<Image>(); }
void Image::copyFrom(const Node& other) {
    Sprite::copyFrom(other);
    const auto& from = static_cast<const Image&>(other);
    natural_ = from.natural_, tiled_ = from.tiled_, slice_ = from.slice_;
}
}  // namespace engine
