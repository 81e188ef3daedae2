#pragma once
#include "engine/render/damage.h"

namespace engine {
/// Draws what can be seen of a batch within the damaged areas, over `background`, in as few calls as possible; says how many.
int render(const Batch& batch, const Damage& damage, Vec4 background);
/// Fills an area of a framebuffer.
void clear(uint32_t framebuffer, const PixelRect& area, Vec4 colour);
/// Copies an area of one into another, and fits it to its place there.
void copy(uint32_t from, const PixelRect& area, uint32_t to, const PixelRect& into);
/// Gives back the room for masks when no clip has needed any for a while.
void restMasks();
}  // namespace engine
