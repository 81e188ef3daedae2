/*
 * Gives each look of a glyph its place in a texture at once and its pixels later in the frame. A
 * look that is not known yet takes a cell and leaves an order with the Workshop, which paints
 * orders in batches on other cores, and the rest when the frame is finished, then uploads them
 * all. Only the painting runs on other threads: the map, the rounds and the lists of orders have
 * no lock, so the functions that use them must be called from one thread.
 */
#include <hb-ot.h>

#include "engine/loop/crew.h"
#include "engine/text/glyphMask.h"
#include "engine/texture/atlas.h"
#include "engine/texture/pictures.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr float emojiPixels = 109, emojiDrop = 0.24f;  // their one size; how far they reach below the base line
constexpr int emojiWidth = 136, emojiHeight = 128;
constexpr int newInRound = 1000;
constexpr int steps = 4;  // places within a pixel that a glyph may begin at

/// Around its ink, without outline and blur.
GlyphBox letterBox(const GlyphLook& look) {
    // Slanting moves the lowest ink furthest left and the highest furthest right. At size 16, ink
    // from -0.25 to 0.75 reaches from 4 pixels below the base line to 12 above it, so a slanted
    // box begins 0.875 further left and ends 2.625 further right before rounding outwards.
    const Rect ink = glyphInk(look.font, look.glyph);
    if (ink.w <= 0 || ink.h <= 0) return {};
    const float lean = look.slanted ? slant : 0, low = ink.y * look.size, high = (ink.y + ink.h) * look.size;
    const int left = int(std::floor(ink.x * look.size + look.shift + low * lean));
    const int right = int(std::ceil((ink.x + ink.w) * look.size + look.shift + high * lean));
    const int top = int(std::ceil(high));
    return {left, top, right - left, top - int(std::floor(low))};
}

// How many pixels of the font's picture go into one that is painted. It is at least 1, so pictures
// are never enlarged; at 2 the box is 68 by 64.
float emojiStep(const GlyphLook& look) { return std::max(1.f, emojiPixels / (look.size * emojiScale)); }
GlyphBox emojiBox(const GlyphLook& look) {
    const int width = int(std::ceil(emojiWidth / emojiStep(look))), height = int(std::ceil(emojiHeight / emojiStep(look)));
    return {0, height - int(std::lround(look.size * emojiDrop)), width, height};
}

/// The font has pictures of one size: smaller ones are made by area, so that they stay clean.
std::vector<uint8_t> paintEmoji(const FontFile& font, const GlyphLook& look, const GlyphBox& box) {
    // All clear, and returned like this when the picture cannot be decoded.
    std::vector<uint8_t> pixels(size_t(box.width * box.height * 4));
    hb_blob_t* const file = hb_ot_color_glyph_reference_png(font.font, look.glyph);
    unsigned length = 0;
    const char* const bytes = hb_blob_get_data(file, &length);
    std::string why;
    const std::optional<Bitmap> from = decodePicture({bytes, length}, 0, why);
    // The bytes belong to the blob, so it is released only after decoding.
    hb_blob_destroy(file);
    if (!from) return pixels;
    const float step = emojiStep(look);
    uint8_t* to = pixels.data();
    for (int y = 0; y < box.height; ++y) {
        const float y0 = float(y) * step, y1 = std::min(y0 + step, float(from->height));
        for (int x = 0; x < box.width; ++x) {
            const float x0 = float(x) * step, x1 = std::min(x0 + step, float(from->width));
            std::array<float, 4> sum{};
            // Each source pixel counts by the area it shares with the painted one. At step 2.5 the
            // second pixel of a row spans 2.5 to 5: half of source pixel 2, and all of 3 and 4.
            for (int j = int(y0); float(j) < y1; ++j)
                for (int i = int(x0); float(i) < x1; ++i) {
                    const float share =
                        (std::min(float(j + 1), y1) - std::max(float(j), y0)) * (std::min(float(i + 1), x1) - std::max(float(i), x0));
                    for (size_t c = 0; c < 4; ++c) sum[c] += share * from->rgba[size_t(j * from->width + i) * 4 + c];
                }
            // Divides by the full area even where the picture ends sooner, so what is missing
            // there counts as clear.
            for (const float channel : sum) *to++ = uint8_t(channel / (step * step) + 0.5f);
        }
    }
    return pixels;
}

/// A glyph that has its place; its pixels follow before the frame is drawn.
struct Order {
    GlyphLook look;
    FontFile font;
    GlyphBox letter;
    Cell cell;
    // Keeps the picture's hold until the upload, even if the glyph is forgotten before that.
    std::shared_ptr<const void> hold;
    std::vector<uint8_t> pixels;  // of letters one byte each, of emoji four

    /// Orders that agree in this show one letter, with and without outline and shadow.
    auto shape() const { return std::tuple(look.font, look.glyph, look.size, look.shift, look.slanted); }
};

void paint(std::span<Order> orders) {
    Mask letter;
    const Order* last = nullptr;
    for (Order& order : orders) {
        if (order.look.font == emojiFont()) {
            order.pixels = paintEmoji(order.font, order.look, order.letter);
            continue;
        }
        // The filled letter is used again for its outline and its shadow, which works because
        // orders come sorted by shape.
        if (!last || last->shape() != order.shape()) letter = fillGlyph(order.font, order.look, order.letter);
        last = &order;
        Mask mask = order.look.outline > 0 ? outlined(letter, order.look.outline) : letter;
        if (order.look.blur > 0) mask = blurred(mask, order.look.blur);
        order.pixels = std::move(mask.cover);
    }
}

/// Paints what is asked for during a frame, on several cores, while the rest of the frame is written down.
class Workshop {
public:
    void add(Order order) {
        next_.push_back(std::move(order));
        if (next_.back().look.font == emojiFont()) share();  // it takes as long as many letters
    }
    /// Hands on what has come together, if that is worth waking another core.
    void begin() {
        if (std::ssize(next_) >= atOnce) share();
    }
    void finish() {
        // This thread paints what is left while others may still be at work; the pixels are read
        // only after finishSharedWork().
        if (!next_.empty()) paint(take());
        if (begun_.empty()) return;
        finishSharedWork();
        std::vector<const Order*> all;
        for (const std::vector<Order>& orders : begun_)
            for (const Order& order : orders) all.push_back(&order);
        std::ranges::sort(all, {}, [](const Order* order) {
            const Cell& cell = order->cell;
            return std::tuple(cell.texture.get(), cell.area.y, cell.area.x);
        });
        for (auto from = all.begin(); from != all.end();) from = upload(from, all.end());
        begun_.clear();
    }

private:
    static constexpr ptrdiff_t atOnce = 32;

    // Sorting must come before anything is shared: the work writes through spans into these
    // orders, so they may not be moved or cleared until finish() is done with them.
    std::vector<Order>& take() {
        std::vector<Order>& orders = begun_.emplace_back(std::exchange(next_, {}));
        std::ranges::sort(orders, {}, &Order::shape);
        return orders;
    }
    void share() {
        std::vector<Order>& orders = take();
        for (auto from = orders.begin(); from != orders.end();) {
            // A batch grows past 32 until the shape changes, so that no letter is filled in two
            // batches. 70 different letters go as 32, 32 and 6.
            auto to = from + std::min(atOnce, orders.end() - from);
            while (to != orders.end() && to->shape() == (to - 1)->shape()) ++to;
            shareWork([some = std::span(from, to)] { paint(some); });
            from = to;
        }
    }

    using Some = std::vector<const Order*>::iterator;
    /// Neighbours on a shelf go together, so that few calls will do.
    Some upload(Some from, Some end) {
        constexpr int widest = 512;
        const Cell& first = (*from)->cell;
        PixelRect area = first.area;
        Some to = from + 1;
        for (; to != end; ++to) {
            const PixelRect& next = (*to)->cell.area;
            // The orders are sorted by texture, y and x, so looking at the next one is enough.
            // After a cell 30 wide at x 0, one at 31 still joins, one at 32 starts a new call.
            const bool touches = (*to)->cell.texture == first.texture && next.y == area.y && next.x <= area.x + area.w + 1;
            if (!touches || next.x + next.w - area.x > widest) break;
            area = area.with(next);
        }
        // The strip is used again and again, and the loop below skips the clear edges, the gaps
        // and the space beside lower cells, so it has to be zeroed each time.
        strip_.assign(size_t(area.w * area.h), 0);
        for (const Order* order : std::span(from, to)) {
            const PixelRect& cell = order->cell.area;
            const bool coloured = order->look.font == emojiFont();
            const size_t width = size_t(cell.w - 2);
            const uint8_t* pixel = order->pixels.data();
            for (int y = 1; y < cell.h - 1; ++y) {
                uint32_t* const row = &strip_[size_t(y * area.w + cell.x - area.x + 1)];
                // White multiplied by its cover, the same in all four channels: 128 becomes
                // 0x80808080.
                if (coloured) std::memcpy(row, pixel, width * 4);
                else std::transform(pixel, pixel + width, row, [](uint8_t cover) { return cover * 0x01010101u; });
                pixel += width * (coloured ? 4 : 1);
            }
        }
        first.texture->write(area.x, area.y, area.w, area.h, reinterpret_cast<const uint8_t*>(strip_.data()));
        return to;
    }

    std::vector<Order> next_;
    std::deque<std::vector<Order>> begun_;
    std::vector<uint32_t> strip_;  // pixels
};

Workshop& workshop() {
    // Never destroyed, so it does not depend on the order in which other statics end.
    static Workshop& only = *new Workshop;
    return only;
}

GlyphPicture placeFor(const GlyphLook& look) {
    const bool emoji = look.font == emojiFont();
    const GlyphBox letter = emoji ? emojiBox(look) : letterBox(look);
    // A blank glyph gets neither cell nor order, but its empty picture is remembered like any
    // other.
    if (letter.width <= 0) return {};
    // Must grow exactly as paint() makes the mask grow, or the rows would be read askew. Outline
    // 1.5 and blur 3 add 2 + 3 on every side: a letter of 10 by 12 becomes 20 by 22, in a cell of
    // 22 by 24.
    const GlyphBox box = emoji ? letter : letter.grown(marginOf(look.outline) + marginOf(look.blur));
    const Cell cell = *takeCell(box.width + 2, box.height + 2);  // with a clear edge all around
    const Picture picture = pictureIn(cell);
    workshop().add({look, fontFile(look.font), letter, cell, picture.hold, {}});
    return {picture, box.left, box.top, box.width, box.height};
}

using Key = std::array<uint32_t, 4>;
struct KeyHash {
    size_t operator()(const Key& key) const {
        uint64_t hash = 0;
        for (const uint32_t part : key) hash = (hash ^ part) * 0x9e3779b97f4a7c15u, hash ^= hash >> 32;
        return hash;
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
    // References that glyphPicture() gave out end here; the new round tells those who keep places
    // to ask again.
    drawnGlyphs().clear();
    keptSpot() = {};
    ++currentRound;
}

const GlyphPicture& glyphPicture(const GlyphLook& asked) {
    auto& drawn = drawnGlyphs();
    static int fresh = 0;
    static uint64_t begunAt = 0;  // step: no frame sees two rounds begin, so what it shows stays
    GlyphLook look = asked;
    // Rounds down to quarters of a pixel, 0.3 to 0.25, and the remainder keeps the number within
    // its two bits of the key.
    const int shift = look.font == emojiFont() ? 0 : int(look.shift * steps) % steps;
    look.shift = float(shift) / steps;
    // Sizes and outlines count in 64ths of a pixel, blurs in 16ths; looks that round to the same
    // key share the picture of the first. The blur has the lower 16 bits, enough for 4095 pixels.
    const Key key{look.glyph, uint32_t(look.font) << 8 | uint32_t(shift) << 1 | uint32_t(look.slanted),
                  uint32_t(std::lround(look.size * 64)),
                  uint32_t(std::lround(look.outline * 64)) << 16 | uint32_t(std::lround(look.blur * 16))};
    if (const auto known = drawn.find(key); known != drawn.end()) {
        known->second.askedIn = currentRound;
        return known->second.picture;
    }
    if (++fresh > newInRound && begunAt != stepCount()) {
        // What was asked for in the round now ending stays, but its mark is then a round old: it
        // has to be asked for again to outlast the next.
        std::erase_if(drawn, [](const auto& each) { return each.second.askedIn != currentRound; });
        ++currentRound, fresh = 0, begunAt = stepCount();
    }
    // Entries do not move when the map grows, so the reference holds until a round drops the glyph
    // or all are forgotten.
    return drawn.emplace(key, DrawnGlyph{placeFor(look), currentRound}).first->second.picture;
}

void beginGlyphs() { workshop().begin(); }
void finishGlyphs() { workshop().finish(); }

const Picture& whiteSpot() {
    Picture& spot = keptSpot();
    if (!spot.texture) {
        const std::vector<uint8_t> white(4 * 4 * 4, 255);
        spot = addToAtlas(4, 4, white.data());
        // Shrunk to the point in the middle, two pixels from each edge, so that smoothing between
        // pixels meets only white.
        spot.uv = {spot.uv.x + spot.uv.w / 2, spot.uv.y + spot.uv.h / 2, 0, 0};
    }
    return spot;
}
}  // namespace engine
