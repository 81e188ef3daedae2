#pragma once
#include "base/constants/activityDef.h"
#include "base/records/trade.h"
#include "state/realm/realm.h"

// The auctions of both boards. Each day's sale is announced for two hours and bid on for twenty; its listings end one after the other.
// A bid is paid at once, by its leader only what he raises it by, and whoever is outbid has all of it back.
namespace auctions {
/// A board is named by its activity.
inline constexpr int64_t newer = gActivityTimeActivityID::NEW_SALESROOM_ACTIVITY, earlier = gActivityTimeActivityID::SALESROOM_ACTIVITY;

struct Sale {  // of a board
    static constexpr std::string_view name = "auctionSale";
    std::vector<Listing> listings;      // that have not ended
    std::map<int64_t, int64_t> limits;  // what lords would pay at most, by shopID
    KEPT(listings, limits)
};

struct ListingBids {  // of a listing, by its shopID
    static constexpr std::string_view name = "auctionBids";
    struct Bid {
        Uid lord = 0;
        int64_t price = 0, time = 0;
        KEPT(lord, price, time)
    };
    std::vector<Bid> all;
    KEPT(all)
};

struct BidderRecords {  // of a player, the latest last
    static constexpr std::string_view name = "auctionRecords";
    struct Line {
        std::string logType;  // gSalesRoomLogType
        ItemStack item;
        int64_t time = 0, myGold = 0;
        Uid other = 0;
        KEPT(logType, item, time, myGold, other)
    };
    bool hasNews = false;
    std::vector<AuctionResult> results;  // of the newer board
    std::vector<Line> log;               // of the earlier one
    std::vector<GoldReturn> returns;     // still to be collected
    std::vector<ItemStack> won;          // that waits for room in the bag
    KEPT(hasNews, results, log, returns, won)
};

/// When the next bidding on a board begins, while none runs.
int64_t nextBidding(const Realm& realm, int64_t board);
/// One at or above the fixed price buys at that price.
ErrCode bid(Realm& realm, Uid lord, int64_t shopID, int64_t price);
/// How much gold came back from the earlier board, by that return or by all; it has to be given to him.
int64_t takeReturns(Realm& realm, Uid lord, std::optional<int64_t> id = {});

bool mayBid(const Realm& realm, Uid lord);
/// On either board; null once it has ended.
const Listing* findListing(const Realm& realm, int64_t shopID);
/// With what its status is now.
std::vector<Listing> listingsOf(const Realm& realm, int64_t board);
}  // namespace auctions

namespace auctionErrors {
inline constexpr ErrCode over = 92201, overtaken = 92202, ownBid = 92203;
}
