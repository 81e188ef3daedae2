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

/// Around what shows in these rows, counted from the lowest.
PixelRect boundsOf(const Bitmap& picture, int fromRow, int toRow) {
    PixelRect bounds;
    for (int y = fromRow; y < toRow; ++y) {
        const uint8_t* row = &picture.rgba[size_t(picture.height - 1 - y) * size_t(picture.width) * 4];
        int left = 0, right = picture.width;
        while (left < right && !shows(row + left * 4)) ++left;
        while (left < right && !shows(row + (right - 1) * 4)) --right;
        bounds = bounds.with({left, y, right - left, 1});
    }
    return bounds;
}
}  // namespace

Silhouette silhouetteOf(const Bitmap& picture, int x, int y, Size whole) {
    Silhouette silhouette;
    if (picture.height < leastHeight) return silhouette;
    for (int low = 0; low < int(whole.h); low += bandHeight) {
        // Filtering spreads each pixel to its neighbours.
        const PixelRect shown = boundsOf(picture, std::max(0, low - y - 1), std::min(picture.height, low + bandHeight - y + 1));
        const PixelRect around{x + shown.x - 1, y + shown.y - 1, shown.w + 2, shown.h + 2};
        const PixelRect band = around.cut({0, low, int(whole.w), std::min(bandHeight, int(whole.h) - low)});
        if (!shown.empty() && !band.empty())
            silhouette.bands.push_back({band.x / whole.w, band.y / whole.h, band.w / whole.w, band.h / whole.h});
    }
    return silhouette;
}
}  // namespace engine
