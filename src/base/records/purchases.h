#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/records/itemStack.h"

/// Something that can be bought with money. `rid` is its key everywhere.
struct Offer {
    int64_t rid = 0, ID = 0;
    int category = 0;
    bool isbuy = false, isdayget = false, recommend = false;
    std::string extraData;
};

/// What an offer contains. Prices in US dollars.
struct Gift {
    struct Discount { int kind = 0; double value = 0; };  // a percentage 1, a badge 2

    int64_t gold = 0;
    int64_t totalResource = 0, totalSpeed = 0;            // all resources; s of all speed-ups
    double price = 0, originalPrice = 0;
    Discount discount;
    std::vector<Reward> rewards;
    std::optional<int64_t> extraData;                     // how often it may be bought; once without it
};

/// How a purchase ended: of an offer, of a product of the store, or, without either, any.
struct PurchaseEnd { bool result = false; std::optional<int64_t> rid; std::optional<std::string> pName; };
struct MESSAGE_SERVER_RECHARGECENTER_REFRESH { PurchaseEnd data; };
/// What the player has spent so far is known.
struct MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH {};
/// A new level of castle or wall brings a gift for sale.
struct MESSAGE_SERVER_LEVEL_GIFT { int64_t bid = 0; int lv = 0; int64_t rid = 0; };
/// A gift for a new level of castle or wall was bought.
struct MESSAGE_MAINCITY_CASTLE_GIFT_MSG { bool success = false; std::vector<ItemStack> goods; };
/// A red packet with gold: it may not be bought; it was, for the form and for the list.
struct MESSAGE_SERVER_RECHARGECENTER_REDPACKETNEXTCEHCKFAIL {};
struct MESSAGE_SERVER_RECHARGECENTER_REDPACKETNEXTSUCCESS {};
struct MESSAGE_SERVER_RECHARGECENTER_REDPACKETSUCCESS {};
