#pragma once
#include <string_view>

namespace gArenaBattleType { inline constexpr int ARENA_LOCAL = 1, AREAN_GLOBAL = 2, RAIDER_LOST_ARK = 3, STAR_ENERGY_CUBE = 4; }
/// The arena's field in what the server sends.
constexpr std::string_view gArenaBattleStrType(int battleType) {
    if (battleType == gArenaBattleType::ARENA_LOCAL) return "localArena";
    if (battleType == gArenaBattleType::AREAN_GLOBAL) return "globalArena";
    return "";
}
/// What an arena has to tell. Of two the greater shows.
namespace gArenaTipEnum { inline constexpr int haveAttackChange = 1, underAttackAndWin = 2, rankFall = 3, haveReward = 4; }
