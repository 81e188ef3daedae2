#include "engine/texture/symbols.h"

#include <hb-ot.h>

#include "engine/dev/log.h"
#include "engine/text/fontFiles.h"
#include "engine/texture/four.h"
#include "engine/texture/pictures.h"

namespace engine {
namespace {
/// The one that letters use too.
hb_font_t* symbolFont() {
    static hb_font_t* const font = fontFile(emojiFont()).font;
    return font;
}

/// As the font holds it: a picture file for each symbol.
Bitmap original(std::string_view symbol) {
    hb_font_t* const font = symbolFont();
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
    if (!picture) logOnce(LogLevel::Warning, "art", "no symbol " + std::string(symbol) + ": " + why);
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

/// From the shadows of its gold to where it gleams.
Four gilded(float light) {
    constexpr Four deep{0.61f, 0.35f, 0.09f, 1}, gold{0.96f, 0.72f, 0.27f, 1}, gleam{1, 0.95f, 0.74f, 1};
    const float step = 2 * light;
    return step < 1 ? deep + (gold - deep) * step : gold + (gleam - gold) * (step - 1);
}

/// With more colour and contrast, or in gold.
Four strengthen(Four pixel, const SymbolLook& look) {
    const float alpha = std::clamp(pixel[3] / 255, 0.f, 1.f);
    if (alpha <= 0) return Four{};
    const Four colour = within(pixel / (255 * alpha), 1);
    const float light = 0.3f * colour[0] + 0.59f * colour[1] + 0.11f * colour[2];
    Four v = within(light + (colour - light) * (look.grey ? 0 : 1.25f), 1);
    v += (v * v * (3 - 2 * v) - v) * 0.35f;
    if (look.gold && !look.grey) v = gilded(0.1f + 0.8f * light);
    v *= look.light * alpha * 255;
    v[3] = alpha * 255;
    return v;
}

Bitmap resize(const Bitmap& picture, const Part& part, int width, int height, const SymbolLook& look) {
    const auto across = weigh(part.width, width), down = weigh(part.height, height);
    size_t most = 0;
    for (const Weights& row : down) most = std::max(most, row.of.size());
    std::vector<Four> rows(most * width), line(part.width), sum(width);  // of `rows` the latest ones are kept
    Bitmap out{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    uint8_t* to = out.rgba.data();
    int done = 0;
    for (const Weights& row : down) {
        for (const int end = row.first + int(row.of.size()); done < end; ++done) {
            const uint8_t* from = &picture.rgba[(size_t(part.y + done) * picture.width + part.x) * 4];
            for (Four& one : line) one = unpack(from), from += 4;
            Four* into = &rows[size_t(done) % most * size_t(width)];
            for (const Weights& column : across) {
                const Four* next = &line[size_t(column.first)];
                Four mixed{};
                for (const float share : column.of) mixed += share * *next++;
                *into++ = mixed;
            }
        }
        std::ranges::fill(sum, Four{});
        for (size_t k = 0; k < row.of.size(); ++k) {
            const Four* next = &rows[(size_t(row.first) + k) % most * size_t(width)];
            for (Four& mixed : sum) mixed += row.of[k] * *next++;
        }
        for (const Four& mixed : sum) pack(to, strengthen(mixed, look)), to += 4;
    }
    return out;
}

using Bytes = uint8_t __attribute__((vector_size(16)));
/// One number for each pixel, with rows of nothing above and below.
class Plane {
public:
    Plane(int width, int height, int spare)
        : width(width), height(height), spare_(spare), values_(size_t(width) * size_t(height + 2 * spare) + 2 * sizeof(Bytes)) {}
    const int width, height;
    uint8_t* row(int y) { return &values_[size_t(y + spare_) * size_t(width)]; }
    const uint8_t* row(int y) const { return &values_[size_t(y + spare_) * size_t(width)]; }

private:
    int spare_;
    std::vector<uint8_t> values_;
};

/// The widest reach of `alpha` within `radius`, edge softened. Nothing shows so near to any of its sides.
void widen(const Plane& alpha, float radius, Plane& out) {
    std::map<int, std::vector<ptrdiff_t>> rings;  // neighbours that count alike, by their share in 256
    const int reach = int(std::ceil(radius));
    for (int dy = -reach; dy <= reach; ++dy)
        for (int dx = -reach; dx <= reach; ++dx)
            if (const float weight = std::clamp(radius + 0.5f - std::sqrt(float(dx * dx + dy * dy)), 0.f, 1.f); weight > 0)
                rings[int(weight * 256 + 0.5f)].push_back(dy * alpha.width + dx);
    const uint8_t* from = alpha.row(0);
    uint8_t* to = out.row(0);
    for (const uint8_t* const end = alpha.row(alpha.height); from < end; from += sizeof(Bytes), to += sizeof(Bytes)) {
        Bytes widest{};
        for (const auto& [share, neighbours] : rings) {
            Bytes ring{};
            for (const ptrdiff_t away : neighbours) {
                const Bytes there = load<Bytes>(from + away);
                ring = ring > there ? ring : there;
            }
            if (share < 256) {
                using Wide = uint16_t __attribute__((vector_size(32)));
                ring = __builtin_convertvector((__builtin_convertvector(ring, Wide) * uint16_t(share) + 128) >> 8, Bytes);
            }
            widest = widest > ring ? widest : ring;
        }
        store(to, widest);
    }
}

/// Three times the middle of its neighbours, four lines at once.
void blur(std::vector<Four>& line, std::vector<Four>& other, int radius) {
    const int count = int(line.size());
    for (int time = 0; time < 3; ++time) {
        Four sum{};
        for (int i = -radius; i < count; ++i) {
            if (i + radius < count) sum += line[size_t(i + radius)];
            if (i - radius - 1 >= 0) sum -= line[size_t(i - radius - 1)];
            if (i >= 0) other[size_t(i)] = sum / float(2 * radius + 1);
        }
        line.swap(other);
    }
}

/// Shares of 255.
std::vector<float> blurred(const Plane& plane, int radius) {
    const int width = plane.width, height = plane.height, padded = (width + 3) / 4 * 4;
    std::vector<float> out(size_t(padded) * size_t(height));
    std::vector<Four> line(width), other(width);
    for (int y = 0; y < height; y += 4) {
        const int count = std::min(4, height - y);
        for (int x = 0; x < width; ++x)
            for (int i = 0; i < 4; ++i) line[size_t(x)][i] = i < count ? plane.row(y + i)[x] : 0;
        blur(line, other, radius);
        for (int i = 0; i < count; ++i)
            for (int x = 0; x < width; ++x) out[size_t(y + i) * size_t(padded) + size_t(x)] = line[size_t(x)][i];
    }
    line.resize(size_t(height)), other.resize(size_t(height));
    for (int x = 0; x < width; x += 4) {
        for (int y = 0; y < height; ++y) line[size_t(y)] = load<Four>(&out[size_t(y) * size_t(padded) + size_t(x)]);
        blur(line, other, radius);
        for (int y = 0; y < height; ++y) store(&out[size_t(y) * size_t(padded) + size_t(x)], line[size_t(y)]);
    }
    return out;
}
}  // namespace

void loadSymbols() { symbolFont(); }

Bitmap drawSymbol(std::string_view symbol, float pixels, const SymbolLook& look) {
    const Bitmap from = original(symbol);
    const Part part = shownPart(from);
    if (part.width <= 0 || pixels < 1) return {};
    const float scale = pixels / float(std::max(part.width, part.height));
    const int w = std::max(1, int(std::lround(part.width * scale))), h = std::max(1, int(std::lround(part.height * scale)));
    return inked(resize(from, part, w, h, look), pixels, look);
}

Bitmap inked(const Bitmap& inner, float pixels, const SymbolLook& look) {
    const int w = inner.width, h = inner.height;
    const float rim = look.rim > 0 ? (0.75f + 0.02f * pixels) * look.rim : 0, drop = look.shadow > 0 ? 0.07f * pixels : 0;
    const int blur = look.shadow > 0 ? std::max(1, int(std::lround(pixels * 0.03f))) : 0;
    const int margin = int(std::ceil(std::max(rim + 1, drop + blur * 3)));  // for rim and shadow
    const int width = w + 2 * margin, height = h + 2 * margin;

    Plane alpha(width, height, margin), edge(width, height, margin);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) alpha.row(y + margin)[x + margin] = inner.rgba[(size_t(y) * w + x) * 4 + 3];
    if (rim > 0) widen(alpha, rim, edge);
    const std::vector<float> shade = blur > 0 ? blurred(rim > 0 ? edge : alpha, blur) : std::vector<float>();

    Bitmap made{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    constexpr Four ink{0x15 / 255.f, 0x0d / 255.f, 0x2e / 255.f, 1}, night{0x04 / 255.f, 0x06 / 255.f, 0x1a / 255.f, 1};
    const int down = int(std::lround(drop)), padded = (width + 3) / 4 * 4;
    uint8_t* to = made.rgba.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, to += 4) {
            const bool inside = x >= margin && y >= margin && x < margin + w && y < margin + h;
            const uint8_t* const top = inside ? &inner.rgba[(size_t(y - margin) * w + x - margin) * 4] : nullptr;
            if (top && top[3] == 255) {
                std::memcpy(to, top, 4);
                continue;
            }
            const float below = y >= down && blur > 0 ? shade[size_t(y - down) * padded + x] / 255 * 0.6f * look.shadow : 0;
            const float ring = float(edge.row(y)[x]) / 255 * 0.9f;
            const Four over = top ? unpack(top) / 255 : Four{};
            pack(to, within(over + (1 - over[3]) * (ink * ring + (1 - ring) * below * night), 1) * 255);
        }
    return made;
}
}  // namespace engine
