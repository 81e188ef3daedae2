#pragma once
#include <SDL.h>

namespace engine {
/// Where the player left his window, and how large; it is kept with his settings.
struct WindowPlace {
    SDL_Rect area;
    bool isMaximized = false;
};
/// Nothing when he never had one. Where its title would be on no display, as after one was taken away, it is centred.
std::optional<WindowPlace> leftWindowPlace();
void keepWindowPlace(SDL_Window* window);
}  // namespace engine
