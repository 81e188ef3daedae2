#pragma once
#include "engine/text/fontFiles.h"

// How a glyph covers its pixels. All of this is safe on any thread.
namespace engine {
constexpr float slant = 0.21875f;  // of italic letters: how far they lean to the right in their own height

/// Whole pixels against the point on the base line where a glyph begins, y up.
struct GlyphBox {
    int left = 0, top = 0, width = 0, height = 0;
    GlyphBox grown(int margin) const { return {left - margin, top + margin, width + 2 * margin, height + 2 * margin}; }
};

/// How much of each pixel is covered, 0 to 255, rows from the top down.
struct Mask {
    GlyphBox box;
    std::vector<uint8_t> cover;
};

/// Fills the letter alone, without outline and blur. Whatever lies outside the box is left out.
Mask fillGlyph(const FontFile& font, const GlyphLook& look, const GlyphBox& box);
/// With an outline that wide around it, and the letter itself as a part of it.
Mask outlined(const Mask& letter, float width);
/// With soft edges, as wide as `radius` on either side.
Mask blurred(const Mask& sharp, float radius);
inline int marginOf(float width) { return int(std::ceil(width)); }  // what either of them adds on every side
}  // namespace engine
