/*
 * Paints brushes, coverage masks and bitmaps into a band of rows of premultiplied 32-bit pixels,
 * four neighbours at a time. For each row `Places` turns pixel columns into points around the
 * brush's middle, `Shading` makes a distance, a share of cover and a colour of them, and `packed`
 * and `lay` blend the result into the row. `begin` gives the pixels their room, so it has to run
 * before the painting calls. These blend in the order they come, and each of them resets `clear_`,
 * which lets `put` copy rows instead of blending them.
 */
#include "engine/texture/painter.h"

#include <numeric>

#include "engine/object/bounded.h"
#include "engine/texture/four.h"

namespace engine {
namespace {
// Four neighbouring pixels are reckoned with at once.
using Pixels = uint32_t __attribute__((vector_size(16)));
using Halves = uint16_t __attribute__((vector_size(16)));
constexpr Four steps{0, 1, 2, 3};

// Takes the sign bit away, which gives the absolute value.
Four size(Four v) { return Four(Whole(v) & 0x7fffffff); }
Four share(Four v) { return within(v, 1); }
Four mix(Four a, Four b, Four t) { return a + (b - a) * t; }
Four length(Four x, Four y) { return root(x * x + y * y); }

struct Tint {
    Four r, g, b, a;
    explicit Tint(const Vec4& colour) : r(all(colour.r)), g(all(colour.g)), b(all(colour.b)), a(all(colour.a)) {}
    Tint(const Tint& from, const Tint& to, Four t)
        : r(mix(from.r, to.r, t)), g(mix(from.g, to.g, t)), b(mix(from.b, to.b, t)), a(mix(from.a, to.a, t)) {}
};

Tint clear(Tint colour) {
    colour.a = all(0);
    return colour;
}

// Adding 0.5 before the fraction is cut off rounds to the nearest byte: 0.5 * 255 + 0.5 gives 128.
// `packed` joins these bytes without masking them, so none may pass 255.
[[gnu::always_inline]] inline Pixels byteOf(Four v) { return Pixels(__builtin_convertvector(share(v) * 255 + 0.5f, Whole)); }
// Red goes into the lowest byte and the alpha into the highest, where `lay` reads it with `>> 24`.
[[gnu::always_inline]] inline Pixels packed(const Tint& colour) {  // premultiplied from here on
    return byteOf(colour.r * colour.a) | byteOf(colour.g * colour.a) << 8 | byteOf(colour.b * colour.a) << 16 | byteOf(colour.a) << 24;
}
/// Two of a pixel's four parts, each in a half of 32 bits.
constexpr uint32_t everyOther = 0xff00ff;
/// Times a share of 255, rounded as in eight bits.
[[gnu::always_inline]] inline Halves thinned(Pixels parts, Pixels share) {
    // A product of two bytes is at most 65025, and with both terms of the rounding 65407, so it
    // fits 16 bits. 255 times 255 gives 255 again, and 128 times 128 gives 64.
    const Halves shown = Halves(parts & everyOther) * Halves(share | share << 16);
    return (shown + (shown >> 8) + 128) >> 8;
}
[[gnu::always_inline]] inline Pixels thinner(Pixels colour, Pixels share) {
    return Pixels(thinned(colour, share)) | Pixels(thinned(colour >> 8, share)) << 8;
}
/// `over` on top of `below`.
[[gnu::always_inline]] inline Pixels lay(Pixels over, Pixels below, Pixels through) {
    const auto part = [&](Pixels top, Pixels low) {
        // The sum can reach 510. Beyond 255 its high byte is 1, and 0 - 1 sets all bits, so 200 +
        // 100 ends as 255 instead of running into the neighbouring part.
        const Halves sum = Halves(top & everyOther) + thinned(low, through);
        return Pixels(sum | (0 - (sum >> 8))) & everyOther;
    };
    return part(over, below) | part(over >> 8, below >> 8) << 8;
}
// Reads and writes four pixels even where fewer are meant. A pixel of zero in `over` lets
// everything through and so keeps what is there, which is why callers mask with `before`.
[[gnu::always_inline]] inline void lay(uint32_t* to, Pixels over, bool glow) {
    const Pixels through = 255 - (over >> 24);
    // Light is added: what lies below stays in full, and without its own alpha `over` leaves the
    // sheet's alpha unchanged.
    if (glow) over &= 0xffffff;
    store(to, lay(over, load<Pixels>(to), glow ? Pixels{} + 255 : through));
}

// Tells whether any bit is set in the four. `paint` also hands it the bits of floats, where zero
// cover has none.
bool shows(Pixels four) {
    const auto halves = load<std::array<uint64_t, 2>>(&four);
    return halves[0] | halves[1];
}

/// With eight points, joined by them.
class Lattice {
public:
    Lattice(float size, float pixel) : size_(size), share_(1 / size), sharp_(0.7f / pixel) {}
    [[gnu::always_inline]] Four operator()(Four x, Four y) const {
        // Folding to the nearest middle lets two stars stand for the endless pattern: one there
        // and one half a size away in both directions. The size of a star's distance is zero on
        // its outline, so lines appear there and fade out about 1.4 pixels to either side.
        x = toNearest(x), y = toNearest(y);
        const Four one = star(x, y), other = star(size_ * 0.5f - x, size_ * 0.5f - y);
        return share(1 - least(size(one), size(other)) * sharp_);
    }

private:
    /// How far it is to the nearest star's middle, in one direction. Half a star away stand the others.
    [[gnu::always_inline]] Four toNearest(Four v) const {
        // The part after the point tells how far along a repeat the place is. With a size of 10,
        // 23 gives 0.3 and so 3, and 28 gives 0.8 and so 2, as the next middle is nearer.
        const Four times = size(v) * share_, beyond = times - __builtin_convertvector(__builtin_convertvector(times, Whole), Four);
        return size_ * least(beyond, 1 - beyond);
    }
    // The lesser distance joins a square and a diamond into one shape with eight points. It is
    // negative inside.
    [[gnu::always_inline]] Four star(Four x, Four y) const { return least(most(x, y), (x + y) * 0.70711f) - size_ * 0.27f; }
    float size_, share_, sharp_;
};

/// What a brush gives to each place, counted from the middle of its area: how far outside of the shape that lies, and its colour there.
class Shading {
public:
    Shading(const Brush& brush, float pixel)
        : brush_(brush),
          pixels_(1 / pixel),
          sharp_(brush.soft > 0 ? 0.5f / brush.soft : pixels_),
          halfX_(brush.area.w / 2),
          halfY_(brush.area.h / 2),
          lattice_(brush.lattice, pixel) {
        const bool isHollow = brush.line > 0 && brush.from.a == 0 && brush.to.a == 0;
        if (isHollow) from_ = clear(lineFrom_), to_ = clear(lineTo_);  // or its line would darken towards what it leaves free
    }

    [[gnu::always_inline]] Four distance(Four x, Four y) const {
        const Four acrossX = size(x), acrossY = size(y);
        switch (brush_.shape) {
            case Brush::Ellipse: {
                if (brush_.soft > 0) {  // from one further in to one further out, so that flat ones end where they should
                    const float soft = brush_.soft;
                    // The place is measured against an ellipse `soft` larger and one `soft`
                    // smaller. `inner` is the smaller one's reach as a share of the larger's in
                    // this direction. For a circle of radius 10 with `soft` 2, a place at 10 has
                    // `outer` 0.833 and `inner` 0.667, which gives half the way and so a distance
                    // of 0. Where the ellipse is too small for an inner one, the fade runs to the
                    // middle.
                    const Four outer = length(x * (1 / (halfX_ + soft)), y * (1 / (halfY_ + soft)));
                    const Four inner = std::min(halfX_, halfY_) > soft
                                           ? outer / most(length(x * (1 / (halfX_ - soft)), y * (1 / (halfY_ - soft))), all(1e-4f))
                                           : all(0);
                    return soft - 2 * soft * share((1 - outer) / (1 - inner));
                }
                // `k` is 1 on the edge, and dividing by how fast it grows turns it into points,
                // closely near the edge. For a circle of radius 10, a place at 12 has `k` 1.2, and
                // 0.24 / 0.12 gives 2.
                const Four atX = x * overX_, atY = y * overY_, k = length(atX, atY);
                return k * (k - 1) / most(length(atX * overX_, atY * overY_), all(1e-4f));
            }
            case Brush::Star:
                return least(most(acrossX, acrossY), (acrossX + acrossY) * 0.70711f) - halfX_ * 0.78f;
            case Brush::CutCorners:
                // The greater distance keeps only what lies in both the box and the slanted cut.
                // `radii.x` serves all four corners and is the length taken from each side.
                return most(most(acrossX - halfX_, acrossY - halfY_), (acrossX + acrossY - halfX_ - halfY_ + brush_.radii.x) * 0.70711f);
            case Brush::Diamond:
                // Distance to the slanted side's line. With halves of 3 and 4, the area's corner
                // lies (12 + 12 - 12) / 5 = 2.4 outside.
                return (acrossX * halfY_ + acrossY * halfX_ - halfX_ * halfY_) / std::hypot(halfX_, halfY_);
            default: {
                const Vec4& radii = brush_.radii;
                // Each of the four pixels picks the radius of its own quarter, as a group may
                // straddle the middle.
                const Four left = y > 0 ? all(radii.w) : all(radii.x), right = y > 0 ? all(radii.z) : all(radii.y);
                const Four radius = x > 0 ? right : left;
                // Counted from the middle of the corner's circle. Where both are positive the
                // corner's arc decides, elsewhere the nearest straight side.
                const Four outX = acrossX - halfX_ + radius, outY = acrossY - halfY_ + radius;
                return length(most(outX, all(0)), most(outY, all(0))) + least(most(outX, outY), all(0)) - radius;
            }
        }
    }
    // A soft edge fades from full at `soft` inside to nothing at `soft` outside. A hard one does
    // so within one pixel, half of it on either side.
    Four cover(Four distance) const {
        const Four t = share(0.5f - distance * sharp_);
        return brush_.soft > 0 ? t * t * (3 - 2 * t) : t;  // with a gentle start and end
    }
    [[gnu::always_inline]] Tint colour(Four x, Four y) const {
        // Outward, the edge is only 0.8 of the way to the second colour. The other runs go from 0
        // at one side of the area to 1 at the other.
        const Four t = brush_.run == Brush::Outward ? length(x * overX_, y * overY_) * 0.8f
                       : brush_.run == Brush::Right ? (x * overX_ + 1) * 0.5f
                                                    : (y * overY_ + 1) * 0.5f;
        Tint colour(from_, to_, share(t));
        if (brush_.lattice > 0) colour.a *= lattice_(x, y);
        return colour;
    }
    /// Most places lie between a lattice's lines.
    [[gnu::always_inline]] bool isBetweenLines(Four x, Four y) const { return brush_.lattice > 0 && !shows(Pixels(lattice_(x, y))); }
    [[gnu::always_inline]] Pixels at(Four x, Four y) const {
        const Four out = distance(x, y);
        Tint shown = colour(x, y);
        if (brush_.line > 0)
            shown = Tint(Tint(lineFrom_, lineTo_, share((y * overY_ + 1) * 0.5f)), shown, share(0.5f - (out + brush_.line) * pixels_));
        shown.a *= cover(out);
        return packed(shown);
    }

private:
    // Only referred to, so the brush must outlive its shading.
    const Brush& brush_;
    float pixels_, sharp_;  // in a point; how much less is covered a point further out
    // Members are set in the order they stand here, so the halves must come before what is divided
    // by them.
    float halfX_, halfY_, overX_ = 1 / halfX_, overY_ = 1 / halfY_;
    Lattice lattice_;
    Tint from_{brush_.from}, to_{brush_.to}, lineFrom_{brush_.lineFrom}, lineTo_{brush_.lineTo};
};

/// The pixels of a row whose middle a brush sees.
class Places {
public:
    // Pixel middles lie half a step in, and the sheet begins `bleed` before the origin. `turn` is
    // in degrees, and places are turned back by it so that shapes can be reckoned with as if
    // upright.
    Places(const Brush& brush, const Sheet& sheet, float y)
        : step_(1 / sheet.density),
          left_(0.5f * step_ - sheet.bleed - brush.area.x - brush.area.w / 2),
          y_(y - brush.area.y - brush.area.h / 2),
          cos_(std::cos(brush.turn * 0.0174533f)),
          sin_(std::sin(brush.turn * 0.0174533f)) {}
    Four across(int x) const { return left_ + (float(x) + steps) * step_; }
    Four x(int pixel) const { return cos_ * across(pixel) + sin_ * y_; }
    Four y(int pixel) const { return cos_ * y_ - sin_ * across(pixel); }

private:
    float step_, left_, y_, cos_, sin_;
};

/// After so many times four pixels a brush's colours are the same again in each row: at once if they run down, without a lattice.
int repeatOf(const Brush& brush, float density) {
    constexpr int never = 1 << 30;
    const float size = brush.lattice * density;
    const int whole = int(std::lround(size));
    if (brush.run != Brush::Down || brush.turn != 0 || std::abs(size - float(whole)) > 1e-3f) return never;
    // A lattice of 10 pixels fits groups of four again after 20 pixels, so 5 groups; one of 12
    // after 3.
    return whole == 0 ? 1 : whole / std::gcd(whole, 4);
}

/// How many pixels lie between two at which its edge is worked out: a wide soft one changes slowly.
int apartOf(const Brush& brush, float density) { return std::max(4, int(brush.soft * density / 5) / 4 * 4); }

/// Only those of the last four pixels that lie before `end` are painted.
Pixels before(int end, int x) { return Pixels(Whole{0, 1, 2, 3} < end - x); }
}  // namespace

Painter::Painter(const Sheet& sheet, int from, int end)
    : sheet_(sheet), from_(from), end_(end), painted_(PixelRect{0, from, sheet.width, end - from}.cut({0, 0, sheet.width, sheet.height})) {}

// A group of four may start at a row's last pixel and reach three beyond it. The spare pixels give
// room for that.
void Painter::begin() { pixels_.resize(size_t(sheet_.width + 2) * size_t(end_ - from_) + 2); }

/// Pixels whose middle lies in it.
PixelRect Painter::within(Rect area) const {
    // Ranges hold their first pixel and not their last, so areas side by side share no column. At
    // density 2 without bleed, 1.2 gives column 2, whose middle is at 1.25.
    const auto column = [this](float x) { return std::clamp(int(std::ceil((x + sheet_.bleed) * sheet_.density - 0.5f)), 0, sheet_.width); };
    const auto line = [this](float y) { return std::clamp(int(std::floor((y + sheet_.bleed) * sheet_.density + 0.5f)), 0, sheet_.height); };
    const int left = column(area.x), right = column(area.x + area.w), top = line(area.y), end = line(area.y + area.h);
    // Rows of pixels count from the bottom, while points count from the top.
    return PixelRect{left, sheet_.height - end, right - left, end - top}.cut(painted_);
}

static Rect shrunk(const Rect& area, float by) { return {area.x + by, area.y + by, area.w - 2 * by, area.h - 2 * by}; }

// Pixels whose middle lies in `hidden` are left as they are. Each remaining row is split into
// edges, where distances are worked out, and an inside that needs only colours.
void Painter::paint(const Brush& brush, Rect hidden) {
    clear_ = false;
    const float pixel = 1 / sheet_.density, radius = std::max({brush.radii.x, brush.radii.y, brush.radii.z, brush.radii.w});
    const float turned = brush.turn != 0 ? std::max(brush.area.w, brush.area.h) * 0.25f : 0;
    const PixelRect reach = within(shrunk(brush.area, -(brush.soft + turned + pixel))), hole = within(hidden);
    // Well within a box no edge is to be reckoned with.
    const bool upright = brush.shape == Brush::Box && brush.turn == 0;
    // A round corner draws back from the box's corner by 0.293 of its radius in both directions,
    // so 0.3 keeps clear of it. The line and the fading edge are left out too.
    const PixelRect inside = upright ? within(shrunk(brush.area, radius * 0.3f + brush.line + std::max(pixel, brush.soft))) : PixelRect{};
    const Shading shading(brush, pixel);
    const int repeats = repeatOf(brush, sheet_.density), apart = apartOf(brush, sheet_.density);
    // A line would change the colour along the row.
    const bool even = repeats == 1 && brush.line <= 0;
    std::vector<Pixels> pattern(size_t(std::min(repeats, (sheet_.width + 3) / 4)));
    for (int y = reach.y; y < reach.y + reach.h; ++y) {
        const Places places(brush, sheet_, pointsAt(y));
        uint32_t* const pixels = row(y);
        const auto shade = [&](int from, int to) {
            for (int x = from; x < to; x += 4) {
                if (shading.isBetweenLines(places.x(x), places.y(x))) continue;
                const Pixels shown = shading.at(places.x(x), places.y(x)) & before(to, x);
                if (shows(shown)) lay(pixels + x, shown, brush.glow);
            }
        };
        const auto shadeEvenly = [&](int from, int to) {  // the row has one colour: only how much of it shows changes
            const auto coverAt = [&](int x) { return shading.cover(shading.distance(places.x(x), places.y(x))); };
            const Pixels one = packed(shading.colour(places.x(from), places.y(from)));
            Four cover = from < to ? coverAt(from) : Four{};
            for (int start = from; start < to; start += apart) {
                // Cover is worked out every `apart` pixels and runs straight between: with 8
                // apart, each group of four moves on by half the difference.
                const Four next = coverAt(start + apart), step = (next - cover) * (4.f / float(apart));
                if (shows(Pixels(cover)) || shows(Pixels(next)))
                    for (int x = start; x < std::min(to, start + apart); x += 4, cover += step)
                        lay(pixels + x, thinner(one, byteOf(cover)) & before(to, x), brush.glow);
                // Takes the exact value again, so rounding does not add up from stretch to
                // stretch.
                cover = next;
            }
        };
        const auto cover = [&](int from, int to) {
            const int count = std::min(repeats, (to - from + 3) / 4);
            // One repeat is worked out from `from` on and then used in turn. Where nothing
            // repeats, `count` is every group of the stretch.
            for (int i = 0; i < count; ++i) pattern[size_t(i)] = packed(shading.colour(places.x(from + 4 * i), places.y(from + 4 * i)));
            if (repeats == 1 && pattern[0][0] >> 24 == 255 && !brush.glow)
                return void(std::fill(pixels + from, pixels + to, pattern[0][0]));
            for (int x = from, i = 0; x < to; x += 4, i = i + 1 == count ? 0 : i + 1)
                if (shows(pattern[size_t(i)])) lay(pixels + x, pattern[size_t(i)] & before(to, x), brush.glow);
        };
        const auto paintTo = [&](int from, int to) {
            // Rows above or below the inside are all edge: `left` and `right` then both equal
            // `to`, and nothing is left for `cover`.
            const bool cuts = y >= inside.y && y < inside.y + inside.h && inside.w > 0;
            const int left = cuts ? bounded(inside.x, from, to) : to, right = cuts ? bounded(inside.x + inside.w, left, to) : to;
            if (even) shadeEvenly(from, left);
            else shade(from, left);
            if (right > left) cover(left, right);
            if (even) shadeEvenly(right, to);
            else shade(right, to);
        };
        const int end = reach.x + reach.w;
        if (hole.w > 0 && y >= hole.y && y < hole.y + hole.h)
            paintTo(reach.x, std::min(end, hole.x)), paintTo(std::max(reach.x, hole.x + hole.w), end);
        else paintTo(reach.x, end);
    }
}

// Gathers a row's last one to three bytes as `load` would on a little-endian machine, without
// reading past them. The missing ones stay zero, so pixels beyond the end are not painted.
static uint32_t lastOf(const uint8_t* from, int count) {
    uint32_t four = 0;
    for (int i = 0; i < count; ++i) four |= uint32_t(from[i]) << 8 * i;
    return four;
}

// The shape alone decides where the brush shows, with one byte of cover for each pixel. The brush
// gives only its colour, not its own edge, line or softness.
void Painter::fill(const Brush& brush, const Coverage& shape) {
    clear_ = false;
    const Shading shading(brush, 1 / sheet_.density);
    const bool even = repeatOf(brush, sheet_.density) == 1;
    const int left = std::max(0, shape.x), right = std::min(sheet_.width, shape.x + shape.width);
    for (int y = std::max(painted_.y, shape.y); y < std::min(painted_.y + painted_.h, shape.y + shape.height); ++y) {
        const Places places(brush, sheet_, pointsAt(y));
        const uint8_t* covered = &shape.grey[size_t(y - shape.y) * size_t(shape.width)];
        Pixels colour = packed(shading.colour(places.x(left), places.y(left)));
        const bool covers = even && !brush.glow && colour[0] >> 24 == 255;
        for (int x = left; x < right; x += 4) {
            const uint8_t* const from = covered + x - shape.x;
            const uint32_t four = right - x < 4 ? lastOf(from, right - x) : load<uint32_t>(from);
            if (four == 0) continue;
            if (!even) colour = packed(shading.colour(places.x(x), places.y(x)));
            // Four full bytes mean that four pixels really remain, so they can be stored without a
            // mask and without reading what is below.
            if (four == ~0u && covers) store(row(y) + x, colour);
            else lay(row(y) + x, thinner(colour, Pixels{four, four >> 8, four >> 16, four >> 24} & 255), brush.glow);
        }
    }
}

// Expects premultiplied pixels, as `lay` takes them unchanged when the tint is plain.
void Painter::put(const Bitmap& picture, Vec4 tint, int x, int y) {
    const int left = std::max(0, x), right = std::min(sheet_.width, x + picture.width);
    const bool plain = tint == Vec4(1);
    for (int at = std::max(painted_.y, y); at < std::min(painted_.y + painted_.h, y + picture.height); ++at) {
        // The picture's rows run from the top and the sheet's from the bottom, so row `y` takes
        // the picture's last one.
        const uint8_t* from = &picture.rgba[size_t(picture.height - 1 - (at - y)) * size_t(picture.width) * 4];
        // With nothing painted yet there is nothing to blend with.
        if (clear_ && plain) {
            if (right > left) std::memcpy(row(at) + left, from + (left - x) * 4, size_t(right - left) * 4);
            continue;
        }
        for (int pixel = left; pixel < right; pixel += 4) {
            const int count = std::min(4, right - pixel);
            // Starts at zero so that pixels beyond `count` stay empty and leave the sheet
            // unchanged.
            Pixels four{};
            std::memcpy(&four, from + (pixel - x) * 4, size_t(count) * 4);
            if (!shows(four)) continue;
            if (!plain) {
                const auto part = [&](int shift, float share) {
                    // Colours are multiplied by the tint's alpha too, to stay premultiplied: a red
                    // of 200 with a tint of red 0.5 and alpha 0.5 becomes 50.
                    return byteOf(__builtin_convertvector(Whole(four >> shift & 255), Four) / 255 * share) << shift;
                };
                four = part(0, tint.r * tint.a) | part(8, tint.g * tint.a) | part(16, tint.b * tint.a) | part(24, tint.a);
            }
            lay(row(at) + pixel, four, false);
        }
    }
    clear_ = false;
}
}  // namespace engine
