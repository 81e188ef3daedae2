#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/playerCard.h"

/// Something that the travelling merchant offers.
struct StoreOffer {
    int64_t shopItemID = 0;
    ItemId itemId = 0;
    int64_t itemNum = 0;
    int64_t price = 0;
    std::optional<int64_t> primeprice;  // before the discount
    ItemId pricetype = 0;               // gold or a resource
    int quality = 0;                    // white 0 to red 6
    bool operator==(const StoreOffer&) const = default;
};

/// Something that is being auctioned.
struct Listing {
    int64_t shopID = 0;
    int classify = 0;                   // category 1 to 4
    int status = 0;                     // announced 0, bidding 1
    int64_t begin = 0, end = 0;         // of the bidding
    std::optional<Uid> ownUid;          // the highest bidder
    std::set<Uid> bidders;
    int64_t price = 0, plus = 0;        // price now, bid step
    std::optional<int64_t> fixedPrice;  // buys it at once
    ItemId res = 0;                     // currency
    ItemStack item;
    int64_t _delay = 0, delayTime = 0;  // late bids so far, and from how many on the end is final
    /// The least that can be bid. It asks for no more than what buys the goods.
    int64_t nextPrice() const { return std::min(price + plus, fixedPrice.value_or(price + plus)); }
    KEPT(shopID, classify, status, begin, end, ownUid, bidders, price, plus, fixedPrice, res, item, _delay, delayTime)
};

// --- Auctions ---

/// The listings are known. With `name` "bore" only the currency held changed.
struct MESSAGE_MARKET_NEW_TRADEBOARDRETURN { std::string name; };
/// A price changed.
struct MESSAGE_MARKET_NEW_TRADEBOARD_UI {};
/// A bid on one listing.
struct BidLog { int logType = 0; ItemId costid = 0; int64_t costnum = 0; std::string name2; int64_t kid2 = 0, time = 0; };
struct MESSAGE_MARKET_NEW_TRADEBOARDRETURN_RECORD { std::vector<BidLog> logInfo; };
/// How an auction ended in which the player had bid.
struct AuctionResult {
    bool isAuctionFail = false;  // another got it
    ItemId itemID = 0;
    int64_t itemCount = 0;
    ItemId costid = 0;
    int64_t costnum = 0, time = 0;
    KEPT(isAuctionFail, itemID, itemCount, costid, costnum, time)
};
/// The player's own results are known.
struct MESSAGE_MARKET_NEW_TRADEBOARD_SELFRECORD {};
/// The notice was cleared.
struct MESSAGE_MARKET_NEW_TRADEBOARD_CLEARHINT {};

// --- The earlier auction board ---

/// Listings or gold changed; a bid was answered; the board must close.
struct MESSAGE_MARKET_TRADEBOARDRETURN {};
struct MESSAGE_MARKET_TRADEBOARDRETURN_CLOSELOADING {};
struct MESSAGE_MARKET_TRADEBOARDRETURN_CLOSE {};
/// What happened in an auction that the player took part in.
struct AuctionLog {
    int logType = 0;  // gSalesRoomLogType
    ItemId item = 0;
    std::optional<int64_t> num, time;
    int64_t myGold = 0;     // the player's bid that was topped
    PlayerCard otherInfo;
};
/// Gold that came back from an auction.
struct GoldReturn {
    int64_t id = 0;
    ItemId item = 0;
    int64_t num = 0, gold = 0, time = 0;
    bool show = true;
    KEPT(id, item, num, gold, time, show)
};
/// Pages of these; `idx` is the page to ask for next, `wget`: there may be more.
struct MESSAGE_MARKET_TRADEBOARDRETURN_RECORD { int idx = 0; std::vector<AuctionLog> datalog; bool wget = false; };
struct MESSAGE_MARKET_TRADEBOARDRETURN_GOLDRECORD { int idx = 0; std::vector<GoldReturn> datalog; bool wget = false; };

// --- Merchant ---

/// The player had the offers renewed; the merchant renewed them by himself.
struct MESSAGE_STORES_REFRESH {};
struct MESSAGE_STORES_ALLREFRESH {};
/// An offer was bought and another took its place; or the reason why not.
struct MESSAGE_STORES_PURCHASE { ErrCode Err = 0; int64_t oldShopID = 0; std::optional<StoreOffer> newData; };

// --- Sending resources to an ally ---

/// Whom they go to.
struct CastleInfo { std::string nickName; int x = 0, y = 0; int64_t id = 0; int level = 0; };
struct MESSAGE_MARKET_GETUSERINFO { std::optional<CastleInfo> data; };
/// How much of each resource he may still receive.
struct MESSAGE_MARKET_REQ_OTHERINFO_BACK { ErrCode err = 0; std::map<ItemId, int64_t> leftCanGetRes; };
/// The market's button was used.
struct MESSAGE_BUILD_TRADE {};
