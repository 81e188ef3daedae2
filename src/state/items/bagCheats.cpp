#include "base/constants/cheatTypeDef.h"
#include "state/developer/cheats.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"

namespace {
const Cheat fillBag("bag", "COUNT", "gives so many of every item that lasts for ever", [](Realm& realm, int count) {
    if (count < 1) return Cheat::misused;
    std::vector<ItemStack> items;
    for (const ItemId id : backpackltCtrl::allItems())
        if (!backpackltCtrl::getLifetime(id)) items.push_back({id, count});
    gain(realm, realm.uid(), items);
    realm.player<BagHistory>().unseen.clear();  // or every tile would be marked as new
    return Cheat::done;
});

const Cheat clearBag(gCheatTypeDef::CLEAR_BACKPACK, "", "empties the bag", [](Realm& realm) {
    std::vector<ItemStack> items;
    for (const BagItem& item : realm.read<Bag>(realm.uid()).cells()) items.push_back({item.id, item.count});
    spend(realm, realm.uid(), items);
    return Cheat::done;
});
}  // namespace
