#pragma once
#include "engine/render/batch.h"
#include "engine/texture/symbols.h"

namespace engine {
/// Where a painted picture has anything to show; its `hold` points to this. Half of a building's box is air, and drawing air costs as
/// much as drawing walls.
struct Silhouette {
    std::vector<Rect> bands;  // one above the other, in shares of the picture's `uv`; none: all of it
};

/// The silhouette of a picture whose lower left pixel lies at (x, y) of one that is otherwise clear.
Silhouette silhouetteOf(const Bitmap& picture, int x, int y, Size whole);
}  // namespace engine
