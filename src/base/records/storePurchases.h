#pragma once
#include <cstdint>
#include <string>

#include "engine/object/value.h"

/// What a store gives as proof that something was paid.
struct StoreReceipt {
    int64_t rid = 0;            // 0: not known
    std::string proof, signature, currency;
    std::string transaction;    // as the store wants it back when the purchase is finished
    std::string orderID;
    engine::Value pushID;
};

/// The realm sells: the store may take the money now.
struct MESSAGE_PURCHASE_ORDER { int64_t rid = 0; std::string orderID; };
/// It has checked a receipt. Only an accepted one is finished; one of another player waits for him.
struct MESSAGE_PURCHASE_VERIFIED { StoreReceipt receipt; bool accepted = false, ofAnother = false; };
/// A bag that costs nothing was given to him.
struct MESSAGE_LUCKY_GIFT_TAKEN { int64_t luckyGiftID = 0; };
/// The store has told its prices.
struct MESSAGE_STORE_PRICES {};
