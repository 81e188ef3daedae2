#include "state/items/shopltCtrl.h"

#include "base/constants/edition.h"
#include "base/records/serverTime.h"
#include "engine/store/table.h"
#include "state/player/lord.h"

using shopltCtrl::Good;

static const engine::Table<Good> table("shop");

void Good::read(const engine::Cells& cells) {
    cells(NAMED(shopItemID, itemId, price, tab, hot, limit, most, days, edition, currency));
    cells("new", isNew), cells("ladder", ladderPrice), cells("once", limitNum);
    id = itemId;
    isLadder = !ladderPrice.empty();
    upperLimit = limitNum > 0;
}

const std::vector<Good>& shopltCtrl::goods() { return table.rows(); }
const Good* shopltCtrl::good(int64_t shopItemID) { return table.find(shopItemID); }

int64_t shopltCtrl::getPrice(int64_t shopItemID) { return getLadderPrice(shopItemID, 1); }
int64_t shopltCtrl::getLadderPrice(int64_t shopItemID, int64_t unit) {
    const Good* found = good(shopItemID);
    return found ? unitPrice(*found, unit) : 0;
}
int64_t shopltCtrl::unitPrice(const ShopGood& good, int64_t unit) {
    int64_t price = good.price;
    for (const ShopGood::Step& step : good.ladderPrice)
        if (step.from <= unit) price = step.price;
    return price;
}

int64_t shopltCtrl::totalPrice(const ShopGood& good, int64_t bought, int64_t count) {
    if (!good.isLadder) return good.price * count;
    int64_t total = 0;
    for (int64_t unit = 1; unit <= count; ++unit) total += unitPrice(good, bought + unit);
    return total;
}

std::optional<ShopGood> shopltCtrl::getShopItemByItemID(ItemId itemId) {
    for (const Good& good : goods())
        if (good.itemId == itemId && good.tab != "quick" && isShopItemValid(good.shopItemID)) return good;
    return {};
}
std::vector<ShopGood> shopltCtrl::getQuickShopItemArrayByItemID(ItemId itemId) {
    std::vector<ShopGood> found;
    for (const Good& good : goods())
        if (good.itemId == itemId && good.tab == "quick") found.push_back(good);
    return found;
}

bool shopltCtrl::isNew(int64_t shopItemID) {
    const Good* found = good(shopItemID);
    return found && found->isNew;
}
bool shopltCtrl::isShopItemValid(int64_t shopItemID) {
    const Good* found = good(shopItemID);
    if (!found || (!found->edition.empty() && found->edition != byEdition("yul", "wib"))) return false;
    return !found->days || serverTime() < endOf(*found);
}
int64_t shopltCtrl::endOf(const Good& good) { return good.days ? Realm::seen().player<Lord>().created + good.days * 86400 : 0; }
