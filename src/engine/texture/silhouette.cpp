#include "engine/texture/silhouette.h"

#include <cstring>

namespace engine {
namespace {
constexpr int bandHeight = 20, leastHeight = 3 * bandHeight;  // pixels

bool shows(const uint8_t* pixel) {
    constexpr uint32_t aboveFaint = 0xfefefefe;
    uint32_t channels;
    std::memcpy(&channels, pixel, sizeof channels);
    return channels & aboveFaint;
}

/// Around what shows in these rows.
PixelRect boundsOf(const uint8_t* rgba, int width, int fromRow, int toRow) {
    PixelRect bounds;
    for (int y = fromRow; y < toRow; ++y) {
        const uint8_t* row = rgba + size_t(y) * size_t(width) * 4;
        int left = 0, right = width;
        while (left < right && !shows(row + left * 4)) ++left;
        while (left < right && !shows(row + (right - 1) * 4)) --right;
        bounds = bounds.with({left, y, right - left, 1});
    }
    return bounds;
}
}  // namespace

Silhouette silhouetteOf(const uint8_t* rgba, const PixelRect& place, Size whole) {
    Silhouette silhouette;
    if (place.h < leastHeight) return silhouette;
    for (int low = 0; low < int(whole.h); low += bandHeight) {
        // Filtering spreads each pixel to its neighbours.
        const PixelRect shown = boundsOf(rgba, place.w, std::max(0, low - place.y - 1), std::min(place.h, low + bandHeight - place.y + 1));
        const PixelRect around{place.x + shown.x - 1, place.y + shown.y - 1, shown.w + 2, shown.h + 2};
        const PixelRect band = around.cut({0, low, int(whole.w), std::min(bandHeight, int(whole.h) - low)});
        if (!shown.empty() && !band.empty())
            silhouette.bands.push_back({band.x / whole.w, band.y / whole.h, band.w / whole.w, band.h / whole.h});
    }
    return silhouette;
}
}  // namespace engine
