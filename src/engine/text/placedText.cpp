/*
 * Paints a laid out text as batches of textured rectangles, for a given number of pixels in a
 * point. The glyphs are gone over for the shadow, for the outline and for the letters themselves,
 * then the strokes follow: what comes later covers what came before. A finished drawing stays with
 * its text and is found again by its pixels, until the round of glyphs that its textures belong to
 * is over.
 */
#include "engine/text/placedText.h"

#include "engine/text/language.h"

namespace engine {
namespace {
// Indices have 16 bits, so a batch must stay below 65536 vertices. The limit is checked before
// four are added and is a multiple of four, so a batch ends at exactly 60000.
constexpr size_t verticesInOneCall = 60'000, drawingsKept = 2;
constexpr float capitals = 0.8f, gradientHeight = 0.95f;  // where a run of colour begins, and how far it goes, in parts of the size

class Painter {
public:
    Painter(const PlacedText& text, float pixels) : text_(text), pixels_(pixels) {}

    std::vector<PlacedText::Batch> paint() {
        const TextStyle& style = text_.style;
        if (style.shadow) {
            const Shadow& shadow = *style.shadow;
            for (const auto& glyph : text_.glyphs)
                add(glyph, style.outline, shadow.blur, shadow.offset, {shadow.colour, shadow.colour}, shadow.opacity / 255);
        }
        // In a pass of its own: drawn together with the letters, an outline would cover part of
        // the letter before it.
        if (style.outline > 0)
            for (const auto& glyph : text_.glyphs) add(glyph, style.outline, 0, {}, {style.outlineColour, style.outlineColour}, 1);
        for (const auto& glyph : text_.glyphs) add(glyph, 0, 0, {}, text_.inks[glyph.ink], 1);
        for (const auto& [area, colour] : text_.strokes) {
            // Whole pixels, and at least one: 0.8 points at 2 pixels are 1.6, so 2 pixels, which
            // is 1 point.
            const float thick = std::max(1.f, std::round(area.h * pixels_)) / pixels_;
            quad(whiteSpot(), {area.x, std::round(area.y * pixels_) / pixels_, area.w, thick}, colour, colour, 1);
        }
        beginGlyphs();
        return std::move(batches_);
    }

private:
    void add(const PlacedText::Glyph& glyph, float outline, float blur, Vec2 offset, PlacedText::Ink ink, float alpha) {
        const bool emoji = glyph.font == emojiFont();
        if (emoji && (outline > 0 || blur > 0)) return;  // they have edges of their own
        // 10.3 points at 2 pixels are 20.6: the picture stands at pixel 20 and its look asks for a
        // shift of 0.6. Heights are rounded instead, so letters on one base line share a pixel
        // row.
        const float x = (glyph.x + offset.x) * pixels_, left = std::floor(x);
        const GlyphLook look{.font = glyph.font,
                             .glyph = glyph.id,
                             .size = glyph.size * pixels_,
                             .outline = outline * pixels_,
                             .blur = blur * pixels_,
                             .shift = x - left,
                             .slanted = text_.inks[glyph.ink].slanted};
        const GlyphPicture& drawn = glyphPicture(look);
        if (!drawn.picture.texture) return;
        const float top = std::round((glyph.y + offset.y) * pixels_) + float(drawn.top);
        const Rect area{(left + float(drawn.left)) / pixels_, (top - float(drawn.height)) / pixels_, float(drawn.width) / pixels_,
                        float(drawn.height) / pixels_};
        const auto colourAt = [&](float y) {
            // At size 20 the run begins 16 above the base line and ends 19 lower, 3 below it.
            const float way = std::clamp((glyph.y + glyph.size * capitals - y) / (glyph.size * gradientHeight), 0.f, 1.f);
            const auto mix = [way](uint8_t a, uint8_t b) { return uint8_t(std::lround(float(a) + (float(b) - float(a)) * way)); };
            return Colour{mix(ink.top.r, ink.bottom.r), mix(ink.top.g, ink.bottom.g), mix(ink.top.b, ink.bottom.b)};
        };
        if (emoji) quad(drawn.picture, area, {}, {}, alpha);
        else quad(drawn.picture, area, colourAt(area.y + area.h), colourAt(area.y), alpha);
    }

    void quad(const Picture& picture, Rect at, Colour top, Colour bottom, float alpha) {
        if (!picture.texture) return;
        // Only the last batch can take more. Joining an earlier one with the same texture would
        // change what covers what.
        if (batches_.empty() || batches_.back().texture != picture.texture.get() || batches_.back().vertices.size() >= verticesInOneCall)
            batches_.push_back({picture.texture.get(), {}});
        const Rect& uv = picture.uv;
        auto& to = batches_.back().vertices;
        to.push_back({{at.x, at.y}, {uv.x, uv.y}, bottom, alpha});
        to.push_back({{at.x + at.w, at.y}, {uv.x + uv.w, uv.y}, bottom, alpha});
        to.push_back({{at.x + at.w, at.y + at.h}, {uv.x + uv.w, uv.y + uv.h}, top, alpha});
        to.push_back({{at.x, at.y + at.h}, {uv.x, uv.y + uv.h}, top, alpha});
    }

    const PlacedText& text_;
    float pixels_;
    std::vector<PlacedText::Batch> batches_;
};
}  // namespace

// A text wider than its room has a negative rest and hangs over: -20 gives 0, -10 or -20 for left,
// centre and right.
float alignedStart(Align align, float rest) {
    if (align == Align::Start) align = readsRightToLeft() ? Align::Right : Align::Left;
    if (align == Align::End) align = readsRightToLeft() ? Align::Left : Align::Right;
    return align == Align::Left ? 0 : align == Align::Centre ? rest / 2 : rest;
}

const std::vector<PlacedText::Batch>& PlacedText::drawn(float pixels) const {
    // This comes before the search, since a drawing of an earlier round may match in pixels and
    // still point to textures that are gone.
    std::erase_if(drawings_, [](const Drawing& drawing) { return drawing.round != glyphRound(); });
    for (const Drawing& drawing : drawings_)
        if (drawing.pixels == pixels) return drawing.batches;
    if (drawings_.size() >= drawingsKept) drawings_.erase(drawings_.begin());
    // Read after painting, the number could pass off pictures of the round before as current ones.
    const uint32_t round = glyphRound();  // the next may begin while it is painted
    return drawings_.emplace_back(pixels, round, Painter(*this, pixels).paint()).batches;
}

std::vector<TextHit> PlacedText::marks() const {
    std::vector<TextHit> all = links;
    for (const Box& box : boxes) all.push_back({false, box.spec.name, box.spec.images.empty() ? "" : box.spec.images.front(), box.area});
    return all;
}

std::optional<TextHit> PlacedText::hit(Vec2 local) const {
    // Links come before boxes in the marks, so a link wins where both contain the point.
    for (const TextHit& mark : marks())
        if (mark.rect.contains(local)) return mark;
    return {};
}
}  // namespace engine
