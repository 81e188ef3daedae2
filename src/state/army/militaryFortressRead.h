#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

/// What the tables say of the military fortress: four fortresses, each for heroes of one class, with two camps (gMilitaryCampType) each.
/// Factors are per mille.
namespace militaryFortressRead {
inline constexpr int fortessCount = 4;

std::string getFortessTitle(int fortessType);  // a text key
std::string getFortessIcon(int fortessType);
std::string getCampTitle(int campType);  // a text key
/// The gArmyClass whose heroes serve there.
inline int getArmyClass(int fortessType) { return fortessType; }

/// One buff for each place of that camp.
const std::vector<int64_t>& getBuffConfig(int campType, int fortessType);
struct TitleAndValue {
    std::string title, value, icon;
};
TitleAndValue getTitleAndValueStr(int64_t buffId, int64_t value);
int64_t getBuffLimit(int64_t buffId);   // of a sum; 0: none
int64_t getBuffEffect(int64_t buffId);  // gBuffEffect
int64_t getBuffBase(int64_t buffId);    // what a factor of 1000 gives

/// From the lower bound to one below the upper. The last of powers has none.
struct Band {
    int addition = 0;
    int64_t lower = 0;
    std::optional<int64_t> upper;
};
using Bands = std::vector<Band>;
std::map<int, int> rarityModulus(int campType);  // by gHeroRarity; 0: that rarity adds nothing
std::map<int, Bands> lvModulus(int campType);
std::map<int, Bands> powerModulus(int campType);
int getRarityModulus(int campType, int rarity);
int getLvModulus(int campType, int rarity, int level);
int getPowerModulus(int campType, int rarity, int64_t power);
}  // namespace militaryFortressRead
