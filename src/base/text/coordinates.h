#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/records/tile.h"

/// "X:304 Y:300", as places are written everywhere.
std::string coordinatesText(Tile tile);

/// A place on the world map that a player wrote in a text.
struct TextCoordinate {
    std::optional<int64_t> k;  // the kingdom, if it stands there
    int x = 0, y = 0;
    bool operator==(const TextCoordinate&) const = default;
};
/// All places of the first of these forms that the text has: "K:1 X:2 Y:3", "X:2 Y:3", "Y:3 X:2", "2:3". The last may also be the hour of
/// a meeting, so it counts only where no letters name a place; times such as 12:30:45 are none. With a limit a coordinate goes no further.
std::vector<TextCoordinate> VeskDGetCoordinateFromText(std::string_view text, std::optional<int> limitX = {},
                                                       std::optional<int> limitY = {});

/// The first place in a text that the chat makes a link of, and the letters that name it. The forms are the same, but only the first text
/// that has one counts, a time too: behind "12:30:45" no "2:3" is looked for.
struct WrittenCoordinate {
    size_t begin = 0, end = 0;
    TextCoordinate place;
};
std::optional<WrittenCoordinate> findCoordinateInChat(std::string_view text, int limit);
