/*
 * Turns the curves of a glyph into a mask of how far each pixel is covered, then widens or softens
 * that mask. HarfBuzz hands over the curves in font units, GlyphCurves leans, scales and moves
 * them into 64ths of a pixel, and FreeType fills them. The outline and the blur each take a
 * finished mask and return a larger one, so they can follow one another. Between calls only the
 * two helpers made on first use are kept.
 */
#include "engine/text/glyphMask.h"

#include <hb.h>

#include "engine/texture/curves.h"

namespace engine {
namespace {
/// The curves around a glyph, from the lower left corner of its box.
struct GlyphCurves : Curves {
    float scale, slant;
    Vec2 begin;

    // The lean is added before scaling and grows with the height above the base line: a point 16
    // pixels up moves 3.5 pixels to the right, one below the line moves left.
    void put(float x, float y, int tag) { add((x + y * slant) * scale + begin.x, y * scale + begin.y, tag); }
};

hb_draw_funcs_t* curveReader() {
    // Made once, by whichever thread comes first, and immutable before any other can see it, so
    // that all of them can share it.
    static hb_draw_funcs_t* const reader = [] {
        using State = hb_draw_state_t;
        hb_draw_funcs_t* made = hb_draw_funcs_create();
        const auto point = [](hb_draw_funcs_t*, void* to, State*, float x, float y, void*) {
            static_cast<GlyphCurves*>(to)->put(x, y, FT_CURVE_TAG_ON);
        };
        // A move and a line both add just a point on the curve: FreeType joins two such neighbours
        // by a straight line itself.
        hb_draw_funcs_set_move_to_func(made, point, nullptr, nullptr);
        hb_draw_funcs_set_line_to_func(made, point, nullptr, nullptr);
        hb_draw_funcs_set_quadratic_to_func(
            made,
            [](hb_draw_funcs_t*, void* to, State*, float x1, float y1, float x, float y, void*) {
                static_cast<GlyphCurves*>(to)->put(x1, y1, FT_CURVE_TAG_CONIC);
                static_cast<GlyphCurves*>(to)->put(x, y, FT_CURVE_TAG_ON);
            },
            nullptr, nullptr);
        hb_draw_funcs_set_cubic_to_func(
            made,
            [](hb_draw_funcs_t*, void* to, State*, float x1, float y1, float x2, float y2, float x, float y, void*) {
                static_cast<GlyphCurves*>(to)->put(x1, y1, FT_CURVE_TAG_CUBIC);
                static_cast<GlyphCurves*>(to)->put(x2, y2, FT_CURVE_TAG_CUBIC);
                static_cast<GlyphCurves*>(to)->put(x, y, FT_CURVE_TAG_ON);
            },
            nullptr, nullptr);
        hb_draw_funcs_set_close_path_func(
            made, [](hb_draw_funcs_t*, void* to, State*, void*) { static_cast<GlyphCurves*>(to)->close(); }, nullptr, nullptr);
        hb_draw_funcs_make_immutable(made);
        return made;
    }();
    return reader;
}

FT_Library filler() {
    static const FT_Library made = [] {
        FT_Library fresh = nullptr;
        FT_Init_FreeType(&fresh);
        return fresh;
    }();
    return made;
}

using Eight = int16_t __attribute__((vector_size(16)));  // numbers that are reckoned with at once
}  // namespace

Mask fillGlyph(const FontFile& font, const GlyphLook& look, const GlyphBox& box) {
    constexpr float unit = 64;
    // Puts the lower left corner of the box at 0, from where FreeType counts upwards. With left
    // -1, top 10, height 12 and shift 0.25 the glyph begins at (1.25, 2) pixels, which is (80,
    // 128) in 64ths.
    GlyphCurves curves{.scale = look.size * unit / font.perEm,
                       .slant = look.slanted ? slant : 0,
                       .begin = Vec2(look.shift - float(box.left), float(box.height - box.top)) * unit};
#if HB_VERSION_ATLEAST(7, 0, 0)
    hb_font_draw_glyph(font.font, look.glyph, curveReader(), &curves);
#else
    hb_font_get_glyph_shape(font.font, look.glyph, curveReader(), &curves);
#endif
    Mask mask{box, std::vector<uint8_t>(size_t(box.width) * size_t(box.height))};
    if (curves.ends.empty()) return mask;
    FT_Outline outline = curves.outline();
    FT_Bitmap bitmap{};
    // A positive pitch makes the first row in memory the top one, as Mask wants it.
    bitmap.width = unsigned(box.width), bitmap.rows = unsigned(box.height), bitmap.pitch = box.width;
    bitmap.buffer = mask.cover.data(), bitmap.num_grays = 256, bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(filler(), &outline, &bitmap);
    return mask;
}

/// Each pixel is as much within the outline as the nearest edge lets it: a pixel that is half covered has its edge in the middle.
Mask outlined(const Mask& letter, float width) {
    constexpr float full = 255, rounding = 0.06f;  // rounding: what corners of pixels lose against those of curves
    // Stands for a pixel without ink: so low that no gain lifts it above 0, yet far enough from
    // the end of int16_t that the lowest gain does not wrap it around.
    constexpr int16_t never = -20'000;
    const int reach = marginOf(width);
    Mask wide{letter.box.grown(reach), {}};
    // Eight pixels are read at once. What runs past the end of a row comes from the next one, or
    // from the 8 spare numbers behind the last, and is dropped when the results are copied.
    const int stride = (wide.box.width + 2 * reach + 7) / 8 * 8;
    std::vector<int16_t> from(size_t(stride) * size_t(wide.box.height + 2 * reach) + 8, never);
    const uint8_t* covered = letter.cover.data();
    for (int y = 0; y < letter.box.height; ++y)
        for (int x = 0; x < letter.box.width; ++x, ++covered)
            if (*covered) from[size_t((y + 2 * reach) * stride + x + 2 * reach)] = *covered;

    struct Neighbour {
        int offset;
        int16_t gain;
    };
    // A gain falls by 255 with each pixel of distance; at -255 even a full pixel would add
    // nothing. With width 2, the neighbour two across and two down is 2.83 away and gains -195, so
    // full ink there covers this pixel by 60.
    std::vector<Neighbour> neighbours;
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x)
            if (const float gain = full * (width + rounding - std::sqrt(float(x * x + y * y))); gain > -full)
                neighbours.push_back({(y + reach) * stride + x + reach, int16_t(std::min(gain, full))});

    wide.cover.resize(size_t(wide.box.width) * size_t(wide.box.height));
    for (int y = 0; y < wide.box.height; ++y)
        for (int x = 0; x < wide.box.width; x += 8) {
            const int16_t* const here = &from[size_t(y * stride + x)];
            Eight most{};
            for (const auto& [offset, gain] : neighbours) {
                Eight there;
                std::memcpy(&there, here + offset, sizeof there);
                there += gain;
                most = there > most ? there : most;
            }
            for (int i = 0; i < std::min(8, wide.box.width - x); ++i)
                wide.cover[size_t(y * wide.box.width + x + i)] = uint8_t(std::min<int16_t>(most[i], 255));
        }
    return wide;
}

// The weights form a bell curve whose deviation is half the radius. Going along the rows and then
// down the columns gives the same as a whole square of weights in far fewer steps. The radius must
// be above 0, or the exponent becomes 0 / 0.
Mask blurred(const Mask& sharp, float radius) {
    const int reach = marginOf(radius);
    std::vector<float> weights;
    float sum = 0;
    for (int i = -reach; i <= reach; ++i) sum += weights.emplace_back(std::exp(-4.f * float(i * i) / (2 * radius * radius)));
    for (float& weight : weights) weight /= sum;
    const int width = sharp.box.width, height = sharp.box.height;
    Mask soft{sharp.box.grown(reach), {}};
    std::vector<float> rows(size_t(soft.box.width * height)), all(size_t(soft.box.width * soft.box.height));
    for (int y = 0; y < height; ++y)
        for (size_t i = 0; i < weights.size(); ++i)
            for (int x = 0; x < width; ++x)
                rows[size_t(y * soft.box.width + x) + i] += float(sharp.cover[size_t(y * width + x)]) * weights[i];
    for (int y = 0; y < height; ++y)
        for (size_t i = 0; i < weights.size(); ++i)
            for (int x = 0; x < soft.box.width; ++x)
                all[(size_t(y) + i) * size_t(soft.box.width) + size_t(x)] += rows[size_t(y * soft.box.width + x)] * weights[i];
    soft.cover.assign(all.begin(), all.end());
    return soft;
}
}  // namespace engine
