#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// The rules of war gems as the tables state them. A gem's id is its family's and its level: 12000103 is the third of 12000100.
namespace warGemltCtrl {
struct Family {
    ItemId family = 0;
    int colour = 0;               // gWarGemColor
    int64_t effect = 0;           // gBuffEffect
    std::vector<int64_t> values;  // by level
    COLUMNS(family, colour, effect, values)
};
const std::vector<Family>& families();
constexpr ItemId familyOf(ItemId gem) { return gem / 100 * 100; }
constexpr int levelOf(ItemId gem) { return int(gem % 100); }
const Family* gemFamily(ItemId gem);  // null for what is no gem
int highestLevel();

bool isEnchantedItem(ItemId id);                          // an enchanting stone
ItemId getGemMaterialIDAfterMerge(ItemId gem);            // what it merges into, 0 for a gem of the highest level
std::vector<ItemStack> getGemMaterialList(ItemId toMid);  // what merging into that gem takes
std::optional<int64_t> getGemMaterialCount(ItemId toMid, ItemId gem);
std::optional<int64_t> getGemDismantle(ItemId gem);  // mithril for taking it out of the active panel
int getGemQuality(ItemId gem);                       // gQualityDef

// --- Holes: three on each level of the panel's tree. They are numbered from 1, level by level.

inline constexpr int holeLevels = 11, holesOnLevel = 3, holeCount = holeLevels * holesOnLevel;
struct Hole {
    int lv = 0, idx = 1;
    constexpr int number() const { return lv * holesOnLevel + idx; }
    constexpr bool exists() const { return 0 <= lv && lv < holeLevels && 1 <= idx && idx <= holesOnLevel; }
    static constexpr Hole numbered(int number) { return {(number - 1) / holesOnLevel, (number - 1) % holesOnLevel + 1}; }
};
int firstColour(Hole hole);                                     // until it is changed
const std::vector<int64_t>& getGemHoleChange(int lv, int idx);  // the colours that it can take

// --- Enchantments

inline constexpr int enchantedSlots = 3;  // of a hole
struct EnchantedCfg {
    int64_t enchantmentID = 0;
    int amount = 1;         // grade
    std::string stoneName;  // text key
    int index = 0;          // its place in the totals
};
std::optional<EnchantedCfg> getEnchantedCfg(int64_t enchantmentID, int amount);
int getEnchantedColor(int64_t enchantmentID);  // gWarGemColor, -1 for an unknown one
std::vector<int64_t> enchantmentsOf(int colour);
const std::vector<int64_t>& gradeWeights();  // how often a stone draws each grade
ItemId stoneOf(int colour);
struct EnchantedValue {
    int64_t type = 0, value = 0;  // gBuffEffect
    int kind = 0;                 // 1: tenths of a percent, 2: a plain number
};
EnchantedValue enchantedValue(int64_t enchantmentID, int amount, int level);

int slotGemLevel(int slot);  // the gem level from which the slot counts
struct StrengthStep {
    int64_t lv = 0, expend = 0;  // essence to the next level
    int starlv = 0;              // stars of the Miracle that this takes
    COLUMNS(lv, expend, starlv)
};
const std::vector<StrengthStep>& strengthSteps();  // by level, from 1
/// How strong enchantments can be with so many stars of the Miracle.
int unlockedEnchantment(int stars);
/// What the next levels cost one after the other, as far as essence and stars allow.
std::vector<int64_t> affordableSteps(int level, int64_t essence, int stars);
}  // namespace warGemltCtrl
