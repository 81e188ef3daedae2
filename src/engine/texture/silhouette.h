#pragma once
#include "engine/render/batch.h"

namespace engine {
/// Where a painted picture has anything to show; its `hold` points to this. Half of a building's box is air, and drawing air costs as
/// much as drawing walls.
struct Silhouette {
    std::vector<Rect> bands;  // one above the other, in shares of the picture's `uv`; none: all of it
};

/// Of pixels, rows from the lowest up, that lie at `place` in a picture that is otherwise clear.
Silhouette silhouetteOf(const uint8_t* rgba, const PixelRect& place, Size whole);
}  // namespace engine
