#pragma once
#include <SDL.h>

#include "engine/scene/node.h"

namespace engine {
/// Where the player left his window, and how large; it is kept with his settings.
struct WindowPlace {
    SDL_Rect area;
    bool isMaximized = false;
};
/// Half the lowest screen. Smaller, nothing could be read or hit.
constexpr SDL_Point leastWindow{320, int(lowestScreen + 1) / 2};
/// Nothing when he never had one. All of it is on a display, also after the one where it was has gone; on a smaller one it keeps its shape.
std::optional<WindowPlace> leftWindowPlace();
void keepWindowPlace(SDL_Window* window);
}  // namespace engine
