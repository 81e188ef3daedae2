#include "state/items/prizesCtrl.h"

#include "base/constants/errDef.h"
#include "base/lists.h"
#include "state/items/possessions.h"

namespace {
struct Prizes {
    static constexpr std::string_view name = "warPrizes";
    std::map<std::string, std::vector<ItemStack>> untoldOf;  // by their source
    KEPT(untoldOf)
};

const AtLogin tellAtLogin("warPrizes", [](Realm& realm) {
    for (const auto& [source, prizes] : realm.read<Prizes>(realm.uid()).untoldOf) realm.post(MESSAGE_PRIZES_EARNED{source, prizes});
});
}  // namespace

std::vector<ItemStack> prizesCtrl::getUntoldPrizes(const std::string& source) const { return valueIn(player<Prizes>().untoldOf, source); }
void prizesCtrl::prizesShown(const std::string& source) {
    Realm::running().perform("prizesShown", [source](Realm& realm) {
        realm.player<Prizes>().untoldOf.erase(source);
        return gErrDef::Err_None;
    });
}

void awardPrizes(Realm& realm, Uid player, const std::string& source, const std::vector<ItemStack>& goods, PrizeKind kind) {
    if (goods.empty()) return;
    gain(realm, player, goods);
    std::vector<ItemStack>& untold = realm.of<Prizes>(player).untoldOf[source];
    for (const ItemStack& prize : goods) {
        auto* same = findIn(untold, prize.id, &ItemStack::id);
        if (!same) untold.push_back(prize);
        else same->count += prize.count;
    }
    realm.postTo(player, MESSAGE_PRIZES_EARNED{source, untold, kind});
}
