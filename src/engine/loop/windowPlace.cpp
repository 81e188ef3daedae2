#include "engine/loop/windowPlace.h"

#include "engine/store/settings.h"

namespace engine {
static constexpr std::string_view setting = "System:window~table";
static SDL_Point opened{0, 0};  // how large it was made for this display

std::optional<WindowPlace> leftWindowPlace() {
    const Value left = getSetting<Value>(setting).value_or(Value{});
    const auto number = [&](std::string_view name) { return int(std::clamp<int64_t>(left.value(name, int64_t{0}), -100'000, 100'000)); };
    WindowPlace place{{number("x"), number("y"), number("w"), number("h")}, left.value("maximized", false)};
    SDL_Rect& area = place.area;
    if (area.w <= 0 || area.h <= 0) return {};
    const SDL_Point title{area.x + area.w / 2, area.y};
    SDL_Rect room = area;  // of the display where it was, else of the first
    for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i)
        if (SDL_Rect display; SDL_GetDisplayUsableBounds(i, &display) == 0 && (i == 0 || SDL_PointInRect(&title, &display))) room = display;
    room.h -= std::clamp(number("above"), 0, room.h / 2);  // the frame's title
    const double share = std::min({1., double(room.w) / area.w, double(room.h) / area.h});
    area.w = std::clamp(int(area.w * share), std::min(leastWindow.x, room.w), room.w);
    area.h = std::clamp(int(area.h * share), std::min(leastWindow.y, room.h), room.h);
    opened = {area.w, area.h};
    area.x = std::clamp(area.x, room.x, room.x + room.w - area.w);
    area.y = std::clamp(area.y, room.y, room.y + room.h - area.h);
    return place;
}

void keepWindowPlace(SDL_Window* window) {
    const bool isMaximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
    Value place = getSetting<Value>(setting).value_or(Value{});
    place.set("maximized", isMaximized);
    if (!isMaximized) {  // else it gets back the area that it had before
        int x = 0, y = 0, w = 0, h = 0, above = 0, left = 0;
        SDL_GetWindowPosition(window, &x, &y), SDL_GetWindowSize(window, &w, &h);
        SDL_GetWindowBordersSize(window, &above, &left, nullptr, nullptr);  // a new window is placed by its frame
        for (const auto& [name, value] : {std::pair("x", x - left), {"y", y - above}, {"above", above}}) place.set(name, value);
        if (w != opened.x || h != opened.y) place.set("w", w), place.set("h", h);  // else a larger display has room for what he chose
    }
    setSetting(setting, place);
}
}  // namespace engine
