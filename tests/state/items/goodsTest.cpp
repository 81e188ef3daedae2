#include <gtest/gtest.h>

#include <set>

#include "app/constdef/gameIDDef.h"
#include "app/testClient.h"
#include "engine/store/table.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/ruleWords.h"
#include "state/texts/itemDesRead.h"

// Whatever the realm sells or gives is of use, and whatever something costs can be had.

namespace {
enum Role { Gives = 1, Takes = 2, OnlyNames = 0 };
/// Of all columns with items in them these don't just give them.
const std::map<std::string, int> roles = {
    {"boxes.box", OnlyNames},
    {"buildingLevels.costItems", Takes},
    {"buildingLevels.costRes", Takes},
    {"buildingLevels.costWE", Takes},
    {"buildingLevels.id", OnlyNames},
    {"buildingStars.costItems", Takes},
    {"buildingStars.costRes", Takes},
    {"buildingStars.id", OnlyNames},
    {"drawingTools.id", Takes},
    {"exchangeMall.exchangeitem", Takes},
    {"exchanges.useItem", Takes},
    {"heroes.fragment", Takes},
    {"heroes.token", Takes},
    {"items.id", OnlyNames},
    {"items.needs", Takes},
    {"items.parts", Takes},
    {"items.result", OnlyNames},  // what using one that is given brings
    {"liveGifts.itemId", Takes},
    {"looks.icon", OnlyNames},
    {"looks.id", OnlyNames},
    {"marchItems.id", Takes},
    {"masteryLevels.costs", Takes},
    {"pranks.id", Takes},
    {"technologyLevels.wartool", Takes},
    {"treasureCrystals.id", OnlyNames},
    {"treasureCrystals.next", OnlyNames},
    {"treasureMaps.fragments", Gives | Takes},  // gatherers find them
    {"treasureMaps.id", OnlyNames},
    {"warframeExchange.exchangeItem", Takes},
};

using Places = std::map<ItemId, std::string>;  // an item, and a column in which it stands

/// What a cell holds: items, and currencies where it says how many.
void addFrom(std::string_view cell, const std::string& column, Places& places) {
    static const std::set<std::string> pricedIn = {"auctionLots.res", "exchangeMall.exchangeitem", "merchantOffers.pricetype"};
    for (size_t at = 0; at < cell.size();) {
        const size_t end = std::min(cell.find_first_not_of("0123456789", at), cell.size());
        const ItemId id = std::atoll(cell.data() + at);
        const bool isCounted = end < cell.size() && cell[end] == ':';
        if (backpackltCtrl::getItemType(id) || (gIDDef::contains(id) && (isCounted || pricedIn.contains(column))))
            places.emplace(id, column);
        at = isCounted ? std::min(cell.find('|', end), cell.size()) + 1 : end + 1;
    }
}

struct Goods {
    Places given, taken;
    Goods() {
        for (const auto& entry : std::filesystem::directory_iterator("res/tables")) {
            const auto lines = engine::parseCsv(textOf(entry.path()));
            for (size_t i = 0; i < lines.front().cells.size(); ++i) {
                const std::string column = entry.path().stem().string() + "." + lines.front().cells[i];
                const auto role = roles.find(column);
                const int does = role == roles.end() ? Gives : role->second;
                for (size_t line = 1; line < lines.size(); ++line) {
                    if (i >= lines[line].cells.size()) continue;
                    if (does & Gives) addFrom(lines[line].cells[i], column, given);
                    if (does & Takes) addFrom(lines[line].cells[i], column, taken);
                }
            }
        }
        for (const auto& [id, column] : Places(given))
            for (const ItemStack& brought : backpackltCtrl::getResult(id)) given.emplace(brought.id, "items.result");
    }
};

bool isUsedFromBag(ItemId id) {
    return isUsedAlone(id) || chosenItemUseOf(backpackltCtrl::getResultType(id)) || backpackltCtrl::getSpeedUpFamily(id);
}

/// By its number, or by the name that a definition gives to it.
class Rules {
public:
    bool know(ItemId id) const {
        const auto [first, last] = names_.equal_range(id);
        return words_.contains(std::to_string(id)) ||
               std::any_of(first, last, [&](const auto& name) { return words_.contains(name.second); });
    }

private:
    static std::multimap<int64_t, std::string> allNames() {
        std::multimap<int64_t, std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator("src/app/constdef")) names.merge(constantsIn(entry.path().filename()));
        return names;
    }
    std::set<std::string, std::less<>> words_ = wordsOfRules();
    std::multimap<int64_t, std::string> names_ = allNames();
};
}  // namespace

TEST(Goods, WhateverIsSoldOrGivenIsOfUse) {
    const TestClient client;
    const Goods goods;
    const Rules rules;
    for (const auto& [id, column] : goods.given)
        EXPECT_TRUE(isUsedFromBag(id) || goods.taken.contains(id) || rules.know(id))
            << column << " gives " << id << ", " << itemDesRead::getName(id) << ", for which nobody has a use";
}

TEST(Goods, WhateverIsAskedForCanBeHad) {
    const TestClient client;
    const Goods goods;
    const auto isHad = [&](ItemId id) {
        const auto& parts = backpackltCtrl::getMaterialOfMergeItem(id);  // they are asked for themselves
        return goods.given.contains(id) || !parts.empty();
    };
    for (const auto& [id, column] : goods.taken)
        EXPECT_TRUE(isHad(id)) << column << " asks for " << id << ", " << itemDesRead::getName(id) << ", which nobody gives";
}
