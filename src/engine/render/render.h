#pragma once
#include "engine/scene/node.h"

namespace engine {
class Texture;

/// Lines and areas that are cheap to draw anew in every step.
class Shapes : public Node {
public:
    void clear();
    void line(Vec2 a, Vec2 b, float width, Colour colour, float opacity = 255);
    void polygon(std::vector<Vec2> points, Colour colour, float opacity = 255);
    void circle(Vec2 centre, float radius, Colour colour, float opacity = 255);
    void sector(Vec2 centre, float radius, float fromDegrees, float sweepDegrees, Colour colour, float opacity = 255);

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    struct Area {
        std::vector<Vec2> points;  // convex, or a fan around the first
        Colour colour;
        float opacity;
    };
    std::vector<Area> areas_;
};

/// Shows its children only inside a shape, or only outside of it. The clip binds touches too.
class ClipNode : public Node {
public:
    void setShape(Ref<Node> shape, bool inverted = false);
    bool admits(Vec2 world) const override;
    void visit(Canvas& canvas) override;

private:
    Ref<Node> shape_;
    bool inverted_ = false;
};

/// A picture of a subtree as it looks now.
class Capture : public Sprite {
public:
    void setSize(Size size) override;
    void draw(Node& root, const std::vector<Node*>& without = {});
    Ref<Texture> texture();
    using Sprite::draw;

private:
    Ref<Texture> texture_;
};

bool saveScreenshot(std::string_view file);
}  // namespace engine
