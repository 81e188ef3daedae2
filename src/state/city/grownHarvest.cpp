#include "state/city/grownHarvest.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "state/city/cityltCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"

int64_t grownHarvest(const Realm& realm, Uid lord, int64_t amount, int castle) {
    const auto yieldAt = [](int level) { return existing(cityltCtrl::level(BUILDID::FARM, level)).gain(gBuildGain::OUTPUT); };
    return amount * yieldAt(std::max(castle, castleLevelOf(realm, lord))) / yieldAt(castle);
}

/// What a pack holds of a resource; 0: it is none.
static int64_t heldBy(ItemId pack, ItemId resource) {
    const auto& held = backpackltCtrl::getResult(pack);
    return held.size() == 1 && held.front().id == resource ? held.front().count : 0;
}

std::vector<ItemStack> grownReward(const Realm& realm, Uid lord, std::vector<ItemStack> reward, int castle) {
    const auto isGrown = [](ItemId id) { return gIDDef::FOOD <= id && id <= gIDDef::MITHRIL; };
    for (auto& [id, count] : reward) {
        if (isGrown(id)) count = grownHarvest(realm, lord, count, castle);
        const auto& held = backpackltCtrl::getResult(id);
        if (held.size() != 1 || !isGrown(held.front().id)) continue;
        const ItemId resource = held.front().id;
        const int64_t all = grownHarvest(realm, lord, count * held.front().count, castle);
        constexpr int64_t fewest = 5;                                                         // so that rounding takes and gives little
        for (int64_t next; (next = heldBy(id + 1, resource)) && fewest * next <= all;) ++id;  // the next larger pack has the next number
        count = std::llround(double(all) / double(heldBy(id, resource)));
    }
    return reward;
}
