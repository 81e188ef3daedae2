#pragma once
#include <optional>
#include <string>
#include <vector>

#include "app/records/itemStack.h"

/// What the tables say of the masteries of buildings.
namespace specializationRead {
struct Entry {
    int64_t building = 0, mastery = 0;
    int order = 0;
};
std::vector<Entry> getMasteryList();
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
std::string getStartIcon(int lv);
std::string getBuffIcon(int64_t buffId);
std::string getBuffDesBase(int64_t buffId);
inline std::string getSkillPopViewBuffDes(int64_t buffId) { return getBuffDesBase(buffId); }
}  // namespace specializationRead
