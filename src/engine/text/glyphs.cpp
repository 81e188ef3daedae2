#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/dev/log.h"
#include "engine/text/fontFiles.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr float emojiPixels = 109, emojiDrop = 0.24f;  // their one size; how far they reach below the base line
constexpr int newInRound = 1000;
constexpr int steps = 4;  // places within a pixel that a glyph may begin at

FT_Library library() {
    static FT_Library made = [] {
        FT_Library fresh = nullptr;
        FT_Init_FreeType(&fresh);
        return fresh;
    }();
    return made;
}

FT_Face face(FontId font) {
    static std::unordered_map<FontId, FT_Face>& faces = *new std::unordered_map<FontId, FT_Face>;
    const auto [known, isNew] = faces.try_emplace(font, nullptr);
    if (!isNew) return known->second;
    const FontFile& file = fontFile(font);
    unsigned length = 0;
    const char* bytes = hb_blob_get_data(hb_face_reference_blob(hb_font_get_face(file.font)), &length);  // it stays as long as the face
    if (FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes), FT_Long(length), file.index, &known->second) != 0)
        known->second = nullptr;
    return known->second;
}

/// How much of each pixel a glyph covers.
struct Mask {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<uint8_t> cover;
};

Mask drawMask(FT_Face face, const GlyphLook& look) {
    FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(look.size * 64)), 72, 72);
    FT_Glyph glyph = nullptr;
    if (FT_Load_Glyph(face, look.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 || FT_Get_Glyph(face->glyph, &glyph) != 0) return {};
    if (look.slanted) {
        FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
        FT_Glyph_Transform(glyph, &slant, nullptr);
    }
    if (look.outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(std::lround(look.outline * 64)), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    FT_Vector start{FT_Pos(std::lround(look.shift * 64)), 0};
    Mask mask;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &start, 1) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        mask = {drawn->left, drawn->top, int(drawn->bitmap.width), int(drawn->bitmap.rows), {}};
        for (int y = 0; y < mask.height; ++y) {
            const uint8_t* row = drawn->bitmap.buffer + y * drawn->bitmap.pitch;
            mask.cover.insert(mask.cover.end(), row, row + mask.width);
        }
    }
    FT_Done_Glyph(glyph);
    return mask;
}

/// Soft edges, as wide as `radius` on either side.
Mask blurred(const Mask& sharp, float radius) {
    const int reach = int(std::ceil(radius));
    std::vector<float> weights;
    float sum = 0;
    for (int i = -reach; i <= reach; ++i) sum += weights.emplace_back(std::exp(-4.f * float(i * i) / (2 * radius * radius)));
    Mask soft{sharp.left - reach, sharp.top + reach, sharp.width + 2 * reach, sharp.height + 2 * reach, {}};
    std::vector<float> wide(size_t(soft.width * sharp.height)), all(size_t(soft.width * soft.height));
    for (int y = 0; y < sharp.height; ++y)
        for (int x = 0; x < sharp.width; ++x)
            for (int i = 0; i <= 2 * reach; ++i)
                wide[size_t(y * soft.width + x + i)] += float(sharp.cover[size_t(y * sharp.width + x)]) * weights[size_t(i)] / sum;
    for (int y = 0; y < sharp.height; ++y)
        for (int i = 0; i <= 2 * reach; ++i)
            for (int x = 0; x < soft.width; ++x)
                all[size_t((y + i) * soft.width + x)] += wide[size_t(y * soft.width + x)] * weights[size_t(i)] / sum;
    soft.cover.assign(all.begin(), all.end());
    return soft;
}

GlyphPicture drawLetter(FT_Face face, const GlyphLook& look) {
    Mask mask = drawMask(face, look);
    if (mask.cover.empty()) return {};
    if (look.blur > 0) mask = blurred(mask, look.blur);
    std::vector<uint8_t> pixels;
    pixels.reserve(mask.cover.size() * 4);
    for (const uint8_t cover : mask.cover) pixels.insert(pixels.end(), 4, cover);
    return {addToAtlas(mask.width, mask.height, pixels.data()), mask.left, mask.top, mask.width, mask.height};
}

/// The font has pictures of one size: smaller ones are made by area, so that they stay clean.
GlyphPicture drawEmoji(FT_Face face, const GlyphLook& look) {
    if (FT_HAS_FIXED_SIZES(face)) FT_Select_Size(face, 0);
    if (FT_Load_Glyph(face, look.glyph, FT_LOAD_COLOR | FT_LOAD_RENDER) != 0) return {};
    const FT_Bitmap& from = face->glyph->bitmap;
    if (from.pixel_mode != FT_PIXEL_MODE_BGRA || from.width == 0) return {};
    const float step = std::max(1.f, emojiPixels / (look.size * emojiScale));
    const int width = int(std::ceil(float(from.width) / step)), height = int(std::ceil(float(from.rows) / step));
    std::vector<uint8_t> pixels;
    pixels.reserve(size_t(width * height * 4));
    for (int y = 0; y < height; ++y) {
        const float y0 = float(y) * step, y1 = std::min(y0 + step, float(from.rows));
        for (int x = 0; x < width; ++x) {
            const float x0 = float(x) * step, x1 = std::min(x0 + step, float(from.width));
            std::array<float, 4> sum{};
            for (int j = int(y0); float(j) < y1; ++j)
                for (int i = int(x0); float(i) < x1; ++i) {
                    const float share =
                        (std::min(float(j + 1), y1) - std::max(float(j), y0)) * (std::min(float(i + 1), x1) - std::max(float(i), x0));
                    for (size_t c = 0; c < 4; ++c) sum[c] += share * from.buffer[j * from.pitch + i * 4 + int(c)];
                }
            for (const size_t c : {2, 1, 0, 3}) pixels.push_back(uint8_t(sum[c] / (step * step) + 0.5f));
        }
    }
    const int below = int(std::lround(look.size * emojiDrop));
    return {addToAtlas(width, height, pixels.data()), int(std::lround(float(face->glyph->bitmap_left) / step)), height - below, width,
            height};
}

using Key = std::array<uint32_t, 4>;
struct KeyHash {
    size_t operator()(const Key& key) const {
        return std::hash<std::string_view>{}({reinterpret_cast<const char*>(key.data()), sizeof key});
    }
};
}  // namespace

static uint32_t currentRound = 0;
uint32_t glyphRound() { return currentRound; }

struct DrawnGlyph {
    GlyphPicture picture;
    uint32_t askedIn;  // round
};
static std::unordered_map<Key, DrawnGlyph, KeyHash>& drawnGlyphs() {
    static auto& all = *new std::unordered_map<Key, DrawnGlyph, KeyHash>;
    return all;
}

static Picture& keptSpot() {
    static Picture& spot = *new Picture;
    return spot;
}

void forgetGlyphs() {
    drawnGlyphs().clear();
    keptSpot() = {};
    ++currentRound;
}

const GlyphPicture& glyphPicture(const GlyphLook& asked) {
    auto& drawn = drawnGlyphs();
    static int fresh = 0;
    static uint64_t begunAt = 0;  // step: no frame sees two rounds begin, so what it shows stays
    GlyphLook look = asked;
    const int shift = look.font == emojiFont() ? 0 : int(look.shift * steps) % steps;
    look.shift = float(shift) / steps;
    const Key key{look.glyph, uint32_t(look.font) << 8 | uint32_t(shift) << 1 | uint32_t(look.slanted),
                  uint32_t(std::lround(look.size * 64)),
                  uint32_t(std::lround(look.outline * 64)) << 16 | uint32_t(std::lround(look.blur * 16))};
    if (const auto known = drawn.find(key); known != drawn.end()) {
        known->second.askedIn = currentRound;
        return known->second.picture;
    }
    if (++fresh > newInRound && begunAt != stepCount()) {
        std::erase_if(drawn, [](const auto& each) { return each.second.askedIn != currentRound; });
        ++currentRound, fresh = 0, begunAt = stepCount();
    }
    FT_Face from = face(look.font);
    GlyphPicture made = !from ? GlyphPicture{} : look.font == emojiFont() ? drawEmoji(from, look) : drawLetter(from, look);
    return drawn.emplace(key, DrawnGlyph{std::move(made), currentRound}).first->second.picture;
}

const Picture& whiteSpot() {
    Picture& spot = keptSpot();
    if (!spot.texture) {
        const std::vector<uint8_t> white(4 * 4 * 4, 255);
        spot = addToAtlas(4, 4, white.data());
        spot.uv = {spot.uv.x + spot.uv.w / 2, spot.uv.y + spot.uv.h / 2, 0, 0};
    }
    return spot;
}
}  // namespace engine
