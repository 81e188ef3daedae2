#pragma once
#include "engine/render/batch.h"

namespace engine {
/// Room for one picture in a shared texture, or in one of its own when it is large.
struct Cell {
    Ref<Texture> texture;
    PixelRect area;
    Rect uv() const;  // lower edge first, as painted
};
/// Larger ones get a texture of their own.
bool fitsShared(int width, int height);
/// Nothing when the shared textures are full and `grow` is false.
std::optional<Cell> takeCell(int width, int height, bool grow = true);
void giveBack(const Cell& cell);  // to be painted over
/// What is or will be painted in a cell, without the clear edge of one pixel around it. The last copy gives the cell back.
Picture pictureIn(const Cell& cell);
/// `part` counts from the cell's corner. With the edge around it, where an earlier picture may have been, it goes beyond the cell.
void fillCell(const Cell& cell, const PixelRect& part, const uint32_t* pixels);
/// Moves pictures out of the shared textures into new ones, side by side. The old ones go as soon as nothing else has room there. Only
/// between two frames.
void packCells(std::vector<Cell*> cells);
size_t atlasBytes();
constexpr size_t atlasPageBytes = 4 << 20;
const Texture* sharedTexture();
}  // namespace engine
