/*
 * Checks the item table for itself: names, icons, and links between items, and then the goods of
 * the shop. The ids are read straight from the table's keys, and what the readers tell of each
 * item is held against that set.
 */
#include <gtest/gtest.h>

#include <set>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "engine/store/table.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopltCtrl.h"

static std::set<ItemId> allItems() {
    std::set<ItemId> ids;
    engine::readTable("items", [&](const engine::Cells&, std::string_view key) { ids.insert(std::stoll(std::string(key))); });
    return ids;
}

TEST(ItemTables, EveryItemHasItsNameAndAKindAndLeadsToOthersThatExist) {
    const TestClient client;
    const std::set<ItemId> ids = allItems();
    // An empty or half-read table would let the loop below pass without checking much.
    EXPECT_GT(ids.size(), 400u);
    // Gifts may also be something other than an item, and those ids pass by their type. Parts and
    // conditions of use must be items of this table.
    const auto exists = [&](ItemId id) { return ids.contains(id) || idTypeOf(id) != gIDType::ITEM; };
    for (const ItemId id : ids) {
        EXPECT_FALSE(itemDesRead::getName(id).empty() || itemDesRead::getDes(id).empty()) << id;
        // The default picture is the sign that an item has no icon of its own.
        EXPECT_NE(itemDesRead::getIcon(id), std::string(gDefaultPNG::ITEM)) << id;
        if (backpackltCtrl::getResultType(id) == gItemEffectDef::ITEM || backpackltCtrl::getResultType(id) == gItemEffectDef::GIVE_ITEM)
            for (const ItemStack& given : backpackltCtrl::getResult(id)) EXPECT_TRUE(exists(given.id)) << id << " gives " << given.id;
        for (const ItemStack& part : backpackltCtrl::getMaterialOfMergeItem(id))
            EXPECT_TRUE(ids.contains(part.id)) << id << " is made of " << part.id;
        for (const ItemStack& needed : backpackltCtrl::getUseCondition(id, gItemUseCondType::ITEM))
            EXPECT_TRUE(ids.contains(needed.id)) << id << " takes " << needed.id;
        for (const Reward& held : backpackltCtrl::getRandomGiftShowItems(id)) EXPECT_TRUE(exists(held.id)) << id << " may hold " << held.id;
    }
    for (const auto& good : shopltCtrl::goods()) EXPECT_TRUE(ids.contains(good.itemId) && good.price > 0) << good.shopItemID;
}
