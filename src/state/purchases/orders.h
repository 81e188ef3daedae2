#pragma once
#include "base/records/storePurchases.h"
#include "engine/object/value.h"
#include "state/ctrl.h"

/// What a player has paid in all.
struct Spending {
    static constexpr std::string_view name = "spending";
    int64_t dollars() const { return cents / 100; }
    int64_t cents = 0;
    KEPT(cents)
};

/// The store's signature under a proof of purchase. The realm takes no other.
std::string storeSignature(std::string_view proof);

/// Begins a purchase of that offer. MESSAGE_PURCHASE_ORDER.
ErrCode placeOrder(Realm& realm, int64_t rid);
/// Gives the goods, once, to whoever placed the order. MESSAGE_PURCHASE_VERIFIED.
ErrCode verifyReceipt(Realm& realm, const StoreReceipt& receipt);

/// Gives an offer that was paid in another way. `wish`: what its kind needs to know from the buyer.
ErrCode giveOffer(Realm& realm, int64_t rid, const engine::Value& wish);

/// How the goods of a kind of offer are given. Where the buyer has a choice, `choose` checks and remembers it first.
struct OfferGoods {
    using Give = void (*)(Realm& realm, int64_t rid);
    using Choose = ErrCode (*)(Realm& realm, int64_t rid, const engine::Value& wish);
    OfferGoods(int buyType, Give give, Choose choose = nullptr);
};
