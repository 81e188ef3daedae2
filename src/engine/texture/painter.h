#pragma once
#include "engine/render/batch.h"
#include "engine/texture/outline.h"
#include "engine/texture/symbols.h"

namespace engine {
/// One shape of a drawn frame, in the frame's own points, y down from its upper edge. Colours are not premultiplied.
struct Brush {
    enum Shape { Box, Ellipse, Star, CutCorners, Diamond } shape = Box;
    enum Run { Down, Right, Outward } run = Down;
    Rect area;
    Vec4 radii{0};  // upper left, upper right, lower right, lower left
    Vec4 from{0}, to{0};
    float line = 0;  // an inner edge of this width ...
    Vec4 lineFrom{0}, lineTo{0};
    float soft = 0, lattice = 0, turn = 0;
    bool glow = false;  // adds its light to what is below
};

/// Where a drawn frame lies among its pixels.
struct Sheet {
    int width = 0, height = 0;  // pixels
    Size size;                  // points, without what bleeds around it
    float bleed = 0, density = 1;
};

/// Paints shapes into pixels, sharp to the pixel. It needs nothing but them, so any thread may have one: a graphics card that is a
/// program would first have to compile others for each kind of shape, and pictures would wait for each other.
class Painter {
public:
    /// The rows from `from` to before `end`; beyond the sheet they are clear.
    Painter(const Sheet& sheet, int from, int end);
    /// Clears its pixels, on the thread that goes on with them.
    void begin();
    /// `hidden`: what later shapes cover anyway.
    void paint(const Brush& brush, Rect hidden = {});
    /// The brush's colours where the shape covers them.
    void fill(const Brush& brush, const Coverage& shape);
    /// Its lower left pixel comes to (x, y).
    void put(const Bitmap& picture, Vec4 tint, int x, int y);

    /// Premultiplied, rows from the lowest up, with a clear pixel at either end.
    const uint32_t* pixels() const { return pixels_.data(); }
    Rows rows() const { return {painted_.y, painted_.y + painted_.h}; }
    /// What they are of the sheet, edges included.
    PixelRect area() const { return {-1, from_, sheet_.width + 2, end_ - from_}; }

private:
    PixelRect within(Rect area) const;
    float pointsAt(int row) const { return (float(sheet_.height - row) - 0.5f) / sheet_.density - sheet_.bleed; }
    uint32_t* row(int y) { return &pixels_[size_t(y - from_) * size_t(sheet_.width + 2) + 1]; }
    Sheet sheet_;
    int from_, end_;
    PixelRect painted_;
    std::vector<uint32_t> pixels_;
    bool clear_ = true;  // nothing was painted yet
};
}  // namespace engine
