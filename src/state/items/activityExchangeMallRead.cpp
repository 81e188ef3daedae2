#include "state/items/activityExchangeMallRead.h"

#include "base/lists.h"
#include "engine/store/table.h"

static const engine::Table<activityExchangeMallRead::Offer> exchangeOffers("exchangeMall");

std::vector<activityExchangeMallRead::Offer> activityExchangeMallRead::getShopItemList(int64_t activityID) {
    std::vector<Offer> offers = exchangeOffers.rows();
    std::erase_if(offers, [=](const Offer& offer) { return offer.activityID != activityID; });
    return offers;
}
const activityExchangeMallRead::Offer* activityExchangeMallRead::getShopItem(int64_t shopItemID) { return exchangeOffers.find(shopItemID); }
const activityExchangeMallRead::Offer* activityExchangeMallRead::getShopItemByItemID(ItemId itemId) {
    return findIn(exchangeOffers.rows(), itemId, &Offer::shopitem);
}
