#pragma once
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

namespace engine {
class Batch;
class Layer;

/// What nodes draw on. It writes their triangles into a batch.
class Canvas {
public:
    explicit Canvas(Batch& batch);
    ~Canvas();

    /// In the node's own space; the colour is not premultiplied.
    struct Vertex {
        Vec2 at, uv{0};
        Colour colour{};
        float alpha = 1;
    };

    /// Triangles as `node` stands, tinted, greyed and blended as it is; without a texture they are plain.
    /// Neighbours that share texture, program and clip join one call.
    void draw(const Node& node, const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices);
    /// A picture filling `area` of the node's space, nine-sliced when it has a centre.
    void draw(const Node& node, const Picture& picture, Rect area);
    /// The picture of this name, as sharp as the screen can show it. Nothing is made for what stands off the screen.
    void draw(const Node& node, std::string_view frame, Rect area);
    /// Its natural size again and again, from the upper left; cut off at the edges.
    void tile(const Node& node, const Picture& picture, Rect area);
    /// Only what of it lies inside `part`: bars that fill.
    void drawPart(const Node& node, const Picture& picture, Rect area, Rect part);
    /// Only what a clock's hand has passed, from 12 o'clock on, clockwise or (below 0) back: 0 to 360.
    void drawSector(const Node& node, const Picture& picture, Rect area, float degrees);
    /// A plain box.
    void fill(const Node& node, Rect area, Colour top, Colour bottom, float alpha);

    /// A plain area with soft edges; `triangles` say how the points fill it.
    void polygon(const Node& node, std::span<const Vec2> outline, std::span<const uint16_t> triangles, Colour colour, float alpha);

    /// Whether any of it can be seen.
    bool shows(const Node& node, Rect area) const;
    /// Pixels that a point of the node's space takes on the screen.
    Vec2 density(const Node& node) const;
    /// The nearest place where a picture's corner falls between pixels: what is drawn from there stays sharp. Itself when the node is
    /// turned.
    Vec2 snap(const Node& node, Vec2 local) const;

    /// What is drawn until popClip() shows only inside `area` of the node's space, turned as the node is.
    void pushClip(const Node& node, Rect area);
    /// ... only where `shape` would draw, or only outside of it.
    void pushClip(Node& shape, bool inverted);
    void popClip();

    /// Draws a tree into a layer that lies pixel on pixel with the target, before what is drawn from now on.
    void capture(Layer& into, Node& root);

    /// Draws the node above all others when the rest is done, inside the clips that hold now.
    void lift(Node& node);
    /// Draws what was lifted.
    void finish();

private:
    /// What of a node's space its triangles fill so that nothing shines through, as long as it isn't faded.
    struct Solid {
        Rect area;
        Vec2 blur{0};        // so far inwards its edges are soft
        bool whole = false;  // they fill nothing else
    };
    void place(const Node& node, const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices, bool exact,
               const std::optional<Solid>& solid = {});
    /// Moves a picture that was made for this screen onto whole pixels; true when none of it is stretched then.
    bool settle(const Node& node, const Picture& picture, Rect area, std::vector<Vertex>& vertices) const;
    Batch& batch_;
    struct State;
    std::unique_ptr<State> state_;
};

int drawCalls();  // of the last frame
}  // namespace engine
