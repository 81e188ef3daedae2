#pragma once
#include "engine/scene/node.h"

namespace engine {
class Layer;
class Texture;

/// Lines and areas that are cheap to draw anew in every step.
class Shapes : public Node {
public:
    void clear();
    void line(Vec2 a, Vec2 b, float width, Colour colour, float opacity = 255);
    void polygon(std::vector<Vec2> points, Colour colour, float opacity = 255);
    void circle(Vec2 centre, float radius, Colour colour, float opacity = 255);
    void sector(Vec2 centre, float radius, float fromDegrees, float sweepDegrees, Colour colour, float opacity = 255);
    bool contains(Vec2 world) const override;  // on one of them

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    struct Area {
        std::vector<Vec2> points;
        std::vector<uint16_t> triangles;
        Colour colour;
        float opacity;
    };
    std::vector<Area> areas_;
};

/// Shows its children only inside a shape, or only outside of it. The clip binds touches too.
class ClipNode : public Node {
public:
    /// A shape that stands nowhere becomes a child, seen only by the clip; one that stands in the scene stays there.
    void setShape(Ref<Node> shape, bool inverted = false);
    Node* shape() const;
    bool admits(Vec2 world) const override;
    void visit(Canvas& canvas) override;

protected:
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    mutable WeakRef<Node> shape_;
    int place_ = -1;  // of the shape among the children, for copies
    bool inverted_ = false;
};

/// A picture of a subtree as it looks now: of the whole screen when it stands in the scene, else of its own box. It is shrunk to the
/// capture's size, so a place on the screen is the same share of the texture.
class Capture : public Sprite {
public:
    Capture();
    explicit Capture(std::shared_ptr<Layer> pixels);
    ~Capture() override;
    void draw(Node& root, const std::vector<Node*>& without = {});
    void takeLastFrame();  // the whole screen, as it was seen last
    /// From now on it isn't seen itself, but holds what the subtree looks like in each frame, for programs of nodes that are drawn after
    /// it: they find a place of the screen there with captured(). It rests as long as it is hidden.
    void follow(Node& root, std::function<std::vector<Node*>()> without = {});
    Ref<Texture> texture();
    void visit(Canvas& canvas) override;

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    class Without;
    std::shared_ptr<Layer> layer_;
    WeakRef<Node> followed_;
    std::function<std::vector<Node*>()> leavesOut_;
};

/// How much the node and what stands in it cover of what is behind them at a point of the screen, 0 to 1.
float alphaAt(Node& node, Vec2 world);

/// The scene as it looks now, its rows from the top down.
struct Snapshot {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // red, green, blue
};
Snapshot snapshotOfScreen();
bool saveSnapshot(const Snapshot& shot, std::string_view file);
bool saveScreenshot(std::string_view file);
}  // namespace engine
