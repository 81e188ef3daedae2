#include "engine/text/text.h"

namespace engine {
Markup::Markup() : pieces_(std::make_shared<std::vector<Piece>>()) {}
Markup::Markup(std::string_view plain, Plain) : Markup() { pieces_->push_back({.text = std::string(plain)}); }
Markup Markup::fromTags(std::string_view ours) { return ours; }
Markup Markup::span(Markup inner, const SpanStyle&) { return inner; }
Markup Markup::box(const BoxSpec&) { return {}; }
Markup& Markup::operator+=(const Markup&) { return *this; }
std::string Markup::plain() const { return pieces_->empty() ? "" : pieces_->front().text; }
namespace {
struct Empty final : TextLayout {
    Size size() const override { return {}; }
    int lines() const override { return 0; }
    std::optional<TextHit> hit(Vec2) const override { return {}; }
    const std::string& plain() const override { static const std::string none; return none; }
};
}  // namespace
Ref<const TextLayout> layoutText(const Markup&, const TextStyle&, Size, Fit) { return create<Empty>(); }
Text::Text() { setAnchor({0.5f, 0.5f}); }
void Text::setText(std::string_view plain) { plain_ = plain; }
void Text::setMarkup(const Markup& text) { plain_ = text.plain(); }
void Text::show(Ref<const TextLayout> ready) { layout_ = ready; }
void Text::setStyle(const TextStyle& style) { style_ = style; }
void Text::setFit(Fit fit, Size box) { fit_ = fit, box_ = box; }
void Text::setSize(Size size) { Node::setSize(size); }
Size Text::drawnSize() const { return {}; }
const TextLayout& Text::layout() const { return *layout_; }
std::optional<TextHit> Text::hit(Vec2) const { return {}; }
void Text::draw(Canvas&) {}
Ref<Node> Text::blank() const { return create<Text>(); }
void Text::copyFrom(const Node& other) { Node::copyFrom(other); }
void Text::refresh() {}
}  // namespace engine
