#include "state/items/limitTimeDiscountShopAPI.h"

#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/records/activities.h"
#include "engine/store/table.h"
#include "state/items/possessions.h"
#include "state/items/purchases.h"
#include "state/items/shopErrors.h"
#include "state/player/lord.h"

namespace {
constexpr int64_t day = 86400, every = 3;  // days: it opens on the player's first and then on each third, until midnight

struct Discount {
    ShopGood good;
    void read(const engine::Cells& cells) {
        int64_t original = 0, most = 0;
        cells("shopItemID", good.shopItemID);
        cells("itemId", good.itemId);
        cells("price", good.price);
        cells("originalPrice", original);
        cells("most", most);
        good.id = good.itemId;
        good.originalPrice = original;
        good.max = good.cur = most;
    }
};
const engine::Table<Discount> discounts("discounts");

struct Sale {
    static constexpr std::string_view name = "discounts";
    Purchases bought;
    bool told = false;  // the client knows that it is on
    KEPT(bought, told)
};

int64_t daysPlayed(int64_t now) { return now / day - Realm::seen().player<Lord>().created / day; }
bool isOn(int64_t now) { return Realm::running().uid() && daysPlayed(now) % every == 0; }

/// Of an absence only the last midnight counts.
const LordEvent saleTurns("saleTurns", [](Realm& realm, Uid lord, int64_t) {
    const int64_t present = realm.present();
    const bool wasOn = std::exchange(realm.of<Sale>(lord).told, isOn(present));
    if (wasOn != isOn(present)) realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});
    saleTurns.at(realm, (present / day + 1) * day, lord);
});
const AtLogin announceSale("discounts", [](Realm& realm) { saleTurns.at(realm, realm.now(), realm.uid()); });
}  // namespace

limitTimeDiscountShopAPI::Activity limitTimeDiscountShopAPI::getActivityInfo() const {
    const int64_t now = serverTime();
    return isOn(now) ? Activity{true, day - now % day} : Activity{};
}

std::vector<ShopGood> limitTimeDiscountShopAPI::getShopItemList() const {
    std::vector<ShopGood> goods;
    for (const Discount& discount : discounts.rows()) {
        ShopGood& good = goods.emplace_back(discount.good);
        good.cur = std::max<int64_t>(0, *good.max - player<Sale>().bought.count(good.shopItemID, daysPlayed(serverTime())));
    }
    return goods;
}

void limitTimeDiscountShopAPI::buy(int64_t shopItemID, int64_t count) {
    request("limitTimeDiscountShopAPI.buy", {shopItemID, count}, [=, this](Realm& realm) -> ErrCode {
        const auto goods = getShopItemList();
        const auto good = std::ranges::find(goods, shopItemID, &ShopGood::shopItemID);
        if (!isOn(realm.now()) || good == goods.end() || count < 1) return gErrDef::Err_BUY_GOOD_FAILED;
        if (count > *good->cur) return shopErrors::boughtEnoughToday;
        if (countOf(realm, realm.uid(), gIDDef::GOLD) < good->price * count) return gErrDef::Err_GOLD_NOT_REACH;
        if (const ErrCode err = whyUseless(realm, realm.uid(), good->itemId)) return err;
        spend(realm, realm.uid(), {{gIDDef::GOLD, good->price}}, count);
        gain(realm, realm.uid(), {{good->itemId, 1}}, count);
        realm.player<Sale>().bought.add(shopItemID, count, daysPlayed(realm.now()));
        realm.post(MESSAGE_ITEM_DISCOUNT_BUY_BACK{});
        return gErrDef::Err_None;
    });
}
