#include "state/trade/salesRoomAgCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/lists.h"
#include "base/records/mainCity.h"
#include "state/activities/timetable.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/trade/auctions.h"

using namespace auctions;

static const BidderRecords& ownRecords() { return Realm::seen().player<BidderRecords>(); }

bool salesRoomAgCtrl::checkOpenCond() const { return realm().uid() && mayBid(realm(), realm().uid()); }
bool salesRoomAgCtrl::checkEnoughRes(int64_t amount, ItemId resId) const { return ownCount(resId) >= amount; }
int64_t salesRoomAgCtrl::getBoreNum() const { return ownCount(gIDDef::BORE); }
bool salesRoomAgCtrl::isOnSale(int64_t shopID) const { return findListing(realm(), shopID); }
bool salesRoomAgCtrl::isLeading(int64_t shopID) const {
    const Listing* listing = findListing(realm(), shopID);
    return listing && listing->ownUid == realm().uid();
}

/// Between two sales it counts to the next day's bidding.
salesRoomAgCtrl::Timing salesRoomAgCtrl::getTimeAndStatus(int64_t board) const {
    const std::vector<Listing> listings = listingsOf(realm(), board);
    if (listings.empty()) return {nextBidding(realm(), board), gSalesRoomStatus::WILL_BEGIN_STATUS};
    if (!listings.front().status) return {listings.front().begin, gSalesRoomStatus::WILL_BEGIN_STATUS};
    return {std::ranges::max(listings, {}, &Listing::end).end, gSalesRoomStatus::WILL_END_STATUS};
}

// --- The newer board

void salesRoomAgCtrl::sendNewInitMsg() {
    request("auctionList", {}, [](Realm& realm) {
        realm.post(MESSAGE_MARKET_NEW_TRADEBOARDRETURN{});
        return gErrDef::Err_None;
    });
}

std::vector<Listing> salesRoomAgCtrl::getSalesRoomData() const { return listingsOf(realm(), newer); }

void salesRoomAgCtrl::sendNewAddPlusMsg(int64_t shopID, int64_t price) {
    request("bidOnNewerBoard", {shopID, price}, [=](Realm& realm) { return bid(realm, realm.uid(), shopID, price); });
}

/// Beside each bid stands, where it took the lead from the player, that it did.
static std::vector<BidLog> historyOf(const Realm& realm, int64_t shopID) {
    const std::vector<Listing>& listings = realm.read<Sale>(newer).listings;
    const auto* listing = findIn(listings, shopID, &Listing::shopID);
    std::vector<BidLog> history;
    Uid leader = 0;
    for (const auto& [lord, price, time] : realm.read<ListingBids>(shopID).all) {
        const ItemId res = listing ? listing->res : gIDDef::BORE;
        const PlayerCard card = cardOf(realm, lord);
        history.insert(history.begin(), {std::atoi(gSalesRoomLogType::SELF_FIRST_PRICE), res, price, card.nickName, card.kid, time});
        if (leader == realm.uid() && lord != leader)
            history.insert(history.begin(), {std::atoi(gSalesRoomLogType::MORE_THAN_MY_PRICE), res, price, card.nickName, card.kid, time});
        leader = lord;
    }
    return history;
}

void salesRoomAgCtrl::sendNewLogMsg(int64_t shopID) {
    request("auctionHistory", {shopID}, [=](Realm& realm) {
        realm.post(MESSAGE_MARKET_NEW_TRADEBOARDRETURN_RECORD{historyOf(realm, shopID)});
        return gErrDef::Err_None;
    });
}

void salesRoomAgCtrl::sendNewSuccessLogMsg() {
    request("auctionResults", {}, [](Realm& realm) {
        realm.post(MESSAGE_MARKET_NEW_TRADEBOARD_SELFRECORD{});
        return gErrDef::Err_None;
    });
}

std::vector<AuctionResult> salesRoomAgCtrl::getSuccessInfo() const {
    const auto& results = ownRecords().results;
    return {results.rbegin(), results.rend()};
}

bool salesRoomAgCtrl::getHint() const { return ownRecords().hasNews; }

void salesRoomAgCtrl::sendClearHintMsg() {
    Realm::running().perform("clearAuctionHint", [](Realm& realm) {
        realm.player<BidderRecords>().hasNews = false;
        realm.post(MESSAGE_MARKET_NEW_TRADEBOARD_CLEARHINT{});
        realm.post(MESSAGE_MAINCITY_VIEW_UPDATE_MARKET_AUCTION{});
        return gErrDef::Err_None;
    });
}

// --- The earlier board

void salesRoomAgCtrl::sendInitMsg() {
    request("earlierAuctionList", {}, [](Realm& realm) {
        realm.post(MESSAGE_MARKET_TRADEBOARDRETURN{});
        return gErrDef::Err_None;
    });
}

std::vector<Listing> salesRoomAgCtrl::getAllItemsInfo() const { return listingsOf(realm(), earlier); }

void salesRoomAgCtrl::sendAddPlusMsg(int64_t shopID, int64_t amount) {
    request("bidOnEarlierBoard", {shopID, amount}, [=](Realm& realm) {
        const ErrCode err = bid(realm, realm.uid(), shopID, amount);
        if (!err) realm.post(MESSAGE_MARKET_TRADEBOARDRETURN_CLOSELOADING{});
        return err;
    });
}

namespace {
constexpr int linesOnAPage = 20;

/// The first so many pages of an answer with `idx`, `datalog` and `wget`.
template <class Answer, class Entry>
Answer pagesOf(std::vector<Entry> latestLast, int pages) {
    const int64_t shown = std::min<int64_t>(std::ssize(latestLast), int64_t(std::max(1, pages)) * linesOnAPage);
    return {pages + 1, {latestLast.rbegin(), latestLast.rbegin() + shown}, shown < std::ssize(latestLast)};
}
}  // namespace

void salesRoomAgCtrl::sendLogMsg(int index) {
    request("auctionLog", {index}, [=](Realm& realm) {
        std::vector<AuctionLog> log;
        for (const BidderRecords::Line& line : realm.read<BidderRecords>(realm.uid()).log)
            log.push_back(
                {std::atoi(line.logType.c_str()), line.item.id, line.item.count, line.time, line.myGold, cardOf(realm, line.other)});
        realm.post(pagesOf<MESSAGE_MARKET_TRADEBOARDRETURN_RECORD>(std::move(log), index));
        return gErrDef::Err_None;
    });
}

static void postReturns(Realm& realm, int index) {
    realm.post(pagesOf<MESSAGE_MARKET_TRADEBOARDRETURN_GOLDRECORD>(realm.read<BidderRecords>(realm.uid()).returns, index));
}

void salesRoomAgCtrl::sendGoldLogMsg(int index) {
    returnPages_ = index;
    request("auctionReturns", {index}, [=](Realm& realm) {
        postReturns(realm, index);
        return gErrDef::Err_None;
    });
}

int64_t salesRoomAgCtrl::getNotReceiveGold() const {
    int64_t gold = 0;
    for (const GoldReturn& each : ownRecords().returns) gold += each.gold;
    return gold;
}

/// All of them, or the one with that id. The list that is on the screen follows, as long as it is.
static ErrCode collect(Realm& realm, std::optional<int64_t> id, int pages) {
    const int64_t gold = takeReturns(realm, realm.uid(), id);
    if (!gold) return gErrDef::ERR_AWARD_HAVE_GET;
    gain(realm, realm.uid(), {{gIDDef::GOLD, gold}});
    postReturns(realm, pages);
    return gErrDef::Err_None;
}

void salesRoomAgCtrl::sendReceiveGold() {
    request("collectAuctionGold", {}, [pages = returnPages_](Realm& realm) { return collect(realm, {}, pages); });
}
void salesRoomAgCtrl::sendReceiveOneGold(const GoldReturn& entry) {
    request("collectOneAuction", {entry.id}, [id = entry.id, pages = returnPages_](Realm& realm) { return collect(realm, id, pages); });
}
