#include "engine/render/render.h"

#include <glm/trigonometric.hpp>

#include "engine/render/canvas.h"

namespace engine {
Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }
Sprite::Sprite(std::string_view frame) : Sprite() { Sprite::setFrame(frame); }
void Sprite::setFrame(std::string_view name) {
    frame_ = name;
    setSize(frameSize(name));
}
void Sprite::draw(Canvas& canvas) { if (!frame_.empty()) canvas.draw(*this, frame_, {0, 0, size().w, size().h}); }
Ref<Node> Sprite::blank() const { return create<Sprite>(); }
void Sprite::copyFrom(const Node& other) {
    Node::copyFrom(other);
    frame_ = static_cast<const Sprite&>(other).frame_;
}

void Shapes::clear() { areas_.clear(); }
void Shapes::line(Vec2 a, Vec2 b, float width, Colour colour, float opacity) {
    if (a == b) return;
    const Vec2 aside = Vec2(a.y - b.y, b.x - a.x) * (width / 2 / glm::length(b - a));
    polygon({a - aside, b - aside, b + aside, a + aside}, colour, opacity);
}
void Shapes::polygon(std::vector<Vec2> points, Colour colour, float opacity) {
    if (points.size() > 2) areas_.push_back({std::move(points), colour, opacity});
}
void Shapes::circle(Vec2 centre, float radius, Colour colour, float opacity) { sector(centre, radius, 0, 360, colour, opacity); }
void Shapes::sector(Vec2 centre, float radius, float fromDegrees, float sweepDegrees, Colour colour, float opacity) {
    const int steps = std::max(3, int(std::ceil(std::abs(sweepDegrees) / 360 * (12 + radius))));
    std::vector<Vec2> points{centre};
    for (int i = 0; i <= steps; ++i) {
        const float angle = glm::radians(fromDegrees + sweepDegrees * float(i) / float(steps));
        points.push_back(centre + radius * Vec2(std::sin(angle), std::cos(angle)));
    }
    polygon(std::move(points), colour, opacity);
}
void Shapes::draw(Canvas& canvas) {
    std::vector<Canvas::Vertex> vertices;
    std::vector<uint16_t> indices;
    for (const Area& area : areas_) {
        const auto first = uint16_t(vertices.size());
        for (const Vec2 point : area.points) vertices.push_back({point, {}, area.colour, area.opacity / 255});
        for (size_t i = 2; i < area.points.size(); ++i) indices.insert(indices.end(), {first, uint16_t(first + i - 1), uint16_t(first + i)});
    }
    if (!indices.empty()) canvas.draw(*this, nullptr, vertices, indices);
}
Ref<Node> Shapes::blank() const { return create<Shapes>(); }
void Shapes::copyFrom(const Node& other) {
    Node::copyFrom(other);
    areas_ = static_cast<const Shapes&>(other).areas_;
}

void ClipNode::setShape(Ref<Node> shape, bool inverted) { shape_ = shape, inverted_ = inverted; }
bool ClipNode::admits(Vec2) const { return true; }
void ClipNode::visit(Canvas& canvas) { Node::visit(canvas); }

void Capture::setSize(Size size) { Sprite::setSize(size); }
void Capture::draw(Node&, const std::vector<Node*>&) {}
Ref<Texture> Capture::texture() { return texture_; }
}  // namespace engine
