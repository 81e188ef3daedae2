#include "engine/render/render.h"

#include "engine/render/canvas.h"

namespace engine {
void Canvas::draw(const Node&, const Texture*, std::span<const Vertex>, std::span<const uint16_t>) {}
void Canvas::draw(const Node&, const Picture&, Rect) {}
void Canvas::fill(const Node&, Rect, Colour, Colour, float) {}
void Canvas::pushClip(const Node&, Rect) {}
void Canvas::pushClip(Node&, bool) {}
void Canvas::popClip() {}
void Canvas::lift(Node&) {}
void drawScene(Node& root) {
    Canvas canvas;
    root.visit(canvas);
}
Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }
Sprite::Sprite(std::string_view frame) : Sprite() { Sprite::setFrame(frame); }
void Sprite::setFrame(std::string_view name) { frame_ = name; }
void Sprite::draw(Canvas&) {}
Ref<Node> Sprite::blank() const { return create<Sprite>(); }
void Sprite::copyFrom(const Node& other) { Node::copyFrom(other); }
void Shapes::clear() { areas_.clear(); }
void Shapes::line(Vec2, Vec2, float, Colour, float) {}
void Shapes::polygon(std::vector<Vec2>, Colour, float) {}
void Shapes::circle(Vec2, float, Colour, float) {}
void Shapes::sector(Vec2, float, float, float, Colour, float) {}
void Shapes::draw(Canvas&) {}
Ref<Node> Shapes::blank() const { return create<Shapes>(); }
void Shapes::copyFrom(const Node& other) { Node::copyFrom(other); }
void ClipNode::setShape(Ref<Node> shape, bool inverted) { shape_ = shape, inverted_ = inverted; }
bool ClipNode::admits(Vec2) const { return true; }
void ClipNode::visit(Canvas& canvas) { Node::visit(canvas); }
void Capture::setSize(Size size) { Sprite::setSize(size); }
void Capture::draw(Node&, const std::vector<Node*>&) {}
Ref<Texture> Capture::texture() { return texture_; }
bool saveScreenshot(std::string_view) { return false; }
}  // namespace engine
