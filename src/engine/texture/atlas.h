#pragma once
#include "engine/render/batch.h"

namespace engine {
/// Room for one picture in a shared texture, or in one of its own when it is large.
struct Cell {
    Ref<Texture> texture;
    PixelRect area;
    Rect uv() const;           // lower edge first, as painted
};
Cell takeCell(int width, int height);
const Texture* sharedTexture();
}  // namespace engine
