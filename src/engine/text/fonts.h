#pragma once
#include "engine/texture/texture.h"

// Which font has a letter, how the letters of a word follow one another, and how each of them looks in pixels.
namespace engine {
using FontId = uint16_t;
enum class FontFamily : uint8_t { Body, BodyBold, Heading };

/// Whether a letter and what belongs to it (marks, joiners) stand as a colour picture.
bool isEmoji(std::u32string_view letter);
/// The first font of the family, else of any, that has the letter.
FontId fontFor(char32_t letter, FontFamily family);
FontId emojiFont();
bool fontHas(FontId font, char32_t letter);

/// A word's glyphs from left to right, in parts of the font's size.
struct ShapedWord {
    struct Glyph {
        uint32_t id, letter;  // letter: index of the first one that it shows
        float x, y, advance;
    };
    std::vector<Glyph> glyphs;
    float width = 0;
    float rise = 0, depth = 0;  // how far its ink reaches above and below the base line
};
/// `before` and `after` are the neighbours that letters join with, 0 = none. Words are shaped once and remembered.
std::shared_ptr<const ShapedWord> shapeWord(FontId font, std::u32string_view word, bool rightToLeft, char32_t before = 0,
                                            char32_t after = 0);

/// One glyph as pixels.
struct GlyphLook {
    FontId font = 0;
    uint32_t glyph = 0;
    float size = 0, outline = 0, blur = 0;  // in pixels
    float shift = 0;                        // 0 to 1: how far right of a whole pixel it begins
    bool slanted = false;
};
struct GlyphPicture {
    Picture picture;                               // of white letters, to be tinted
    int left = 0, top = 0, width = 0, height = 0;  // against the point on the base line where the glyph begins, y up
};
/// Its place, at once. The pixels are there when the frame has been written down.
const GlyphPicture& glyphPicture(const GlyphLook& look);
void beginGlyphs();   // to paint those asked for so far, beside other work
void finishGlyphs();  // before anything is drawn
/// A new round begins after many new glyphs: whoever keeps their places asks again then. What nobody asked for during a whole round
/// is given back.
uint32_t glyphRound();
/// A plain white spot of the glyphs' texture, for lines drawn along with them.
const Picture& whiteSpot();
}  // namespace engine
