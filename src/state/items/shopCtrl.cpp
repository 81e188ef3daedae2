#include "state/items/shopCtrl.h"

#include "app/constdef/gameIDDef.h"
#include "engine/store/table.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"

namespace {
struct Good {
    ShopGood good;
    std::string tab;
    void read(const engine::Cells& cells) {
        cells("shopItemID", good.shopItemID);
        cells("itemId", good.itemId);
        cells("price", good.price);
        cells("tab", tab);
        good.id = good.itemId;
    }
};
const engine::Table<Good>& goods() {
    static const engine::Table<Good> table("shop");
    return table;
}
}  // namespace

const shopCtrl::Goods& shopCtrl::getShopItemList() const {
    static Goods sorted;
    sorted = {};
    for (const Good& each : goods().rows()) {
        auto& tab = each.tab == "resource" ? sorted.resource : each.tab == "battle" ? sorted.battle : each.tab == "gain" ? sorted.gain : sorted.other;
        tab.push_back(each.good);
    }
    return sorted;
}

std::optional<ShopGood> shopCtrl::getShopItemByItemID(ItemId itemId) const {
    for (const Good& each : goods().rows())
        if (each.good.itemId == itemId) return each.good;
    return {};
}

void shopCtrl::reqBuyInItemShop(int64_t shopItemID, int64_t count, bool useAtOnce) {
    request("reqBuyInItemShop", {shopItemID, count}, [=](Realm& realm) -> ErrCode {
        const Good* sold = goods().find(shopItemID);
        const int64_t most = sold && sold->good.price > 0 ? countOf(realm, gIDDef::GOLD) / sold->good.price : 0;
        if (count < 1 || count > most) {
            realm.post(MESSAGE_MALL_ERR{});
            return 0;
        }
        spend(realm, {{gIDDef::GOLD, sold->good.price}}, count);
        const auto& gives = backpackltCtrl::getResult(sold->good.itemId);
        if (useAtOnce && !gives.empty()) gain(realm, gives, count);
        else gain(realm, {{sold->good.itemId, 1}}, count);
        realm.post(MESSAGE_MALL_BUY_SUCCESS{shopItemID});
        realm.post(MESSAGE_MALL_SUCCESS{});
        return 0;
    });
}
