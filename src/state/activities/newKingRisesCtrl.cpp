#include "state/activities/newKingRisesCtrl.h"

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
    const NumberMap& made = realm.read<ExchangesMade>(lord).byIndex.at(realm.now());
    const auto found = made.find(index);
    return found == made.end() ? 0 : found->second;
}

void countExchanges(Realm& realm, Uid lord, int64_t index, int64_t count) {
    realm.of<ExchangesMade>(lord).byIndex.change(realm.now())[index] += count;
}
