#pragma once
#include "engine/texture/silhouette.h"

namespace engine {
/// One shape of a drawn frame, in the frame's own points, y down from its upper edge. Colours are not premultiplied.
struct Brush {
    enum Shape { Box, Ellipse, Star, CutCorners, Diamond, Stamp, Image } shape = Box;
    enum Run { Down, Right, Outward } run = Down;
    Rect area;
    Vec4 radii{0};  // upper left, upper right, lower right, lower left
    Vec4 from{0}, to{0};
    float line = 0;  // an inner edge of this width ...
    Vec4 lineFrom{0}, lineTo{0};
    float soft = 0, lattice = 0, turn = 0;
    bool glow = false;  // adds its light to what is below
    /// How far it reaches beyond its area.
    float reach() const { return soft + (turn != 0 ? std::max(area.w, area.h) * 0.25f : 0); }
};

/// Paints shapes into a cell of a texture, sharp to the pixel.
class Painter {
public:
    /// `size` in points, `bleed` around it; `cell` holds both.
    Painter(Texture& texture, PixelRect cell, Size size, float bleed, float density);
    /// `hidden`: what later shapes cover anyway.
    void paint(const Brush& brush, Rect hidden = {});
    /// Coverage or colours, rows from the lowest up, whose lower left pixel lies at (x, y) of the cell.
    void stamp(const Brush& brush, int x, int y, int width, int height, const uint8_t* rgba);

    /// Known only of a picture that is one stamp and nothing else.
    const Silhouette& silhouette() const { return silhouette_; }
    float density() const { return density_; }
    float bleed() const { return bleed_; }
    Size size() const { return size_; }
    const PixelRect& cell() const { return cell_; }

private:
    struct Edges {
        float left, top, right, low;
    };
    void draw(const Brush& brush, const Edges& part, Vec2 origin, bool inside = false);
    void around(const Brush& brush, const Edges& all, Rect hole);
    const Texture& texture_;
    PixelRect cell_;
    Size size_;
    float bleed_, density_;
    Silhouette silhouette_;
    bool clear_ = true;  // nothing was painted yet
};
}  // namespace engine
