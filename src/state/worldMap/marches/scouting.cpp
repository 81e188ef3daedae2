#include "state/worldMap/marches/scouting.h"

#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/army/troopIds.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/sealedGoods.h"

int64_t soldiersAmong(const battle::Troops& troops) {
    int64_t soldiers = 0;
    for (const auto& [id, count] : troops)
        if (!serviceFunctions::isTrapID(id)) soldiers += count;
    return soldiers;
}

battle::Troops troopsSeenAt(const Realm& realm, Uid lord) {
    if (effectOf(realm, lord, gBuffEffect::LURE_ENEMY)) return {};
    battle::Troops troops = troopsOf(realm, lord);
    if (effectOf(realm, lord, gBuffEffect::CAMOUFLAGE))
        for (auto& [id, count] : troops) count *= 2;
    return troops;
}

int64_t soldiersSeenAt(const Realm& realm, Uid lord) { return soldiersAmong(troopsSeenAt(realm, lord)); }

std::vector<ItemStack> unprotectedStockOf(const Realm& realm, Uid lord) {
    std::vector<ItemStack> stock;
    if (!isAtHome(realm, lord)) return stock;
    const int64_t safe = protectedStockOf(realm, lord);
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
        addGoods(stock, {{id, countOf(realm, lord, id) - sealedOf(realm, lord, id) - safe}});
    return stock;
}
