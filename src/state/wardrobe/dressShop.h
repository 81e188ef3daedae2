#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/wardrobe.h"
#include "state/realm/realm.h"

// The dress shop. What it sells are dresses, each under its own id.

/// The price of a dress at this moment. Each week three are on sale and two are hot.
struct DressOffer {
    int64_t dress = 0, gold = 0;
    std::optional<int64_t> saleGold;
    int64_t saleEnds = 0;  // server time
    bool hot = false;
    int64_t price() const { return saleGold.value_or(gold); }
};
std::optional<DressOffer> dressOfferOf(const Realm& realm, int64_t dress);  // none for what isn't sold
std::optional<DressOffer> cheapestCastle(const Realm& realm);

/// What the player has marked to buy together.
struct DressCart {
    static constexpr std::string_view name = "dressCart";
    std::vector<int64_t> dresses;
    KEPT(dresses)
};

/// What becomes of a dress at once; otherwise it goes into the bag.
enum class BoughtDress { Kept, Activated, Worn };
/// Refused when `shown`, which the player agreed to, is no longer the price.
ErrCode buyDress(Realm& realm, Uid lord, int64_t dress, int64_t count, int64_t shown, BoughtDress then);
/// All or nothing. Those that were bought leave the cart.
ErrCode buyDresses(Realm& realm, Uid lord, const std::map<int64_t, int64_t>& counts, int64_t shown);
/// In place of other variants of the look that it makes needless, or that would make it so.
ErrCode putIntoCart(Realm& realm, Uid lord, int64_t dress);
