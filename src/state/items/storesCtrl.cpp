#include "state/items/storesCtrl.h"

#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/prices.h"
#include "engine/store/table.h"
#include "state/army/troopIds.h"
#include "state/city/grownHarvest.h"
#include "state/descriptions/resDesRead.h"
#include "state/developer/cheats.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/answers.h"
#include "state/realm/existing.h"
#include "state/realm/lots.h"

namespace gDeed {
constexpr Deed TRADE{"trade"};  // what the merchant sold
}

namespace {
constexpr int64_t visitLasts = 8 * span::hour;
constexpr int merchantsCastle = 4, castleOfHighestFountain = 30, offersOnShow = 6, freeRefreshes = 2;

struct Ware {
    StoreOffer offer;
    int64_t weight = 0;          // how often it is drawn
    bool isRecommended = false;  // may be a visit's recommended offer
    void read(const engine::Cells& cells) {
        int64_t primeprice = 0;
        cells(NAMED(offer.shopItemID, offer.itemId, offer.itemNum, offer.price, primeprice, offer.pricetype, offer.quality, weight));
        cells("recommended", isRecommended);
        if (primeprice) offer.primeprice = primeprice;
    }
};
const engine::Table<Ware> wares("merchantOffers");

struct MerchantStall {
    static constexpr std::string_view name = "merchant";
    int64_t visit = 0;  // that `offers` belong to
    std::vector<int64_t> offers;
    std::vector<int64_t> rigged;  // by a cheat: they come next
    Renewed<int, Period::Day> refreshes;
    Renewed<std::map<ItemId, int64_t>, Period::Day> resourcesBought;
    KEPT(visit, offers, rigged, refreshes, resourcesBought)
};

/// Resources, for sale or as the price, grow with what a farm of his castle's level yields. Gold stays as far below the usual price.
/// Steel comes from wishes alone, which grow only once the fountain is at its highest level.
StoreOffer offerTo(const Realm& realm, Uid lord, int64_t shopItemID) {
    const int64_t times = grownHarvest(realm, lord, 1, merchantsCastle);
    const auto isGrown = [](ItemId id) { return id >= gIDDef::FOOD && id <= gIDDef::MITHRIL; };
    StoreOffer offer = wares.at(shopItemID).offer;
    if (isGrown(offer.itemId)) {
        offer.itemNum *= times;
        if (offer.primeprice) {
            const int64_t ofFewer = std::exchange(*offer.primeprice, serviceFunctions::resConvertToGold(offer.itemId, offer.itemNum));
            offer.price = offer.price * *offer.primeprice / ofFewer;
        }
    }
    if (isGrown(offer.pricetype)) offer.price *= times;
    if (offer.pricetype == gIDDef::STEEL) offer.price = grownHarvest(realm, lord, offer.price, castleOfHighestFountain);
    return offer;
}

int64_t visitAt(int64_t time) { return time / visitLasts; }
bool merchantVisits(const Realm& realm, Uid lord) { return castleLevelOf(realm, lord) >= merchantsCastle; }

/// Neither sold nor paid in what his castle has no use for yet.
bool isKnown(const Realm& realm, Uid lord, const StoreOffer& offer) {
    return std::ranges::all_of(std::array{offer.pricetype, offer.itemId}, [castle = castleLevelOf(realm, lord)](ItemId id) {
        return std::max(resDesRead::getUnLockLevel(id), backpackltCtrl::getUsefulCastleLv(id)) <= castle;
    });
}

/// What he says to watch for; none: 0.
int64_t bestOfVisit(const Realm& realm, Uid lord) {
    std::vector<int64_t> best;
    for (const Ware& ware : wares.rows())
        if (ware.isRecommended && isKnown(realm, lord, ware.offer)) best.push_back(ware.offer.shopItemID);
    return best.empty() ? 0 : best[size_t(visitAt(realm.now())) % best.size()];
}

int64_t drawWare(const Realm& realm, Uid lord, Dice& dice, const std::vector<int64_t>& taken) {
    constexpr int64_t timesAsOften = 10;  // he who watches for the best offer has a chance
    const auto weightOf = [&, best = bestOfVisit(realm, lord)](const Ware& ware) {
        const int64_t id = ware.offer.shopItemID;
        if (std::ranges::count(taken, id) || !isKnown(realm, lord, ware.offer)) return int64_t{0};
        return id == best ? ware.weight * timesAsOften : ware.weight;
    };
    return drawLot(dice, wares.rows(), weightOf).offer.shopItemID;
}

/// The first offers of a visit follow from its number, so that looking saves nothing.
std::vector<int64_t> offersOnStall(const Realm& realm, Uid lord) {
    const MerchantStall& stall = realm.read<MerchantStall>(lord);
    if (stall.visit >= visitAt(realm.now())) return stall.offers;
    Dice dice(realm.seed(), "merchant", lord, visitAt(realm.now()));
    std::vector<int64_t> offers;
    while (offers.size() < offersOnShow) offers.push_back(drawWare(realm, lord, dice, offers));
    return offers;
}

void putOnStall(Realm& realm, Uid lord, std::vector<int64_t> offers) {
    MerchantStall& stall = realm.of<MerchantStall>(lord);
    stall.visit = std::max(stall.visit, visitAt(realm.now()));
    stall.offers = std::move(offers);
}

int64_t nextWare(Realm& realm, Uid lord, const std::vector<int64_t>& taken) {
    std::vector<int64_t>& rigged = realm.of<MerchantStall>(lord).rigged;
    while (!rigged.empty()) {
        const int64_t wanted = rigged.front();
        rigged.erase(rigged.begin());
        if (!std::ranges::count(taken, wanted)) return wanted;
    }
    return drawWare(realm, lord, realm.dice(), taken);
}

int64_t refreshPrice(const Realm& realm, Uid lord) {
    const int paidBefore = realm.read<MerchantStall>(lord).refreshes.at(realm.now()) - freeRefreshes;
    return paidBefore < 0 ? 0 : MERCHANTE_REFRESH_MIN_GOLD * (paidBefore + 1);
}

ErrCode refreshStall(Realm& realm, Uid lord) {
    if (!merchantVisits(realm, lord)) return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    const int64_t gold = refreshPrice(realm, lord);
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    if (gold) spend(realm, lord, {{gIDDef::GOLD, gold}});
    ++realm.of<MerchantStall>(lord).refreshes.change(realm.now());
    std::vector<int64_t> offers;
    while (offers.size() < offersOnShow) offers.push_back(nextWare(realm, lord, offers));
    putOnStall(realm, lord, offers);
    realm.postTo(lord, MESSAGE_STORES_REFRESH{});
    return gErrDef::Err_None;
}

ErrCode checkResourceLimits(const Realm& realm, Uid lord, const StoreOffer& offer) {
    const auto& bought = realm.read<MerchantStall>(lord).resourcesBought.at(realm.now());
    const int64_t today = bought.contains(offer.itemId) ? bought.at(offer.itemId) : 0;
    if (today + offer.itemNum > gConstValue::RES_MAX_EVERYDAY) return gErrDef::Err_CUR_DAY_RES_MAX;
    return countOf(realm, lord, offer.itemId) + offer.itemNum > gConstValue::RES_MAX_TOTAL ? gErrDef::Err_RES_TOTAL_MAX : gErrDef::Err_None;
}

ErrCode whyNotSoldTo(const Realm& realm, Uid lord, const StoreOffer& offer) {
    if (idTypeOf(offer.itemId) == gIDType::ITEM && isBagFull(realm, lord)) return gErrDef::Err_BACKPACK_IS_FULL;
    if (const ErrCode err = checkResourceLimits(realm, lord, offer)) return err;
    return whyUseless(realm, lord, offer.itemId);
}

ErrCode buyWare(Realm& realm, Uid lord, const StoreOffer& offer) {
    if (!merchantVisits(realm, lord)) return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    std::vector<int64_t> offers = offersOnStall(realm, lord);
    auto* place = findIn(offers, offer.shopItemID);
    if (!place) return gErrDef::Err_BUY_GOOD_FAILED;
    if (offer != offerTo(realm, lord, offer.shopItemID)) return offerChanged;
    if (const ErrCode err = whyNotSoldTo(realm, lord, offer)) return err;
    if (countOf(realm, lord, offer.pricetype) < offer.price)
        return offer.pricetype == gIDDef::GOLD ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_RESOUCH_NOT_REACH;

    spend(realm, lord, {{offer.pricetype, offer.price}});
    gainShown(realm, lord, {{offer.itemId, offer.itemNum}});
    countDeed(realm, lord, gDeed::TRADE, offer.itemId, offer.itemNum);
    if (serviceFunctions::isResourceID(offer.itemId))
        realm.of<MerchantStall>(lord).resourcesBought.change(realm.now())[offer.itemId] += offer.itemNum;
    *place = nextWare(realm, lord, offers);
    realm.postTo(lord, MESSAGE_STORES_PURCHASE{.oldShopID = offer.shopItemID, .newData = offerTo(realm, lord, *place)});
    putOnStall(realm, lord, offers);
    return gErrDef::Err_None;
}

int64_t nextVisit(const Realm& realm) { return (visitAt(realm.present()) + 1) * visitLasts; }

const Event merchantComes("merchantComes", [](Realm& realm, int64_t) {
    if (merchantVisits(realm, realm.uid())) realm.post(MESSAGE_STORES_ALLREFRESH{});
    merchantComes.at(realm, nextVisit(realm));
});
const AtLogin expectMerchant("merchant", [](Realm& realm) { merchantComes.at(realm, nextVisit(realm)); });

const DeedListener offersGrow(gDeed::BUILD, [](Realm& realm, const DoneDeed& done) {
    if (done.about == BUILDID::CASTLE) realm.postTo(done.lord, MESSAGE_STORES_ALLREFRESH{});
});

const Cheat merchantCheat("merchant", "OFFER...", "chooses the offers that the merchant's next refresh or purchase brings",
                          [](Realm& realm, std::vector<int64_t> offers) -> ErrCode {
                              if (!std::ranges::all_of(offers, [](int64_t id) { return wares.find(id); })) return Cheat::misused;
                              realm.player<MerchantStall>().rigged = offers;
                              return Cheat::done;
                          });
const Cheat merchantBoughtCheat("merchantBought", "RESOURCE COUNT", "sets how much of a resource was bought from the merchant today",
                                [](Realm& realm, int64_t resource, int64_t count) -> ErrCode {
                                    if (!serviceFunctions::isResourceID(resource) || count < 0) return Cheat::misused;
                                    realm.player<MerchantStall>().resourcesBought.change(realm.now())[resource] = count;
                                    return Cheat::done;
                                });
}  // namespace

bool storesCtrl::isStoreOpen() const { return realm().uid() && merchantVisits(realm(), realm().uid()); }
int64_t storesCtrl::getRefreshRemainTime() const { return visitLasts - realm().now() % visitLasts; }
int64_t storesCtrl::updateRefreshGold() const { return refreshPrice(realm(), realm().uid()); }

std::vector<StoreOffer> storesCtrl::getShopItemArray() const {
    std::vector<StoreOffer> offers;
    for (const int64_t id : offersOnStall(realm(), realm().uid())) offers.push_back(offerTo(realm(), realm().uid(), id));
    return offers;
}

StoreOffer storesCtrl::getBestShopItem() const {
    const int64_t best = bestOfVisit(realm(), realm().uid());
    return best ? offerTo(realm(), realm().uid(), best) : StoreOffer{};
}

ErrCode storesCtrl::whyNotSold(const StoreOffer& offer) const { return whyNotSoldTo(realm(), realm().uid(), offer); }

void storesCtrl::refresh() {
    request("refreshStore", {}, [](Realm& realm) { return refreshStall(realm, realm.uid()); });
}

void storesCtrl::purchase(const StoreOffer& seen) {
    request("purchaseInStore", {seen.shopItemID}, [=](Realm& realm) {
        const ErrCode err = buyWare(realm, realm.uid(), seen);
        if (err) realm.post(MESSAGE_STORES_PURCHASE{.Err = err});
        const bool isLimit = err == gErrDef::Err_CUR_DAY_RES_MAX || err == gErrDef::Err_RES_TOTAL_MAX;
        return isLimit ? toldByItsScreen(err) : err;
    });
}
