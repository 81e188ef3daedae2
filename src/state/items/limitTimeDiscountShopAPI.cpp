#include "state/items/limitTimeDiscountShopAPI.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/serverTime.h"
#include "engine/store/table.h"
#include "state/items/possessions.h"
#include "state/items/purchases.h"
#include "state/items/shopErrors.h"
#include "state/player/lord.h"

namespace {
constexpr int64_t day = 86400, every = 3;  // days until a good is on sale again

struct Discount {
    ShopGood good;
    void read(const engine::Cells& cells) {
        int64_t originalPrice = 0, most = 0;
        cells(NAMED(good.shopItemID, good.itemId, good.price, originalPrice, most));
        good.id = good.itemId;
        good.originalPrice = originalPrice;
        good.max = good.cur = most;
    }
};
const engine::Table<Discount> discounts("discounts");

struct Sale {
    static constexpr std::string_view name = "discounts";
    Purchases bought;
    KEPT(bought)
};

int64_t daysPlayed(int64_t now) { return now / day - Realm::seen().player<Lord>().created / day; }
}  // namespace

limitTimeDiscountShopAPI::Activity limitTimeDiscountShopAPI::getActivityInfo() const {
    const int64_t now = serverTime();
    return Realm::running().uid() ? Activity{true, day - now % day} : Activity{};
}

std::vector<ShopGood> limitTimeDiscountShopAPI::getShopItemList() const {
    std::vector<ShopGood> goods;
    const int64_t today = daysPlayed(serverTime());
    for (int64_t place = today % every; place < std::ssize(discounts.rows()); place += every) {
        ShopGood& good = goods.emplace_back(discounts.rows()[size_t(place)].good);
        good.cur = std::max<int64_t>(0, *good.max - player<Sale>().bought.count(good.shopItemID, today));
    }
    return goods;
}

void limitTimeDiscountShopAPI::buy(int64_t shopItemID, int64_t count) {
    request("limitTimeDiscountShopAPI.buy", {shopItemID, count}, [=, this](Realm& realm) -> ErrCode {
        const auto goods = getShopItemList();
        const auto* good = findIn(goods, shopItemID, &ShopGood::shopItemID);
        if (!good || count < 1) return gErrDef::Err_BUY_GOOD_FAILED;
        if (count > *good->cur) return shopErrors::boughtEnoughToday;
        if (countOf(realm, realm.uid(), gIDDef::GOLD) < good->price * count) return gErrDef::Err_GOLD_NOT_REACH;
        if (const ErrCode err = whyUseless(realm, realm.uid(), {{good->itemId, 1}}, count)) return err;
        spend(realm, realm.uid(), {{gIDDef::GOLD, good->price}}, count);
        gainShown(realm, realm.uid(), {{good->itemId, 1}}, count);
        realm.player<Sale>().bought.add(shopItemID, count, daysPlayed(realm.now()));
        realm.post(MESSAGE_ITEM_DISCOUNT_BUY_BACK{});
        return gErrDef::Err_None;
    });
}
