#include "engine/text/text.h"

#include "engine/loop/loop.h"
#include "engine/text/language.h"
#include "engine/text/placedText.h"

namespace engine {
namespace {
const PlacedText& placed(const TextLayout& layout) { return static_cast<const PlacedText&>(layout); }

/// Two triangles for every four vertices.
std::span<const uint16_t> quadIndices(size_t vertices) {
    static std::vector<uint16_t>& all = *new std::vector<uint16_t>;
    while (all.size() < vertices / 4 * 6) {
        const auto first = uint16_t(all.size() / 6 * 4);
        for (const int corner : {0, 1, 2, 0, 2, 3}) all.push_back(uint16_t(first + corner));
    }
    return {all.data(), vertices / 4 * 6};
}
}  // namespace

Text::Text() : layout_(layoutText({}, {})) { setAnchor({0.5f, 0.5f}); }

void Text::setText(std::string_view plain) {
    if (plain_ == plain && layout_->plain() == plain) return;
    setMarkup(plain);
}

void Text::setMarkup(const Markup& text) {
    markup_ = text;
    refresh();
}

void Text::setStyle(const TextStyle& style) {
    if (style_ == style) return;
    style_ = style;
    refresh();
}

void Text::setFit(Fit fit, Size box) {
    fit_ = fit, box_ = box;
    refresh();
}

void Text::setSize(Size size) {
    if (box_ != size) setFit(fit_, size);
}

void Text::refresh() {
    plain_ = markup_.plain();
    show(layoutText(markup_, style_, box_, fit_));
}

void Text::show(Ref<const TextLayout> ready) {
    layout_ = std::move(ready);
    const Size own = layout_->size();
    Node::setSize({box_.w > 0 ? box_.w : own.w, box_.h > 0 ? box_.h : own.h});
}

Size Text::drawnSize() const { return layout_->size(); }
const TextLayout& Text::layout() const { return *layout_; }

std::optional<TextHit> Text::hit(Vec2 world) const {
    auto found = layout_->hit(toLocal(world));
    return found;
}

void Text::draw(Canvas& canvas) {
    const float pixels = pixelsPerPoint();
    for (const PlacedText::Batch& batch : placed(*layout_).drawn(pixels))
        canvas.draw(*this, batch.texture.get(), batch.vertices, quadIndices(batch.vertices.size()));
}

Ref<Node> Text::blank() const { return create<Text>(); }
void Text::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& text = static_cast<const Text&>(other);
    plain_ = text.plain_, markup_ = text.markup_, style_ = text.style_, fit_ = text.fit_, box_ = text.box_, layout_ = text.layout_;
}
}  // namespace engine
