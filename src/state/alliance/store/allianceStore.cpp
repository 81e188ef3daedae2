/*
 * Connects the player's view of the store with the realm. The lists are read straight from the
 * current state, while whatever changes or fetches something goes through request, whose function
 * works on the realm and returns an error code. The rules for buying, stocking and returning lie
 * in the functions called there.
 */
#include "state/alliance/store/allianceStore.h"

#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/rules/answer.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/store/stock.h"

// Passes on each purchase with its time, without dropping those of earlier days; a count holds
// only for the day of its time.
static const MemberDetail customer([](const Realm& realm, AllianceMember& member) {
    const StoreCustomer& customer = realm.read<StoreCustomer>(member.card.uid);
    member.lastReturnGoodsTime = customer.returnedAt;
    for (const auto& [item, purchase] : customer.bought) member.aStoreBuyInfo[item] = {purchase.count, purchase.time};
});

void allianceStore::reqAllianceItemStoreData() {
    request("reqAllianceItemStoreData", {}, answerMember<MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS>);
}

// Follows the order of the table of goods, not of the stock, and leaves out goods with nothing in
// store.
std::vector<AllianceGood> allianceStore::getItemList() const {
    std::vector<AllianceGood> list;
    const auto& stock = read<AllianceStock>(allianceIdOf(realm(), realm().uid())).stock;
    for (const allianceltCtrl::GoodRow& good : allianceltCtrl::goods())
        if (stock.contains(good.item)) list.push_back({good.item, stock.at(good.item), good.endOfSale(realm().now())});
    return list;
}

std::vector<AllianceGood> allianceStore::getShopList() const {
    std::vector<AllianceGood> list;
    // Depends on the time of sale alone, not on the alliance's points; the amount is left empty.
    for (const allianceltCtrl::GoodRow& good : allianceltCtrl::goods())
        if (good.isSold(realm().now())) list.push_back({good.item, {}, good.endOfSale(realm().now())});
    return list;
}

void allianceStore::reqAllianceStoreBuy(ItemId item, int64_t count) {
    request("reqAllianceStoreBuy", {item, count}, [=](Realm& realm) { return buyFromAlliance(realm, realm.uid(), item, count); });
}
void allianceStore::reqAllianceItemShopBuy(ItemId item, int64_t count) {
    request("reqAllianceItemShopBuy", {item, count}, [=](Realm& realm) { return stockAllianceStore(realm, realm.uid(), item, count); });
}
void allianceStore::reqReturnGoods(ItemId item, int64_t count) {
    request("reqReturnGoods", {item, count}, [=](Realm& realm) { return returnFromStore(realm, realm.uid(), item, count); });
}

void allianceStore::reqStoreRecord(int kind) {
    request("reqStoreRecord", {kind}, [=](Realm& realm) -> ErrCode {
        const int64_t aid = allianceIdOf(realm, realm.uid());
        // Without an alliance there is no log to send, so the error is the only answer.
        if (!aid) return allianceErrors::notMember;
        realm.post(MESSAGE_ALLIACNE_SHOP_LOG_BACK{storeLogOf(realm, aid, kind)});
        return gErrDef::Err_None;
    });
}
