#include "engine/texture/symbols.h"

#include <ft2build.h>
#include <hb-ft.h>
#include FT_FREETYPE_H

#include "engine/dev/log.h"

namespace engine {
namespace {
constexpr const char* fontFile = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
constexpr size_t mostOriginals = 32;  // 70 KB each

struct Font {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    Font() {
        FT_Init_FreeType(&library);
        if (FT_New_Face(library, fontFile, 0, &face) != 0 || FT_Select_Size(face, 0) != 0) {
            log(LogLevel::Error, "art", std::string("no symbols: ") + fontFile);
            face = nullptr;
            return;
        }
        shaper = hb_ft_font_create_referenced(face);
    }
};

std::map<std::string, Bitmap, std::less<>>& originals() {
    static auto& kept = *new std::map<std::string, Bitmap, std::less<>>;
    return kept;
}

/// As the font holds it, cut to what is not clear.
const Bitmap& original(std::string_view symbol) {
    static Font& font = *new Font;
    auto& kept = originals();
    const auto known = kept.find(symbol);
    if (known != kept.end()) return known->second;
    if (kept.size() == mostOriginals) kept.clear();
    Bitmap& made = kept[std::string(symbol)];
    if (!font.face) return made;
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, symbol.data(), int(symbol.size()), 0, int(symbol.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font.shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const uint32_t glyph = count ? glyphs[0].codepoint : 0;
    hb_buffer_destroy(buffer);
    if (!glyph || FT_Load_Glyph(font.face, glyph, FT_LOAD_COLOR | FT_LOAD_RENDER) != 0) {
        logOnce(LogLevel::Warning, "art", "the font has no symbol " + std::string(symbol));
        return made;
    }
    const FT_Bitmap& bitmap = font.face->glyph->bitmap;
    const int width = int(bitmap.width), height = int(bitmap.rows);
    const auto at = [&](int x, int y) { return bitmap.buffer + y * bitmap.pitch + x * 4; };
    int left = width, right = 0, top = height, low = 0;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (at(x, y)[3] > 8)
                left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), low = std::max(low, y + 1);
    if (right <= left) return made;
    made = {right - left, low - top, std::vector<uint8_t>(size_t(right - left) * (low - top) * 4)};
    for (int y = 0; y < made.height; ++y)
        for (int x = 0; x < made.width; ++x) {
            const uint8_t* from = at(left + x, top + y);
            uint8_t* to = &made.rgba[(size_t(y) * made.width + x) * 4];
            to[0] = from[2], to[1] = from[1], to[2] = from[0], to[3] = from[3];
        }
    return made;
}

/// Four numbers that are reckoned with at once.
using Four = float __attribute__((vector_size(16)));
Four load(const float* from) {
    Four all;
    std::memcpy(&all, from, sizeof all);
    return all;
}
Four load(const uint8_t* from) {
    uint8_t __attribute__((vector_size(4))) bytes;
    std::memcpy(&bytes, from, sizeof bytes);
    return __builtin_convertvector(bytes, Four);
}
void store(float* to, Four all) { std::memcpy(to, &all, sizeof all); }

/// How the pixels of one direction mix into a new length: by area when it shrinks, by a smooth curve when it grows.
struct Weights {
    int first;
    std::vector<float> of;
};
std::vector<Weights> weigh(int from, int to) {
    std::vector<Weights> all(to);
    const float step = float(from) / float(to), reach = std::max(1.f, step);
    for (int i = 0; i < to; ++i) {
        const float centre = (i + 0.5f) * step;
        const int first = std::max(0, int(std::floor(centre - reach * 2))), last = std::min(from - 1, int(std::ceil(centre + reach * 2)));
        float sum = 0;
        all[i].first = first;
        for (int k = first; k <= last; ++k) {
            const float x = std::abs((k + 0.5f - centre) / reach);  // Catmull-Rom, as wide as a new pixel
            const float w = x < 1 ? 1.5f * x * x * x - 2.5f * x * x + 1 : x < 2 ? -0.5f * x * x * x + 2.5f * x * x - 4 * x + 2 : 0;
            all[i].of.push_back(w), sum += w;
        }
        for (float& w : all[i].of) w /= sum;
    }
    return all;
}

/// Memory that is kept from one symbol to the next: fresh pages cost more than the drawing.
std::array<std::vector<float>, 6>& scratches() {
    static auto& all = *new std::array<std::vector<float>, 6>;
    return all;
}
std::vector<float>& scratch(int which, size_t count) {
    std::vector<float>& one = scratches()[size_t(which)];
    one.assign(count, 0);
    return one;
}

const std::vector<float>& resize(const Bitmap& from, int width, int height) {
    const auto across = weigh(from.width, width), down = weigh(from.height, height);
    std::vector<float>&rows = scratch(0, size_t(width) * from.height * 4), &out = scratch(1, size_t(width) * height * 4);
    for (int y = 0; y < from.height; ++y)
        for (int x = 0; x < width; ++x) {
            const uint8_t* pixel = &from.rgba[(size_t(y) * from.width + across[x].first) * 4];
            Four sum{};
            for (const float share : across[x].of) sum += share * load(pixel), pixel += 4;
            store(&rows[(size_t(y) * width + x) * 4], sum);
        }
    for (int y = 0; y < height; ++y)
        for (size_t k = 0; k < down[y].of.size(); ++k) {
            const float share = down[y].of[k];
            const float* row = &rows[(down[y].first + k) * width * 4];
            float* to = &out[size_t(y) * width * 4];
            for (int x = 0; x < width * 4; x += 4) store(to + x, load(to + x) + share * load(row + x));
        }
    return out;
}

void strengthen(float* pixel, const SymbolLook& look) {
    const float alpha = std::clamp(pixel[3] / 255, 0.f, 1.f);
    if (alpha <= 0) return void(std::fill_n(pixel, 4, 0.f));
    float colour[3];
    for (int c = 0; c < 3; ++c) colour[c] = std::clamp(pixel[c] / 255 / alpha, 0.f, 1.f);
    const float light = 0.3f * colour[0] + 0.59f * colour[1] + 0.11f * colour[2];
    for (int c = 0; c < 3; ++c) {
        float v = light + (colour[c] - light) * (look.grey ? 0 : 1.25f);
        v = std::clamp(v, 0.f, 1.f);
        v += (v * v * (3 - 2 * v) - v) * 0.35f;
        pixel[c] = v * look.light * alpha;
    }
    pixel[3] = alpha;
}

/// The widest reach of `alpha` within `radius`, edge softened.
const std::vector<float>& widen(const std::vector<float>& alpha, int width, int height, float radius) {
    std::vector<float>& out = scratch(2, alpha.size());
    if (radius <= 0) return out;
    const int reach = int(std::ceil(radius));
    for (int dy = -reach; dy <= reach; ++dy)
        for (int dx = -reach; dx <= reach; ++dx) {
            const float weight = std::clamp(radius + 0.5f - std::sqrt(float(dx * dx + dy * dy)), 0.f, 1.f);
            if (weight <= 0) continue;
            const int x0 = std::max(0, -dx), x1 = std::min(width, width - dx);
            for (int y = std::max(0, -dy); y < std::min(height, height - dy); ++y) {
                float* to = &out[size_t(y) * width];
                const float* from = &alpha[size_t(y + dy) * width + dx];
                int x = x0;
                for (; x + 4 <= x1; x += 4) {
                    const Four here = load(to + x), there = load(from + x) * weight;
                    store(to + x, here < there ? there : here);
                }
                for (; x < x1; ++x) to[x] = std::max(to[x], from[x] * weight);
            }
        }
    return out;
}

void blurOnce(std::vector<float>& values, int width, int height, int radius) {
    std::vector<float> line(std::max(width, height));
    const auto pass = [&](float* first, int count, int stride) {
        float sum = 0;
        for (int i = 0; i < count; ++i) line[i] = first[i * stride];
        for (int i = -radius; i < count; ++i) {
            if (i + radius < count) sum += line[i + radius];
            if (i - radius - 1 >= 0) sum -= line[i - radius - 1];
            if (i >= 0) first[i * stride] = sum / float(2 * radius + 1);
        }
    };
    for (int y = 0; y < height; ++y) pass(&values[size_t(y) * width], width, 1);
    for (int x = 0; x < width; ++x) pass(&values[x], height, width);
}
}  // namespace

Bitmap drawSymbol(std::string_view symbol, float pixels, const SymbolLook& look, int& margin) {
    const Bitmap& from = original(symbol);
    margin = 0;
    if (from.rgba.empty() || pixels < 1) return {};
    const float scale = pixels / float(std::max(from.width, from.height));
    const int w = std::max(1, int(std::lround(from.width * scale))), h = std::max(1, int(std::lround(from.height * scale)));
    const std::vector<float>& inner = resize(from, w, h);
    const float rim = look.rim > 0 ? (0.75f + 0.02f * pixels) * look.rim : 0, drop = look.shadow > 0 ? 0.07f * pixels : 0;
    const int blur = look.shadow > 0 ? std::max(1, int(std::lround(pixels * 0.03f))) : 0;
    margin = int(std::ceil(std::max(rim + 1, drop + blur * 3)));
    const int width = w + 2 * margin, height = h + 2 * margin;

    std::vector<float>&symbolPixels = scratch(3, size_t(width) * height * 4), &alpha = scratch(4, size_t(width) * height);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            float* to = &symbolPixels[(size_t(y + margin) * width + x + margin) * 4];
            std::copy_n(&inner[(size_t(y) * w + x) * 4], 4, to);
            strengthen(to, look);
            alpha[size_t(y + margin) * width + x + margin] = to[3];
        }
    const std::vector<float>& edge = widen(alpha, width, height, rim);
    std::vector<float>& shade = scratch(5, 0);
    shade = rim > 0 ? edge : alpha;
    for (int i = 0; i < 3 && blur; ++i) blurOnce(shade, width, height, blur);

    Bitmap made{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    constexpr float ink[] = {0x15 / 255.f, 0x0d / 255.f, 0x2e / 255.f}, night[] = {0x04 / 255.f, 0x06 / 255.f, 0x1a / 255.f};
    const int down = int(std::lround(drop));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const size_t i = size_t(y) * width + x;
            const float below = y >= down && blur ? shade[i - size_t(down) * width] * 0.6f * look.shadow : 0, ring = edge[i] * 0.9f;
            const float* top = &symbolPixels[i * 4];
            float out[4];
            for (int c = 0; c < 3; ++c) out[c] = top[c] + (1 - top[3]) * (ink[c] * ring + (1 - ring) * night[c] * below);
            out[3] = top[3] + (1 - top[3]) * (ring + (1 - ring) * below);
            for (int c = 0; c < 4; ++c) made.rgba[i * 4 + c] = uint8_t(std::clamp(out[c], 0.f, 1.f) * 255 + 0.5f);
        }
    return made;
}

void forgetSymbols() {
    originals().clear();
    scratches() = {};
}
}  // namespace engine
