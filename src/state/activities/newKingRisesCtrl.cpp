#include "state/activities/newKingRisesCtrl.h"

#include "base/lists.h"
#include "state/kingdom/periods.h"
#include "state/numberMap.h"

namespace {
struct ExchangesMade {
    static constexpr std::string_view name = "exchangesMade";
    Renewed<NumberMap, Period::Week> byIndex;
    KEPT(byIndex)
};
}  // namespace

int64_t exchangesMade(const Realm& realm, Uid lord, int64_t index) {
    return valueIn(realm.read<ExchangesMade>(lord).byIndex.at(realm.now()), index);
}

void countExchanges(Realm& realm, Uid lord, int64_t index, int64_t count) {
    realm.of<ExchangesMade>(lord).byIndex.change(realm.now())[index] += count;
}
