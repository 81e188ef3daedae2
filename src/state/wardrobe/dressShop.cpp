#include "state/wardrobe/dressShop.h"

#include <algorithm>

#include "base/constants/gameIDDef.h"
#include "engine/store/table.h"
#include "state/developer/cheats.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/periods.h"
#include "state/realm/answers.h"
#include "state/realm/postOnce.h"
#include "state/wardrobe/dresses.h"
#include "state/wardrobe/dressltCtrl.h"

namespace {
constexpr size_t salesOfWeek = 3, hotsOfWeek = 2;
constexpr int64_t salePercent = 70;
constexpr Deed BUY_DRESS{"buyDress"};  // a gDressType

/// What developers changed of the week's sales.
struct DressSales {
    static constexpr std::string_view name = "dressSales";
    std::map<int64_t, int64_t> ends;  // by dress; 0: it has none
    KEPT(ends)
};

struct Week {
    std::vector<int64_t> sales, hots;
    uint64_t seed = 0;
    int64_t number = -1;
    int generation = -1;
};
const Week& weekOf(const Realm& realm) {
    static Week week;
    const int64_t number = numberOf(Period::Week, realm.now());
    if (week.number == number && week.seed == realm.seed() && week.generation == engine::tableGeneration()) return week;
    week = {.seed = realm.seed(), .number = number, .generation = engine::tableGeneration()};
    std::vector<int64_t> sold;
    for (const auto& dress : dressltCtrl::dresses())
        if (dress.price && dressltCtrl::isShowDress(dress.id)) sold.push_back(dress.id);
    Dice dice(realm.seed(), "dressSales", number);
    dice.shuffle(sold);
    for (size_t i = 0; i < std::min(sold.size(), salesOfWeek + hotsOfWeek); ++i)
        (i < salesOfWeek ? week.sales : week.hots).push_back(sold[i]);
    return week;
}

void tellOfPrices(Realm& realm) {
    postOnce<MESSAGE_ITEM_CASTLE_DRESS_CHANGE>(realm);
    postOnce<MESSAGE_ITEM_CASTLE_CART_CHANGE>(realm);
}
const Turn newSales(Period::Week, tellOfPrices);
const Event saleEnds("dressSaleEnds", [](Realm& realm, int64_t) { tellOfPrices(realm); });

const Cheat sale("dressSale", "DRESS [SECONDS]", "puts an offer of the dress shop on sale for so long; without a time ends its sale",
                 [](Realm& realm, int64_t dress, std::optional<int64_t> seconds) -> ErrCode {
                     if (!dressOfferOf(realm, dress) || seconds.value_or(1) < 1) return Cheat::misused;
                     const int64_t ends = seconds ? realm.now() + *seconds : 0;
                     realm.kingdom<DressSales>().ends[dress] = ends;
                     if (ends) saleEnds.at(realm, ends, dress);
                     tellOfPrices(realm);
                     return Cheat::done;
                 });

/// What he has for ever by now, wherever it came from, he needn't buy.
void dropOwned(Realm& realm, Uid lord) {
    const auto isOwned = [&](int64_t dress) { return isOwnedForEver(realm, lord, dress); };
    if (std::ranges::none_of(realm.read<DressCart>(lord).dresses, isOwned)) return;
    std::erase_if(realm.of<DressCart>(lord).dresses, isOwned);
    postOnceTo<MESSAGE_ITEM_CASTLE_CART_CHANGE>(realm, lord);
}
const AfterChange<Bag> ownedInBag(dropOwned);
const AfterChange<Wardrobe> ownedInWardrobe(dropOwned);

/// Whoever has a look for ever has no use for its days.
bool makesNeedless(int64_t dress, int64_t other) {
    return dress != other && dressltCtrl::getSubType(dress) == dressltCtrl::getSubType(other) && !dressltCtrl::getDressLifetime(dress);
}

ErrCode pay(Realm& realm, Uid lord, const std::map<int64_t, int64_t>& counts, int64_t gold) {
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, gold}});
    for (const auto& [dress, count] : counts) countDeed(realm, lord, BUY_DRESS, dressltCtrl::getDressKind(dress), count);
    return gErrDef::Err_None;
}
}  // namespace

std::optional<DressOffer> dressOfferOf(const Realm& realm, int64_t id) {
    const auto* dress = dressltCtrl::findDress(id);
    if (!dress || !dress->price) return {};
    const Week& week = weekOf(realm);
    DressOffer offer{.dress = id, .gold = dress->price, .hot = std::ranges::count(week.hots, id) != 0};
    const auto& changed = realm.kingdom<DressSales>().ends;
    if (const auto own = changed.find(id); own != changed.end()) offer.saleEnds = own->second;
    else if (std::ranges::count(week.sales, id)) offer.saleEnds = nextTurn(Period::Week, realm.now());
    if (offer.saleEnds && offer.saleEnds > realm.now()) offer.saleGold = std::max<int64_t>(1, dress->price * salePercent / 100);
    else offer.saleEnds = 0;
    return offer;
}

std::optional<DressOffer> cheapestCastle(const Realm& realm) {
    std::optional<DressOffer> cheapest;
    for (const auto& dress : dressltCtrl::dresses())
        if (dressltCtrl::getDressType(dress.id) == gDressType::CASTLE && dressltCtrl::isShowDress(dress.id))
            if (const auto offer = dressOfferOf(realm, dress.id); offer && (!cheapest || offer->price() < cheapest->price()))
                cheapest = offer;
    return cheapest;
}

ErrCode buyDress(Realm& realm, Uid lord, int64_t id, int64_t count, int64_t shown, BoughtDress then) {
    const auto offer = dressOfferOf(realm, id);
    const ItemId item = backpackltCtrl::getDressItemID(id);
    if (!offer || !item || count < 1) return dressErrors::notForSale;
    if (offer->price() != shown) return offerChanged;
    if (const ErrCode err = whyUseless(realm, lord, {{item, 1}}, count)) return err;
    if (const ErrCode err = pay(realm, lord, {{id, count}}, shown * count)) return err;
    if (then == BoughtDress::Kept) gainShown(realm, lord, {{item, count}});
    else if (const ErrCode err = holdDress(realm, lord, id, count)) return err;
    return then == BoughtDress::Worn ? wearDress(realm, lord, id) : gErrDef::Err_None;
}

ErrCode buyDresses(Realm& realm, Uid lord, const std::map<int64_t, int64_t>& counts, int64_t shown) {
    int64_t total = 0;
    std::vector<ItemStack> bought;
    for (const auto& [id, count] : counts) {
        const auto offer = dressOfferOf(realm, id);
        const bool isMarked = std::ranges::count(realm.read<DressCart>(lord).dresses, id) != 0;
        const ItemId item = backpackltCtrl::getDressItemID(id);
        if (const ErrCode err = whyUseless(realm, lord, {{item, 1}}, count)) return err;
        if (!offer || !isMarked || count < 1) return dressErrors::notForSale;
        if (std::ranges::any_of(counts, [id](const auto& other) { return makesNeedless(other.first, id); }))
            return itemErrors::moreThanNeeded;
        total += offer->price() * count;
        bought.push_back({item, count});
    }
    if (bought.empty()) return gErrDef::Err_ILLEGAL_PARAMS;
    if (total != shown) return offerChanged;
    if (const ErrCode err = pay(realm, lord, counts, total)) return err;
    gainShown(realm, lord, bought);
    std::erase_if(realm.of<DressCart>(lord).dresses, [&](int64_t id) { return counts.contains(id); });
    return gErrDef::Err_None;
}

ErrCode putIntoCart(Realm& realm, Uid lord, int64_t id) {
    if (!dressOfferOf(realm, id)) return dressErrors::notForSale;
    if (isOwnedForEver(realm, lord, id)) return dressErrors::heldForEver;
    auto& marked = realm.of<DressCart>(lord).dresses;
    std::erase_if(marked, [id](int64_t other) { return other == id || makesNeedless(id, other) || makesNeedless(other, id); });
    marked.push_back(id);
    return gErrDef::Err_None;
}
