#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/itemStack.h"

/// In the order in which the list shows them. `upgrading` is laid over the four of a mastery in force while its level rises.
enum class MASTERY_STATE { upgrading, canUpgradeAndStars, canStars, canLock, canUpgrade, normal, invalid, lock };

/// What the tables say of the masteries of buildings.
namespace specializationRead {
struct Entry {
    int64_t building = 0, mastery = 0;
    int order = 0;
};
std::vector<Entry> getMasteryList();
struct Standing {
    MASTERY_STATE state = MASTERY_STATE::lock;
    int sortWeight = 0;  // above 0; the lightest come first
};
Standing getMasteryState(int64_t bid, int64_t mid);  // of the player's
/// The building whose level a mastery goes by: its own; for the hall, which has no levels, the castle.
int64_t getRatedBuilding(int64_t bid);
inline constexpr int skillSlots = 3, highestSkillLevel = 10;
int64_t getMasteryID(int64_t bid);  // 0 for a building without one
int64_t getBuildID(int64_t mid);
int getMasteryMaxLv(int64_t bid);                // 0 for a building without one
int getCondBuildingLv(int64_t bid, int lv = 0);  // level that the building needs; 0: to unlock
int64_t getCondTime(int64_t bid, int lv);        // s
std::vector<ItemStack> getCosts(int lv);
int64_t getResetCost(int stars);  // gold
int64_t getMasteryFighting(int64_t bid, int lv);
int64_t getMasteryBuffID(int64_t mid, int slot);  // 1 to 3
struct Buff {
    int64_t effect = 0, value = 0;
};  // of each star, per mille
std::optional<Buff> getBuff(int64_t buffId);
std::string getMasteryBuffValue(int64_t mid, int64_t buffId, int lv);
std::vector<std::string> getMasteryBuffInfo(int64_t mid, int64_t buffId);  // of each level

std::string getMasteryName(int64_t bid);
std::string getBuildIcon(int64_t bid);
std::string getUpgradeViewBg(int64_t bid);
std::string getStartIcon(int lv);
std::string getBuffIcon(int64_t buffId);
std::string getBuffDesBase(int64_t buffId);
inline std::string getSkillPopViewBuffDes(int64_t buffId) { return getBuffDesBase(buffId); }
}  // namespace specializationRead
