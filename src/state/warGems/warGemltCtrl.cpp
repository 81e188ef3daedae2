/*
 * Looks up the fixed rules of war gems in tables that are read by key: what a gem is and merges
 * into, which colours a hole can take, what an enchantment is worth and what strengthening costs.
 * It keeps no player state, so callers pass in stars and essence themselves. Gem questions go
 * through gemFamily(), which settles whether an id is a gem at all, and the rest follows from the
 * id's arithmetic. Unknown ids yield null, zero, an empty result or -1 rather than an error.
 */
#include "state/warGems/warGemltCtrl.h"

#include <algorithm>

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "engine/store/table.h"

using namespace warGemltCtrl;

namespace {
constexpr ItemId firstStone = 13000001;  // of white holes; the other colours follow

/// A level of every family.
struct GemLevel {
    int64_t lv = 0, copies = 0, removal = 0;  // copies that merge into the next level; none at the top
    int quality = 0;
    COLUMNS(lv, copies, removal, quality)
};

struct HoleRow {
    int64_t hole = 0;
    int colour = 0;
    std::vector<int64_t> change;
    COLUMNS(hole, colour, change)
};

struct Enchantment {
    int64_t enchantmentID = 0, effect = 0;
    int colour = 0, kind = 1;
    std::vector<int64_t> amounts;  // by grade, at strength 1
    COLUMNS(enchantmentID, colour, effect, kind, amounts)
};

struct Slot {
    int64_t slot = 0;
    int gemlv = 0;
    COLUMNS(slot, gemlv)
};

struct MiracleStar {
    int64_t id = 0;
    int unlockedenchantment = 0;
    COLUMNS(id, unlockedenchantment)
};

const engine::Table<Family> gemFamilies("gemFamilies");
const engine::Table<GemLevel> gemLevels("gemLevels");
const engine::Table<HoleRow> holes("gemHoles");
const engine::Table<Enchantment> enchantments("enchantments");
const engine::Table<Slot> slots("enchantment_stone_level");
const engine::Table<StrengthStep> steps("enchantment_stone_intensify");
const engine::Table<MiracleStar> stars("buildingStars");

const GemLevel* levelRow(ItemId gem) { return gemFamily(gem) ? gemLevels.find(levelOf(gem)) : nullptr; }
const Enchantment* enchantment(int64_t id) { return enchantments.find(id); }
}  // namespace

// --- Gems

const std::vector<Family>& warGemltCtrl::families() { return gemFamilies.rows(); }
// The level is checked before the family, because familyOf() drops it: 12000100 has level 0 and is
// refused although its family exists. Callers may therefore use levelOf(gem) - 1 as an index once
// this returns a row.
const Family* warGemltCtrl::gemFamily(ItemId gem) {
    const auto& all = families();
    if (all.empty() || levelOf(gem) < 1 || levelOf(gem) > highestLevel()) return nullptr;
    return findIn(all, familyOf(gem), &Family::family);
}
// Counts rows instead of reading the greatest level, so the table must number its levels from 1
// without gaps.
int warGemltCtrl::highestLevel() { return int(gemLevels.rows().size()); }

bool warGemltCtrl::isEnchantedItem(ItemId id) { return idTypeOf(id) == gIDType::ENCHANTMENT_SCROLL; }
ItemId warGemltCtrl::getGemMaterialIDAfterMerge(ItemId gem) { return gemFamily(gem) && levelOf(gem) < highestLevel() ? gem + 1 : 0; }
std::vector<ItemStack> warGemltCtrl::getGemMaterialList(ItemId toMid) {
    // Both rows must exist. For a gem of level 1, toMid - 1 has level 0 and finds none, so nothing
    // merges into it. The copies stand in the row of the lower gem: 12000104 takes as many
    // 12000103 as row 3 says.
    const GemLevel* before = levelRow(toMid) ? levelRow(toMid - 1) : nullptr;
    return before ? std::vector<ItemStack>{{toMid - 1, before->copies}} : std::vector<ItemStack>{};
}
std::optional<int64_t> warGemltCtrl::getGemMaterialCount(ItemId toMid, ItemId gem) {
    for (const ItemStack& material : getGemMaterialList(toMid))
        if (material.id == gem) return material.count;
    return {};
}
std::optional<int64_t> warGemltCtrl::getGemDismantle(ItemId gem) {
    const GemLevel* row = levelRow(gem);
    return row ? std::optional(row->removal) : std::nullopt;
}
int warGemltCtrl::getGemQuality(ItemId gem) {
    const GemLevel* row = levelRow(gem);
    return row ? row->quality : 0;
}

// --- Holes

int warGemltCtrl::firstColour(Hole hole) {
    const HoleRow* row = holes.find(hole.number());
    return row ? row->colour : 0;
}
const std::vector<int64_t>& warGemltCtrl::getGemHoleChange(int lv, int idx) {
    static const std::vector<int64_t> none;
    // The place is checked before its number is used, since a wrong idx would land on another
    // hole: level 1, idx 5 gives 8, which is also level 2, idx 2.
    const HoleRow* row = Hole{lv, idx}.exists() ? holes.find(Hole{lv, idx}.number()) : nullptr;
    return row ? row->change : none;
}

// --- Enchantments

std::optional<EnchantedCfg> warGemltCtrl::getEnchantedCfg(int64_t enchantmentID, int amount) {
    const Enchantment* found = enchantment(enchantmentID);
    // Grades count from 1, so the length of amounts is the highest grade that the enchantment has.
    if (!found || amount < 1 || amount > std::ssize(found->amounts)) return {};
    return EnchantedCfg{enchantmentID, amount, "item_name_" + std::to_string(stoneOf(found->colour)), int(enchantmentID)};
}
int warGemltCtrl::getEnchantedColor(int64_t enchantmentID) {
    const Enchantment* found = enchantment(enchantmentID);
    return found ? found->colour : -1;
}
std::vector<int64_t> warGemltCtrl::enchantmentsOf(int colour) {
    std::vector<int64_t> found;
    for (const Enchantment& each : enchantments.rows())
        if (each.colour == colour) found.push_back(each.enchantmentID);
    return found;
}
const std::vector<int64_t>& warGemltCtrl::gradeWeights() {
    static const std::vector<int64_t> weights{60, 30, 10};
    return weights;
}
// The colour's number is part of the item id: colour 2 takes stone 13000003. Renumbering colours
// would shift the stones.
ItemId warGemltCtrl::stoneOf(int colour) { return firstStone + colour; }

/// Each strength level adds a tenth of what the first one gives.
EnchantedValue warGemltCtrl::enchantedValue(int64_t enchantmentID, int amount, int level) {
    const Enchantment* found = enchantment(enchantmentID);
    if (!found || amount < 1 || amount > std::ssize(found->amounts)) return {};
    // Multiplies before dividing, and the division drops the remainder: an amount of 25 gives 25
    // at level 1, 25 * 11 / 10 = 27 at level 2 and 30 at level 3. Levels below 1 count as 1.
    return {found->effect, found->amounts[size_t(amount - 1)] * (9 + std::max(1, level)) / 10, found->kind};
}

int warGemltCtrl::slotGemLevel(int slot) {
    const Slot* row = slots.find(slot);
    // A slot without a row asks for one level more than any gem has, so it stays without effect.
    return row ? row->gemlv : highestLevel() + 1;
}
const std::vector<StrengthStep>& warGemltCtrl::strengthSteps() { return steps.rows(); }

int warGemltCtrl::unlockedEnchantment(int starLv) {
    const MiracleStar* row = stars.find(BUILDID::MIRACLE * 1000 + starLv);
    return row ? row->unlockedenchantment : 0;
}

// The costs are running totals, so entry n - 1 is the whole price of n levels and the size is how
// many can be had. From level 1, with steps of 10, 20 and 30 before the last level and 35 essence,
// the result is 10, 30, provided that the stars suffice.
std::vector<int64_t> warGemltCtrl::affordableSteps(int level, int64_t essence, int stars) {
    std::vector<int64_t> costs;
    int64_t sum = 0;
    for (size_t next = size_t(std::max(1, level)); next < strengthSteps().size(); ++next) {  // the last level leads nowhere
        const StrengthStep& step = strengthSteps()[next - 1];
        sum += step.expend;
        // Stops at the first step out of reach, because later levels can't be had without it.
        if (step.starlv > stars || sum > essence) break;
        costs.push_back(sum);
    }
    return costs;
}
