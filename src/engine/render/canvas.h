#pragma once
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

namespace engine {
class Canvas {
public:
    /// In the node's own space; the colour is not premultiplied.
    struct Vertex {
        Vec2 at, uv{0};
        Colour colour{};
        float alpha = 1;
    };

    /// Triangles as `node` stands, tinted, greyed and blended as it is. Neighbours that share texture, program and blend join one call.
    void draw(const Node& node, const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices);
    /// A picture filling `area` of the node's space, nine-sliced when it has a centre.
    void draw(const Node& node, const Picture& picture, Rect area);
    /// A plain box.
    void fill(const Node& node, Rect area, Colour top, Colour bottom, float alpha);

    /// What is drawn until popClip() shows only inside `area` of the node's space, turned as the node is.
    void pushClip(const Node& node, Rect area);
    /// ... only where `shape` would draw, or only outside of it.
    void pushClip(Node& shape, bool inverted);
    void popClip();

    /// Draws the node above all others when the rest is done, inside the clips that hold now.
    void lift(Node& node);
};

/// Draws a tree to the window or the running capture.
void drawScene(Node& root);
}  // namespace engine
