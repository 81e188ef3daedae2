#pragma once
#include <SDL.h>

namespace engine {
/// Where the player left his window, and how large; it is kept with his settings.
struct WindowPlace {
    SDL_Rect area;
    bool isMaximized = false;
};
/// Nothing when he never had one. All of it is on a display, also after the one where it was has gone.
std::optional<WindowPlace> leftWindowPlace();
void keepWindowPlace(SDL_Window* window);
}  // namespace engine
