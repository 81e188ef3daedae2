#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/store/columns.h"

/// The boosts of a city as its screen tells of them. Effects are gBuffEffect.
namespace cityEffectInfoRead {
std::vector<int64_t> getList();  // those that items give, in the order of the screen

/// The same effect has other words as a present for new lords, and as an achievement of the kingdom, where its buff tells them apart.
enum Kind { OfItems = 0, OfNewPlayers = 1, OfAchievements = 2 };
std::string getName(int64_t effect, Kind kind = OfItems, int64_t buffID = 0);
std::string getDes(int64_t effect, Kind kind = OfItems, int64_t buffID = 0);
std::string getTip(int64_t effect);
std::string getIcon(int64_t effect, Kind kind = OfItems, int64_t buffID = 0);
int getQuaitly(int64_t effect, Kind kind = OfItems, int64_t buffID = 0);
int getClashType(int64_t effect);  // of one type only one runs

/// What the winners of the conquest war have for a while.
struct WinnerEffect {
    std::string icon, name, des;  // the last two are keys
    int iconBg = 0;               // the level of its frame
    int64_t effect = 0, value = 0;

    COLUMNS(icon, name, des, iconBg, effect, value)
};
const std::vector<WinnerEffect>& getKingBattleInfoInfo();
}  // namespace cityEffectInfoRead
