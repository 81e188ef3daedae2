#pragma once
#include <cstdint>
#include <optional>

/// A tile of a kingdom's map, counted from 0.
struct Tile {
    int x = 0, y = 0;
    bool operator==(const Tile&) const = default;
};

/// A place on the map, and what the player may then do there.
struct MapTarget {
    /// What he looks for a place for.
    struct Lay { int64_t buildClassID = 0; std::optional<int64_t> leagueFlag; int64_t allianceResourceBid = 0, allianceResourceIiD = 0; };

    std::optional<int64_t> kingdomID;  // default: his own map
    std::optional<Tile> tilePoint;     // default: the player's city
    bool isSelected = false;           // as if it had been tapped
    int layInstance = 0;               // worldMapLayInstanceTypeDef, 0: nothing to place
    Lay layInstanceData;
};
