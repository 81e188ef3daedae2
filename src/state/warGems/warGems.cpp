/*
 * Keeps a lord's war gems: it changes panels, holes and enchantments, and feeds their effects into
 * his sums. Gems of the active panel have left the bag, while other panels are plans that hold
 * nothing, so only changes to the active one move gems through changeBag() or cost mithril. The
 * actions check first, then pay, then change WarGems and post messages for the interface. Hole
 * colours and enchantments belong to the hole and outlast a change of panel. Followers of stock
 * and city mark new items and hand out the first gems.
 */
#include "state/warGems/warGems.h"

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/warGemDef.h"
#include "base/lists.h"
#include "base/records/heroes.h"
#include "base/records/items.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/commonCheck.h"
#include "state/constantRead.h"
#include "state/items/possessions.h"
#include "state/items/stockFollower.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/player/combinationCtrl.h"
#include "state/realm/postOnce.h"

using namespace warGemltCtrl;

namespace {
/// Between bag and panels: his own gems, so they are neither news nor spending.
void changeBag(Realm& realm, Uid lord, ItemId gem, int64_t count) {
    // A negative count takes gems out. There is no check here, so callers must have made sure that
    // the bag holds enough.
    realm.of<Holdings>(lord).add(gem, count);
    postOnceTo<MESSAGE_UI_WARGEM_DATA_BAG>(realm, lord);
}

ItemId gemIn(const WarGems::Panel& panel, Hole hole) { return valueIn(panel, hole.number()); }

// Gem 0 removes the entry instead of storing a zero, which keeps the rule that an empty hole is
// missing from the map. Code that walks a panel relies on it.
void put(WarGems::Panel& panel, Hole hole, ItemId gem) {
    if (gem) panel[hole.number()] = gem;
    else panel.erase(hole.number());
}

int miracleStars(const Realm& realm, Uid lord) {
    const BuildCell* miracle = realm.read<City>(lord).highest(BUILDID::MIRACLE);
    return miracle ? miracle->starLv : 0;
}

bool isUsablePanel(const Realm& realm, Uid lord, int64_t index) {
    // The range is tested first, so lordLevelFor() is asked only about panels from 1 to mostSets.
    return 1 <= index && index <= combinationCtrl::mostSets && lordLevelOf(realm, lord) >= combinationCtrl::lordLevelFor(index);
}

// Nothing is spent on a refusal, and callers return the error before they touch any gems. A price
// of 0 passes without a spending.
ErrCode payMithril(Realm& realm, Uid lord, int64_t price) {
    if (countOf(realm, lord, gIDDef::MITHRIL) < price) return gErrDef::Err_RESOUCH_NOT_REACH;
    if (price > 0) spend(realm, lord, {{gIDDef::MITHRIL, price}});
    return gErrDef::Err_None;
}

// --- Where gems come from, and what they do

const StockFollower gemsCome(gIDType::WAR_STONE, [](Realm& realm, Uid lord, ItemId gem, int64_t change) {
    // Only an increase is news. Losses still refresh the bag.
    if (change > 0) realm.of<WarGems>(lord).unseen.insert(gem);
    postOnceTo<MESSAGE_UI_WARGEM_DATA_BAG>(realm, lord);
});
const StockFollower stonesCome(gIDType::ENCHANTMENT_SCROLL, [](Realm& realm, Uid lord, ItemId stone, int64_t change) {
    if (change > 0) realm.of<WarGems>(lord).unseen.insert(stone);
    postOnceTo<MESSAGE_UI_WARGEM_DATA_BAG>(realm, lord);
    // Carries the count that he has now, not the change.
    realm.postTo(lord, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK{{{stone, countOf(realm, lord, stone)}}});
});
/// Its id stands in no range: it shares its kind with other currencies.
const StockFollower essenceComes(idTypeOf(gIDDef::STRONG_ESSENCE), [](Realm& realm, Uid lord, ItemId id, int64_t) {
    if (id == gIDDef::STRONG_ESSENCE) postOnceTo<MESSAGE_UI_WARGEM_REFREASH_ESSENCE>(realm, lord);
});

/// A smithy that stands brings the first gems: one for the hole to which the guide leads, others to merge and to choose from.
const AfterChange<City> firstGems([](Realm& realm, Uid lord) {
    if (realm.read<WarGems>(lord).hasFirstGems) return;
    const BuildCell* smithy = realm.read<City>(lord).highest(BUILDID::BLACK_SMITH);
    // A first smithy still under construction doesn't count, but one of level 1 or more in another
    // state does.
    if (!smithy || smithy->lv < 1 || smithy->state == BUILD_STATE::BUILDING) return;
    realm.of<WarGems>(lord).hasFirstGems = true;
    gain(realm, lord, {{12000101, 2}, {12000501, 2}, {12000301, 1}, {12000701, 1}});
});

const EffectSource inlaid([](const Realm& realm, Uid lord, EffectSum& sum) {
    const WarGems& gems = realm.read<WarGems>(lord);
    const WarGems::Panel& panel = gems.panel(gems.active);
    // gemFamily() has bounded the level, so the index can't fall below 0. Each family must state a
    // value for every level in gemLevels, though.
    for (const auto& [number, gem] : panel)
        if (const Family* family = gemFamily(gem)) sum.add(gBuffSource::WAR_GEM, family->effect, family->values[size_t(levelOf(gem) - 1)]);
    if (gems.enchanted.empty() || !commonCheck::isOn("WAR_ENCHANTED")) return;
    for (const auto& [number, slots] : gems.enchanted) {
        const Hole hole = Hole::numbered(number);
        for (const auto& [slot, enchantment] : slots) {
            const auto [effect, value, kind] = enchantedValue(enchantment.enchantmentID, enchantment.amount, enchantment.strengthenLv);
            // Enchantments stay stored when their hole loses its gem or changes colour, so whether
            // they count is decided anew here, against the active panel and the present colour.
            if (sum.wants(effect) && enchantmentCounts(enchantment, slot, gemIn(panel, hole), gemHoleColour(realm, lord, hole)))
                sum.add(gBuffSource::WAR_GEM, effect, value);
        }
    }
});
}  // namespace

const WarGems::Panel& WarGems::panel(int64_t index) const { return valueIn(panels, index); }

std::optional<GemEnchantment> WarGems::enchantmentIn(Hole hole, int slot) const {
    const auto slots = enchanted.find(hole.number());
    if (slots == enchanted.end() || !slots->second.contains(slot)) return {};
    return slots->second.at(slot);
}

// --- What there is

bool isGemHoleOpen(const Realm& realm, Uid lord, Hole hole) {
    // exists() comes first, so a level outside the tree is refused whatever the Miracle has
    // reached. The Miracle's building level is turned into a war level before it is compared.
    return hole.exists() && buildLogic::transformBuildLvToWarLv(buildingLevelOf(realm, lord, BUILDID::MIRACLE)) >= hole.lv;
}

int gemHoleColour(const Realm& realm, Uid lord, Hole hole) {
    // Only changed holes have an entry in colours. The others fall back to the table.
    return valueIn(realm.read<WarGems>(lord).colours, hole.number(), firstColour(hole));
}

// A white hole takes gems of every colour, another one only its own. An id that is no gem fits
// nowhere, not even in white.
bool fitsGemHole(int colour, ItemId gem) {
    const Family* family = gemFamily(gem);
    return family && (colour == gWarGemColor::WHITE || colour == family->colour);
}

bool enchantmentCounts(const GemEnchantment& enchantment, int slot, ItemId gem, int holeColour) {
    // The gem must reach the level that the slot asks for, and the enchantment must have the
    // hole's colour. The gem's own colour plays no part, which matters in white holes.
    return gem && levelOf(gem) >= slotGemLevel(slot) && getEnchantedColor(enchantment.enchantmentID) == holeColour;
}

/// All that he has, in bag and panel.
static int64_t ownedGems(const Realm& realm, Uid lord, ItemId gem) {
    const WarGems& gems = realm.read<WarGems>(lord);
    // Gems of the active panel are no longer in the bag, so they are added. Plans aren't counted,
    // as they hold nothing.
    const auto inlaidGems = std::ranges::count_if(gems.panel(gems.active), [=](const auto& each) { return each.second == gem; });
    return countOf(realm, lord, gem) + inlaidGems;
}

WarGems::Panel panelInUse(const Realm& realm, Uid lord, int64_t index) {
    const WarGems& gems = realm.read<WarGems>(lord);
    WarGems::Panel panel = gems.panel(index);
    // These gems are really there, so nothing can be lacking.
    if (index == gems.active) return panel;
    std::map<ItemId, int64_t> planned;
    // Holes are walked by number, and the lower ones are served first: with two holes planned for
    // the same gem and one copy owned, the first keeps it and the second comes out empty.
    std::erase_if(panel, [&](const auto& each) { return ++planned[each.second] > ownedGems(realm, lord, each.second); });
    return panel;
}

std::map<ItemId, int64_t> gemsBeside(const Realm& realm, Uid lord, int64_t index) {
    const WarGems& gems = realm.read<WarGems>(lord);
    std::map<ItemId, int64_t> left;
    for (const Family& family : families())
        for (int level = 1; level <= highestLevel(); ++level)
            if (const int64_t count = countOf(realm, lord, family.family + level)) left[family.family + level] = count;
    // The active panel's gems have already left the bag, so the bag alone is what lies beside it.
    if (index == gems.active) return left;
    // For a plan, the active panel's gems count as free again and those that the plan would use
    // are taken off. With 1 in the bag, 2 in the active panel and 2 in the plan, 1 is left.
    for (const auto& [hole, gem] : gems.panel(gems.active)) ++left[gem];
    for (const auto& [hole, gem] : panelInUse(realm, lord, index)) --left[gem];
    // Drops used-up gems, so that contains() is enough to ask whether one is left.
    std::erase_if(left, [](const auto& each) { return each.second <= 0; });
    return left;
}

int64_t gemRemovalPrice(ItemId gem) {
    constexpr int64_t usual = 1000;
    return getGemDismantle(gem).value_or(usual);
}

int64_t gemPanelPrice(const Realm& realm, Uid lord, int64_t index) {
    const WarGems& gems = realm.read<WarGems>(lord);
    if (index == gems.active) return 0;
    const WarGems::Panel next = panelInUse(realm, lord, index);
    int64_t price = 0;
    // Compares hole by hole. A gem that stays in its hole is free, but one that the next panel has
    // in another hole is charged like any other removal. Filling empty holes costs nothing.
    for (const auto& [number, gem] : gems.panel(gems.active))
        if (gemIn(next, Hole::numbered(number)) != gem) price += gemRemovalPrice(gem);
    return price;
}

// --- Panels

void usePanel(Realm& realm, Uid lord, int64_t index) {
    if (index == realm.read<WarGems>(lord).active) return;
    // Worked out before the bag or the active index changes, since it depends on both.
    WarGems::Panel next = panelInUse(realm, lord, index);
    WarGems& gems = realm.of<WarGems>(lord);
    // Old gems go back before the new ones are taken, because the new panel may need the very same
    // copies. The other order could ask the bag for gems that it doesn't hold yet.
    for (const auto& [hole, gem] : gems.panel(gems.active)) changeBag(realm, lord, gem, 1);
    for (const auto& [hole, gem] : next) changeBag(realm, lord, gem, -1);
    // Stores the reduced panel, so planned gems that he lacked are gone from it for good.
    gems.panels[index] = std::move(next);
    gems.active = index;
    realm.postTo(lord, MESSAGE_UI_WARGEM_DATA{});
}

ErrCode activatePanel(Realm& realm, Uid lord, int64_t index) {
    if (index == realm.read<WarGems>(lord).active) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isUsablePanel(realm, lord, index)) return gErrDef::Err_PRECOND_NOT_REACH;
    // The price must be taken before usePanel(), as it is 0 once the panel is active.
    if (const ErrCode err = payMithril(realm, lord, gemPanelPrice(realm, lord, index))) return err;
    usePanel(realm, lord, index);
    return gErrDef::Err_None;
}

ErrCode clearPanel(Realm& realm, Uid lord, int64_t index) {
    if (index == realm.read<WarGems>(lord).active) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isUsablePanel(realm, lord, index)) return gErrDef::Err_PRECOND_NOT_REACH;
    // A plan holds no gems, so nothing returns to the bag and no mithril is due. That is why the
    // active panel is refused above.
    realm.of<WarGems>(lord).panels.erase(index);
    realm.postTo(lord, MESSAGE_UI_WARGEM_DATA{});
    return gErrDef::Err_None;
}

// --- Gems in holes

ErrCode moveGem(Realm& realm, Uid lord, int64_t index, Hole hole, GemMove move, ItemId gem) {
    const WarGems& before = realm.read<WarGems>(lord);
    if (!isUsablePanel(realm, lord, index) || !isGemHoleOpen(realm, lord, hole)) return gErrDef::Err_PRECOND_NOT_REACH;
    const ItemId old = gemIn(before.panel(index), hole);
    const bool isActive = index == before.active;
    // Mount needs an empty hole, while Dismount and Replace need a filled one. Dismount must come
    // without a gem, the other two with one. Replacing a gem by the same id is refused too, so
    // nobody pays for no change.
    if ((move == GemMove::Mount) != (old == 0) || (move == GemMove::Dismount) != (gem == 0) || old == gem)
        return gErrDef::Err_ILLEGAL_PARAMS;
    if (gem && !fitsGemHole(gemHoleColour(realm, lord, hole), gem)) return gErrDef::Err_ILLEGAL_PARAMS;
    // For a plan this includes gems that sit in the active panel, so the same copy can be planned
    // there as well.
    if (gem && !gemsBeside(realm, lord, index).contains(gem)) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    // Only a gem that is really inlaid costs mithril to remove. This is the last check that can
    // fail, so nothing has changed if it does.
    if (isActive && old)
        if (const ErrCode err = payMithril(realm, lord, gemRemovalPrice(old))) return err;
    put(realm.of<WarGems>(lord).panels[index], hole, gem);
    if (isActive && old) changeBag(realm, lord, old, 1);
    if (isActive && gem) changeBag(realm, lord, gem, -1);
    realm.postTo(lord, MESSAGE_UI_WARGEM_DATA_INLAY{});
    postOnceTo<MESSAGE_UI_WARGEM_DATA_BAG>(realm, lord);
    return gErrDef::Err_None;
}

// --- Merging

ErrCode mergeGems(Realm& realm, Uid lord, ItemId toMid, int64_t most) {
    const auto materials = getGemMaterialList(toMid);
    if (materials.empty()) return gErrDef::Err_ILLEGAL_PARAMS;
    int64_t times = most;
    // The scarcest material limits the number of merges, and `most` caps it: 10 gems at 3 copies
    // each give 3 merges, and 1 gem remains. Copies must not be 0 in any level row below the top,
    // or this would divide by zero.
    for (const ItemStack& material : materials) times = std::min(times, countOf(realm, lord, material.id) / material.count);
    if (times < 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    for (const ItemStack& material : materials) changeBag(realm, lord, material.id, -material.count * times);
    changeBag(realm, lord, toMid, times);
    return gErrDef::Err_None;
}

ErrCode mergeGemInHole(Realm& realm, Uid lord, Hole hole) {
    const WarGems& before = realm.read<WarGems>(lord);
    // An empty hole gives gem 0, which merges into nothing, so it is refused together with gems of
    // the highest level.
    const ItemId gem = gemIn(before.panel(before.active), hole), better = getGemMaterialIDAfterMerge(gem);
    if (!better) return gErrDef::Err_ILLEGAL_PARAMS;
    // If a merge takes 3 copies, 2 must come from the bag.
    const int64_t others = getGemMaterialCount(better, gem).value_or(1) - 1;  // it is one of the copies itself
    if (countOf(realm, lord, gem) < others) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    changeBag(realm, lord, gem, -others);
    WarGems& gems = realm.of<WarGems>(lord);
    put(gems.panels[gems.active], hole, better);
    realm.postTo(lord, MESSAGE_UI_WARGEM_DATA_INLAY{});
    return gErrDef::Err_None;
}

// --- Enchanting

static ErrCode mayEnchant(const Realm& realm, Uid lord, Hole hole, int slot) {
    if (slot < 1 || slot > enchantedSlots) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!commonCheck::isOn("WAR_ENCHANTED")) return gErrDef::ERR_MODULE_SWITCH_CLOSE;
    // Besides an open hole it takes at least one star of the Miracle.
    return isGemHoleOpen(realm, lord, hole) && miracleStars(realm, lord) > 0 ? gErrDef::Err_None : gErrDef::Err_PRECOND_NOT_REACH;
}

static GemEnchantment drawEnchantment(Realm& realm, const std::vector<int64_t>& kinds) {
    int64_t sum = 0;
    for (const int64_t weight : gradeWeights()) sum += weight;
    // Each grade owns a stretch of the sum as long as its weight. With 60, 30 and 10, a roll of 75
    // exceeds 60, leaves 15 and stops at grade 2. A roll of 95 leaves 35, then 5, and ends at
    // grade 3.
    int64_t drawn = realm.roll(1, sum);
    int grade = 1;
    for (const int64_t weight : gradeWeights()) {
        if (drawn <= weight) break;
        drawn -= weight, ++grade;
    }
    // Every kind is equally likely, whatever the grade, and a new enchantment starts at strength
    // 1. `kinds` must not be empty.
    return {kinds[size_t(realm.roll(0, std::ssize(kinds) - 1))], grade, 1};
}

ErrCode enchantHole(Realm& realm, Uid lord, Hole hole, int slot) {
    if (const ErrCode err = mayEnchant(realm, lord, hole, slot)) return err;
    const int colour = gemHoleColour(realm, lord, hole);
    if (countOf(realm, lord, stoneOf(colour)) < 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const auto kinds = enchantmentsOf(colour);
    // Must come before the stone is spent and before drawing, which needs at least one kind.
    if (kinds.empty()) return gErrDef::ERR_LOCAL_CONFIG_ERROR;
    spend(realm, lord, {{stoneOf(colour), 1}});
    auto& slots = realm.of<WarGems>(lord).enchanted[hole.number()];
    // Asked before slots[slot] is used, because that creates the entry and would make every slot
    // look taken.
    const bool replaces = slots.contains(slot);
    const GemEnchantment old = slots[slot];
    // Draws again until kind or grade differs from the old one, so a stone never brings back the
    // same pair. With a single kind the first draw stands, even if it equals the old one. Strength
    // is lost either way.
    do slots[slot] = drawEnchantment(realm, kinds);
    while (kinds.size() > 1 && slots[slot].enchantmentID == old.enchantmentID && slots[slot].amount == old.amount);
    realm.postTo(lord, MESSAGE_UI_WARGEM_REFREASH_ENCHANTED{slot, replaces ? Enchanting::forget : Enchanting::enchanted});
    return gErrDef::Err_None;
}

ErrCode strengthenEnchantment(Realm& realm, Uid lord, Hole hole, int slot, int64_t levels) {
    if (const ErrCode err = mayEnchant(realm, lord, hole, slot)) return err;
    const auto held = realm.read<WarGems>(lord).enchantmentIn(hole, slot);
    if (!held || levels < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    // Essence and stars are both settled here: the list ends at the first level that either of
    // them forbids.
    const auto costs = affordableSteps(held->strengthenLv, countOf(realm, lord, gIDDef::STRONG_ESSENCE), miracleStars(realm, lord));
    if (levels > std::ssize(costs)) return gErrDef::Err_RESOUCH_NOT_REACH;
    // The costs are running totals, so this one entry pays for all the levels: with 10, 30 and two
    // levels, 30 is spent.
    spend(realm, lord, {{gIDDef::STRONG_ESSENCE, costs[size_t(levels - 1)]}});
    realm.of<WarGems>(lord).enchanted[hole.number()][slot].strengthenLv += int(levels);
    realm.postTo(lord, MESSAGE_UI_WARGEM_REFREASH_ENCHANTED{slot, Enchanting::strenge});
    return gErrDef::Err_None;
}

ErrCode changeHoleColour(Realm& realm, Uid lord, Hole hole, int colour) {
    // Empty for a hole that doesn't exist, so the search below refuses it as well.
    const auto& possible = getGemHoleChange(hole.lv, hole.idx);
    if (std::ranges::find(possible, colour) == possible.end() || colour == gemHoleColour(realm, lord, hole))
        return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isGemHoleOpen(realm, lord, hole) ||
        buildingLevelOf(realm, lord, BUILDID::MIRACLE) < constantRead::getConstValue("WAR_STONE_CHANGE_LEVLE"))
        return gErrDef::Err_PRECOND_NOT_REACH;
    if (countOf(realm, lord, gIDDef::GOLD) < holeColourPrice) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, holeColourPrice}});
    WarGems& gems = realm.of<WarGems>(lord);
    gems.colours[hole.number()] = colour;
    // All panels share the hole, so plans lose a gem that no longer fits, too. Only the active
    // panel's gem goes back to the bag, since a plan's was never taken out. No mithril is charged
    // for this removal, and enchantments stay, though they count only while their colour matches.
    for (auto& [index, panel] : gems.panels) {
        const ItemId gem = gemIn(panel, hole);
        if (!gem || fitsGemHole(colour, gem)) continue;
        put(panel, hole, 0);
        if (index == gems.active) changeBag(realm, lord, gem, 1);
    }
    realm.postTo(lord, MESSAGE_UI_WARGEM_DATA_INLAY{});
    realm.postTo(lord, MESSAGE_UI_WARGEM_CHANGE_COLOR{hole.lv, hole.idx});
    return gErrDef::Err_None;
}
