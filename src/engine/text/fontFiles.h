#pragma once
#include "engine/text/fonts.h"

struct hb_font_t;

namespace engine {
constexpr float emojiScale = 1.12f;  // beside letters of the same size they look too small otherwise

struct FontFile {
    hb_font_t* font = nullptr;
    float perEm = 1000;
};
const FontFile& fontFile(FontId font);
/// Where a glyph has its ink, or a little more, in parts of the size from the point on the base line where it begins; y up.
Rect glyphInk(FontId font, uint32_t glyph);
/// Gives back what was read of them: most letters are drawn once, and their pictures kept.
void restFonts();
/// Between two frames: those that are still shown are drawn anew, side by side.
void forgetGlyphs();
}  // namespace engine
