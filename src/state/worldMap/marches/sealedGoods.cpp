#include "state/worldMap/marches/sealedGoods.h"

#include <map>

#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/items/possessions.h"
#include "state/items/stockFollower.h"

namespace {
struct SealedGoods {
    static constexpr std::string_view name = "sealedGoods";
    std::map<ItemId, int64_t> amounts;
    KEPT(amounts)
};

const StockFollower unpacked(gIDType::SAFE_RES, [](Realm& realm, Uid lord, ItemId id, int64_t change) {
    if (change > 0) realm.of<SealedGoods>(lord).amounts[stockOf(id)] += change;
});
const StockFollower spentFromTheRest(gIDType::CITYRES, [](Realm& realm, Uid lord, ItemId resource, int64_t change) {
    const int64_t left = countOf(realm, lord, resource);
    if (change < 0 && sealedOf(realm, lord, resource) > left) realm.of<SealedGoods>(lord).amounts[resource] = left;
});
}  // namespace

int64_t sealedOf(const Realm& realm, Uid lord, ItemId resource) {
    const auto& amounts = realm.read<SealedGoods>(lord).amounts;
    return valueIn(amounts, resource);
}
