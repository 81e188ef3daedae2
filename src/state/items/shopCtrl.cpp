#include "state/items/shopCtrl.h"

#include <set>

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/serverTime.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/purchases.h"
#include "state/items/shopErrors.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/deeds.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dresses.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/wardrobe/dressShop.h"

namespace {
/// What the player bought and saw in the item shop.
struct ShopVisits {
    static constexpr std::string_view name = "shop";

    Purchases bought;
    std::set<std::string, std::less<>> seen;
    KEPT(bought, seen)
};

/// Some goods are sold in a newcomer's first days only.
const LordEvent goodsEnd("goodsEnd", [](Realm& realm, Uid lord, int64_t) {
    std::optional<int64_t> next;
    for (const auto& good : shopltCtrl::goods())
        if (const int64_t end = shopltCtrl::endOf(good); end > realm.now()) next = std::min(end, next.value_or(end));
    realm.postTo(lord, MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK{});
    goodsEnd.follow(realm, next, lord);
});
const AtLogin planGoodsEnd("shop", [](Realm& realm) { goodsEnd.at(realm, realm.now(), realm.uid()); });

int64_t periodOf(const ShopGood& good) { return good.limit == gShopLimitType::Day ? serverTime() / 86400 : 0; }
}  // namespace

shopCtrl::Goods shopCtrl::getShopItemList() const {
    Goods sorted;
    const std::map<std::string_view, std::vector<ShopGood>*> tabs = {
        {"resource", &sorted.resource}, {"battle", &sorted.battle}, {"buff", &sorted.gain}, {"other", &sorted.other}};
    for (const auto& good : shopltCtrl::goods())
        if (const auto tab = tabs.find(good.tab); tab != tabs.end() && shopltCtrl::isShopItemValid(good.shopItemID))
            tab->second->push_back(good);
    return sorted;
}

std::optional<ShopGood> shopCtrl::getShopItemByItemID(ItemId itemId) const { return shopltCtrl::getShopItemByItemID(itemId); }

std::optional<BuyLimit> shopCtrl::getLimitDataByID(int64_t shopItemID) const {
    const auto* good = shopltCtrl::good(shopItemID);
    if (!good || (!good->most && !good->upperLimit)) return {};
    const int64_t most = good->upperLimit ? good->limitNum : good->most;
    const int64_t had = good->upperLimit ? VeskDGetCtrl<backpackCtrl>().getItemGainRecordNum(good->itemId)
                                         : player<ShopVisits>().bought.count(shopItemID, periodOf(*good));
    return BuyLimit{.buyCount = had, .cur = std::max<int64_t>(0, most - had), .max = most};
}

int64_t shopCtrl::getNextPrice(const ShopGood& good) const {
    const auto limit = getLimitDataByID(good.shopItemID);
    return shopltCtrl::unitPrice(good, (limit ? limit->buyCount : 0) + 1);
}

bool shopCtrl::getShopNewTag(std::string_view list) const {
    return std::ranges::any_of(shopltCtrl::goods(), [&](const auto& good) {
        const std::string its = good.tab + "_item_list";
        return good.isNew && (list == "all" || its == list) && !player<ShopVisits>().seen.contains(its) &&
               shopltCtrl::isShopItemValid(good.shopItemID);
    });
}
void shopCtrl::updateShopNewTagTime(std::string_view list) {
    Realm::running().perform("updateShopNewTagTime", [=](Realm& realm) {
        realm.player<ShopVisits>().seen.emplace(list);
        return gErrDef::Err_None;
    });
}

void shopCtrl::reqBuyInItemShop(int64_t shopItemID, int64_t count, bool useAtOnce) {
    request("reqBuyInItemShop", {shopItemID, count}, [=, this](Realm& realm) -> ErrCode {
        const auto* good = shopltCtrl::good(shopItemID);
        const auto limit = getLimitDataByID(shopItemID);
        const bool isSold = good && count > 0 && shopltCtrl::isShopItemValid(shopItemID);
        const bool isTooMuch = limit && count > limit->cur;
        const int64_t price = isSold && !isTooMuch ? shopltCtrl::totalPrice(*good, limit ? limit->buyCount : 0, count) : 0;
        if (!isSold || isTooMuch || countOf(realm, realm.uid(), good->currency) < price) {
            realm.post(MESSAGE_MALL_ERR{});
            if (!isSold) return gErrDef::Err_BUY_GOOD_FAILED;
            if (isTooMuch) return good->limit == gShopLimitType::Day ? shopErrors::boughtEnoughToday : shopErrors::boughtEnough;
            return good->currency == gIDDef::GOLD ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_RESOUCH_NOT_REACH;
        }
        if (const ErrCode err = whyUseless(realm, realm.uid(), {{good->itemId, good->number}}, count))
            return realm.post(MESSAGE_MALL_ERR{}), err;
        const auto use = itemUseOf(backpackltCtrl::getResultType(good->itemId));
        const int64_t number = good->number * count;
        if (useAtOnce && !isUsedAlone(good->itemId)) return gErrDef::ERR_ITEM_INVALID;
        if (const ErrCode err = useAtOnce ? whyIdle(realm, realm.uid(), good->itemId) : gErrDef::Err_None) return err;
        if (useAtOnce && use)
            if (const ErrCode err = use(realm, good->itemId, number)) return err;
        spend(realm, realm.uid(), {{good->currency, price}});
        if (!useAtOnce) gainShown(realm, realm.uid(), {{good->itemId, number}});
        else if (!use) gainShown(realm, realm.uid(), backpackltCtrl::getResult(good->itemId), number);
        if (useAtOnce) countDeed(realm, realm.uid(), gDeed::USE_ITEM, good->itemId, number);
        realm.player<ShopVisits>().bought.add(shopItemID, count, periodOf(*good));
        realm.post(MESSAGE_MALL_BUY_SUCCESS{shopItemID});
        realm.post(MESSAGE_MALL_SUCCESS{});
        return gErrDef::Err_None;
    });
}

// --- Dresses

DressesByKind shopCtrl::getDressShopList() const {
    DressesByKind records;
    const auto& cart = player<DressCart>().dresses;
    const auto& held = player<Wardrobe>().held;
    for (const auto& dress : dressltCtrl::dresses()) {
        const auto* look = castleSkinRead::findLook(dress.subType);
        if (!look || look->classic) continue;
        const auto offer = dressOfferOf(realm(), dress.id);
        DressRecord record{.dressID = dress.id,
                           .subType = dress.subType,
                           .itemID = backpackltCtrl::getDressItemID(dress.id),
                           .shopItemID = dress.id,
                           .gold = offer ? offer->gold : 0,
                           .inShop = offer.has_value(),
                           .inCart = std::ranges::count(cart, dress.id) != 0,
                           .isOwn = held.contains(dress.subType),
                           .forever = isOwnedForEver(realm(), realm().uid(), dress.id)};
        if (offer) record.saleGold = offer->saleGold, record.saleEnds = offer->saleEnds, record.hot = offer->hot;
        record.update();
        records[look->kind].push_back(std::move(record));
    }
    return records;
}

void shopCtrl::buyInDressShop(int64_t shopItemID, int64_t count, int64_t price, bool active, bool wear) {
    const BoughtDress then = wear ? BoughtDress::Worn : active ? BoughtDress::Activated : BoughtDress::Kept;
    request("buyInDressShop", {shopItemID, count, price},
            [=](Realm& realm) { return buyDress(realm, realm.uid(), shopItemID, count, price, then); });
}

std::vector<std::vector<CartEntry>> shopCtrl::getDressShoppingCartList() const {
    std::map<int, std::vector<CartEntry>> byKind;
    for (const int64_t dress : player<DressCart>().dresses)
        if (const auto offer = dressOfferOf(realm(), dress))
            byKind[dressltCtrl::getDressKind(dress)].push_back({dress, offer->price(), dress});
    std::vector<std::vector<CartEntry>> groups;
    for (auto& [kind, entries] : byKind) groups.push_back(std::move(entries));
    return groups;
}

/// Whoever has shown the change already hears of a refusal too, and looks again.
static Realm::Work changingCart(Realm::Work work) {
    return [work = std::move(work)](Realm& realm) {
        realm.post(MESSAGE_ITEM_CASTLE_CART_CHANGE{});
        return work(realm);
    };
}
void shopCtrl::addToShoppingCart(int64_t shopItemID) {
    request("addToShoppingCart", {shopItemID}, changingCart([=](Realm& realm) { return putIntoCart(realm, realm.uid(), shopItemID); }));
}
void shopCtrl::removeFromShoppingCart(int64_t shopItemID) {
    request("removeFromShoppingCart", {shopItemID}, changingCart([=](Realm& realm) {
                std::erase(realm.player<DressCart>().dresses, shopItemID);
                return gErrDef::Err_None;
            }));
}
void shopCtrl::buyInDressShoppingCart(const std::map<int64_t, int64_t>& buyList, int64_t total) {
    request("buyInDressShoppingCart", {total}, changingCart([=](Realm& realm) { return buyDresses(realm, realm.uid(), buyList, total); }));
}

ErrCode takeOne(Realm& realm, Uid lord, ItemId item, bool buys) {
    const auto good = buys ? shopltCtrl::getShopItemByItemID(item) : std::nullopt;
    if (buys && !good) return gErrDef::Err_BUY_GOOD_FAILED;
    const ItemStack price = buys ? ItemStack{gIDDef::GOLD, good->price} : ItemStack{item, 1};
    if (countOf(realm, lord, price.id) < price.count) return buys ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    spend(realm, lord, {price});
    countDeed(realm, lord, gDeed::USE_ITEM, item);
    return gErrDef::Err_None;
}
