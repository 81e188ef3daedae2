#pragma once
#include "engine/render/canvas.h"
#include "engine/text/fonts.h"
#include "engine/text/text.h"

namespace engine {
/// How far from the left something begins that leaves `rest` of its line free.
float alignedStart(Align align, float rest);

/// The layout behind TextLayout, with what drawing needs. In its own space: points, y up, as large as the text itself.
class PlacedText final : public TextLayout {
public:
    struct Ink {
        Colour top, bottom;  // of letters; the same where they are of one colour
        bool slanted = false;
    };
    struct Glyph {
        FontId font;
        uint16_t ink;
        uint32_t id;
        float x, y, size;  // on the base line
    };
    struct Stroke {
        Rect area;
        Colour colour;
    };
    struct Box {
        BoxSpec spec;
        Rect area;
    };
    struct Batch {
        const Texture* texture;                // a shared one: it lasts as long as the round of its letters
        std::vector<Canvas::Vertex> vertices;  // four for each glyph
    };

    Size size() const override { return size_; }
    int lines() const override { return lines_; }
    std::optional<TextHit> hit(Vec2 local) const override;
    std::vector<TextHit> marks() const override;
    const std::string& plain() const override { return plain_; }

    /// The letters as pictures for that many pixels in a point, standing at whole pixels from the lower left corner.
    const std::vector<Batch>& drawn(float pixels) const;

    std::vector<Ink> inks;
    std::vector<Glyph> glyphs;
    std::vector<Stroke> strokes;
    std::vector<Box> boxes;
    std::vector<TextHit> links;
    Markup source;
    TextStyle given, style;  // style: with what its font and its shrinking made of it
    Size size_;
    int lines_ = 0;
    bool isCut = false;  // it ends in dots, since not all of it fits
    std::string plain_;

private:
    struct Drawing {
        float pixels;
        uint32_t round;  // of the glyphs
        std::vector<Batch> batches;
    };
    mutable std::vector<Drawing> drawings_;  // a row in a list and its magnified copy may show the same text
};
}  // namespace engine
