#pragma once
#include "engine/texture/atlas.h"
#include "engine/texture/painter.h"

namespace engine {
/// A frame written down, shape by shape, to be painted on any thread.
struct Sketch {
    Sheet sheet;
    std::vector<std::function<void(Painter&)>> strokes;
};
/// Begins to paint it. It stands in its cell by the end of finishPictures(); until then `hold` is kept.
void beginPicture(Sketch sketch, const Cell& cell, std::shared_ptr<const void> hold);
}  // namespace engine
