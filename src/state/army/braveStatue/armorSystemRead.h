#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// What the tables say of warframes: armour that the brave statue forges, and that the best soldiers of one class put on.
namespace armorSystemRead {
struct Warframe {
    int64_t armorId = 0;
    int armyType = 0;                // gSoldierType of the class
    int64_t barrackID = 0;           // its camp
    int64_t technologyID = 0;        // that unlocks it
    ItemId wearer = 0, troop = 0;    // who puts it on, and what he becomes
    std::vector<ItemStack> costRes;  // of one
    double forgTime = 0;             // s, of one
    std::string armyIcon;            // of the class

    COLUMNS(armorId, armyType, barrackID, technologyID, wearer, troop, costRes, forgTime, armyIcon)
};
const std::vector<Warframe>& soldiersArmor();  // in the order in which they are shown
const Warframe* warframe(int64_t armorId);     // null for what is none
std::string getHerIcon(int64_t armorId);       // its picture on a card,
std::string getBigIcon(int64_t armorId);       // and over a screen

/// The one made for his class; `exactly`: only for who can put it on himself.
std::optional<int64_t> getArmorIdByArmyId(ItemId army, bool exactly = false);
/// Its technology is known, and the statue stands.
bool isUnlocked(int64_t armorId);
std::vector<int64_t> getUnlockArmorIDList();

/// A line of the exchange. Its limit begins anew with each week.
struct Exchange {
    int64_t shopItemID = 0;
    ItemStack shopItem, exchangeItem;  // received, paid; each time
    int limitNum = 0;

    void read(const engine::Cells& cells);
};
const std::vector<Exchange>& getArmoExchange();
const Exchange* exchange(int64_t shopItemID);
}  // namespace armorSystemRead
