#pragma once
#include <span>
#include <string_view>

/// Art of the player's city: castle, walls, turrets, troop buildings and decorations.
namespace FACTION_TYPE { inline constexpr int FACTION_NORMAL = 1, FACTION_BYZANTINE = 2; }

/// The faction's part of art names; the normal one has none.
constexpr std::string_view FACTION_ALIAS(int faction) { return faction == FACTION_TYPE::FACTION_BYZANTINE ? "byzantine" : ""; }

/// What is added to the picture ids of the faction's models.
constexpr int FACTION_MODEL_IMGID_OFFSET(int faction) { return faction == FACTION_TYPE::FACTION_BYZANTINE ? 100 : 0; }

/// Sheet of the soldiers on the world map, the same for both factions.
inline constexpr std::string_view FACTION_WORLD_SOLIDER_IMAGE_SETS = "FrameAnimation/worldMapSolider";

/// How the names of the city's background sheets begin.
constexpr std::string_view FACTION_CITY_BG_PRELOAD(int faction) {
    return faction == FACTION_TYPE::FACTION_BYZANTINE ? "MainCity/mainCityBZTHall_" : "MainCity/mainCityBGHall_";
}

/// Sheets that are loaded before the city is shown, in order.
struct FactionSheet {
    std::string_view name, format = "";
};
std::span<const FactionSheet> FACTION_COMM_PRELOAD(int faction);
