#include "engine/texture/symbols.h"

#include <hb-ot.h>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/texture/pictures.h"

namespace engine {
namespace {
constexpr const char* fontFile = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";

void complain(std::string what) {
    postToLoop([what = std::move(what)] { logOnce(LogLevel::Warning, "art", what); });
}

/// As the font holds it: a picture file for each symbol.
Bitmap original(std::string_view symbol) {
    static hb_font_t* const font = [] {
        hb_blob_t* file = hb_blob_create_from_file(fontFile);
        if (hb_blob_get_length(file) == 0) complain(std::string("no symbols: ") + fontFile);
        hb_font_t* made = hb_font_create(hb_face_create(file, 0));
        hb_font_make_immutable(made);
        return made;
    }();
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, symbol.data(), int(symbol.size()), 0, int(symbol.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    hb_blob_t* png = hb_ot_color_glyph_reference_png(font, count ? glyphs[0].codepoint : 0);
    hb_buffer_destroy(buffer);
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(png, &size);
    std::string why = "the font has none";
    auto picture = size ? decodePicture({bytes, size}, 0, why) : std::nullopt;
    hb_blob_destroy(png);
    if (!picture) complain("no symbol " + std::string(symbol) + ": " + why);
    return std::move(picture).value_or(Bitmap{});
}

struct Part {
    int x = 0, y = 0, width = 0, height = 0;
};
/// Without what is clear around it.
Part shownPart(const Bitmap& picture) {
    int left = picture.width, right = 0, top = picture.height, low = 0;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (picture.rgba[(size_t(y) * picture.width + x) * 4 + 3] > 8)
                left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), low = std::max(low, y + 1);
    return {left, top, right - left, low - top};
}

/// Four numbers that are reckoned with at once: a pixel's, or those of neighbours.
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
Four within(Four v, float most) {
    v = v < 0 ? Four{} : v;
    return v > most ? Four{} + most : v;
}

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

/// Numbers for each pixel, row after row.
struct Plane {
    int width, height;
    std::vector<float> values;
    Plane(int width, int height, int each = 1) : width(width), height(height), values(size_t(width) * size_t(height) * size_t(each)) {}
};

Plane resize(const Bitmap& picture, const Part& part, int width, int height) {
    const auto across = weigh(part.width, width), down = weigh(part.height, height);
    Plane rows(width, part.height, 4), out(width, height, 4);
    for (int y = 0; y < part.height; ++y)
        for (int x = 0; x < width; ++x) {
            const uint8_t* pixel = &picture.rgba[(size_t(part.y + y) * picture.width + part.x + across[x].first) * 4];
            Four sum{};
            for (const float share : across[x].of) sum += share * load(pixel), pixel += 4;
            store(&rows.values[(size_t(y) * width + x) * 4], sum);
        }
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width * 4; x += 4) {
            const float* from = &rows.values[size_t(down[y].first) * width * 4 + x];
            Four sum{};
            for (const float share : down[y].of) sum += share * load(from), from += width * 4;
            store(&out.values[size_t(y) * width * 4 + x], sum);
        }
    return out;
}

/// From 0 to 255 to shares, with more colour and contrast.
Four strengthen(Four pixel, const SymbolLook& look) {
    const float alpha = std::clamp(pixel[3] / 255, 0.f, 1.f);
    if (alpha <= 0) return Four{};
    const Four colour = within(pixel / (255 * alpha), 1);
    const float light = 0.3f * colour[0] + 0.59f * colour[1] + 0.11f * colour[2];
    Four v = within(light + (colour - light) * (look.grey ? 0 : 1.25f), 1);
    v += (v * v * (3 - 2 * v) - v) * 0.35f;
    v *= look.light * alpha;
    v[3] = alpha;
    return v;
}

/// The widest reach of `alpha` within `radius`, edge softened.
Plane widen(const Plane& alpha, float radius) {
    Plane out(alpha.width, alpha.height);
    const int reach = int(std::ceil(radius)), width = alpha.width, height = alpha.height;
    for (int dy = -reach; dy <= reach && radius > 0; ++dy)
        for (int dx = -reach; dx <= reach; ++dx) {
            const float weight = std::clamp(radius + 0.5f - std::sqrt(float(dx * dx + dy * dy)), 0.f, 1.f);
            if (weight <= 0) continue;
            const int x0 = std::max(0, -dx), x1 = std::min(width, width - dx);
            for (int y = std::max(0, -dy); y < std::min(height, height - dy); ++y) {
                float* to = &out.values[size_t(y) * width];
                const float* from = &alpha.values[size_t(y + dy) * width + dx];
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

void blurOnce(Plane& plane, int radius) {
    std::vector<float> line(std::max(plane.width, plane.height));
    const auto pass = [&](float* first, int count, int stride) {
        float sum = 0;
        for (int i = 0; i < count; ++i) line[i] = first[i * stride];
        for (int i = -radius; i < count; ++i) {
            if (i + radius < count) sum += line[i + radius];
            if (i - radius - 1 >= 0) sum -= line[i - radius - 1];
            if (i >= 0) first[i * stride] = sum / float(2 * radius + 1);
        }
    };
    for (int y = 0; y < plane.height; ++y) pass(&plane.values[size_t(y) * plane.width], plane.width, 1);
    for (int x = 0; x < plane.width; ++x) pass(&plane.values[x], plane.height, plane.width);
}
}  // namespace

Bitmap drawSymbol(std::string_view symbol, float pixels, const SymbolLook& look) {
    const Bitmap from = original(symbol);
    const Part part = shownPart(from);
    if (part.width <= 0 || pixels < 1) return {};
    const float scale = pixels / float(std::max(part.width, part.height));
    const int w = std::max(1, int(std::lround(part.width * scale))), h = std::max(1, int(std::lround(part.height * scale)));
    const float rim = look.rim > 0 ? (0.75f + 0.02f * pixels) * look.rim : 0, drop = look.shadow > 0 ? 0.07f * pixels : 0;
    const int blur = look.shadow > 0 ? std::max(1, int(std::lround(pixels * 0.03f))) : 0;
    const int margin = int(std::ceil(std::max(rim + 1, drop + blur * 3)));  // for rim and shadow
    const int width = w + 2 * margin, height = h + 2 * margin;

    Plane inner = resize(from, part, w, h), alpha(width, height);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            float* const pixel = &inner.values[(size_t(y) * w + x) * 4];
            store(pixel, strengthen(load(pixel), look));
            alpha.values[size_t(y + margin) * width + x + margin] = pixel[3];
        }
    const Plane edge = widen(alpha, rim);
    Plane shade = rim > 0 ? edge : alpha;
    for (int i = 0; i < 3 && blur; ++i) blurOnce(shade, blur);

    Bitmap made{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    constexpr Four ink{0x15 / 255.f, 0x0d / 255.f, 0x2e / 255.f, 1}, night{0x04 / 255.f, 0x06 / 255.f, 0x1a / 255.f, 1};
    const int down = int(std::lround(drop));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const size_t i = size_t(y) * width + x;
            const float below = y >= down && blur ? shade.values[i - size_t(down) * width] * 0.6f * look.shadow : 0;
            const float ring = edge.values[i] * 0.9f;
            const bool inside = x >= margin && y >= margin && x < margin + w && y < margin + h;
            const Four top = inside ? load(&inner.values[(size_t(y - margin) * w + x - margin) * 4]) : Four{};
            const Four out = within(top + (1 - top[3]) * (ink * ring + (1 - ring) * below * night), 1) * 255 + 0.5f;
            for (int c = 0; c < 4; ++c) made.rgba[i * 4 + c] = uint8_t(out[c]);
        }
    return made;
}
}  // namespace engine
