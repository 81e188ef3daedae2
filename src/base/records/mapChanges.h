#pragma once
#include <cstdint>

/// Something came, changed or went on that map.
struct MESSAGE_WORLD_MAP_OBJECTS_CHANGED { int64_t mapId = 0; };
/// The player's city stands on another tile, perhaps of another map.
struct MESSAGE_WORLD_MAP_CITY_MOVED {};
/// Other things have come into sight: worldMapView::sight().
struct MESSAGE_WORLD_MAP_SIGHT_CHANGED {};
/// The menu of a tile has come or gone.
struct MESSAGE_WORLD_MAP_MENU_TOGGLED { bool isOpen = false; };
/// What a battlefield announces to those who fight on it.
struct MESSAGE_WORLD_MAP_WAR_NEWS {
    enum class Kind { AreaOpen, BossComing, BossHere, BossBeaten };
    Kind kind = Kind::AreaOpen;
    int bossClassID = 0;  // gBossType
};
