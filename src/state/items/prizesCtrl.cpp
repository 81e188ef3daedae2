#include "state/items/prizesCtrl.h"

#include "app/constdef/errDef.h"
#include "app/records/prizes.h"
#include "state/items/possessions.h"

namespace {
struct Prizes {
    static constexpr std::string_view name = "warPrizes";
    std::vector<ItemStack> untold;
    KEPT(untold)
};

void tellOfPrizes(Realm& realm) {
    const std::vector<ItemStack>& prizes = realm.read<Prizes>(realm.uid()).untold;
    if (!prizes.empty()) realm.post(MESSAGE_PRIZES_EARNED{prizes});
}
const AtLogin tellAtLogin("warPrizes", tellOfPrizes);
}  // namespace

std::vector<ItemStack> prizesCtrl::getUntoldPrizes() const { return player<Prizes>().untold; }
void prizesCtrl::prizesShown() {
    Realm::running().perform("prizesShown", [](Realm& realm) {
        realm.drop<Prizes>(realm.uid());
        return gErrDef::Err_None;
    });
}

void awardPrizes(Realm& realm, Uid player, const std::vector<ItemStack>& goods) {
    if (goods.empty()) return;
    gain(realm, player, goods);
    std::vector<ItemStack>& untold = realm.of<Prizes>(player).untold;
    for (const ItemStack& prize : goods) {
        const auto same = std::ranges::find(untold, prize.id, &ItemStack::id);
        if (same == untold.end()) untold.push_back(prize);
        else same->count += prize.count;
    }
    if (player == realm.uid()) tellOfPrizes(realm);
}
