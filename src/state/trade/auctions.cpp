#include "state/trade/auctions.h"

#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/records/activities.h"
#include "base/records/mainCity.h"
#include "engine/store/table.h"
#include "state/activities/timetable.h"
#include "state/chat/rules/happenings.h"
#include "state/descriptions/itemDesRead.h"
#include "state/developer/cheats.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/realm/passingNews.h"

namespace auctions {
namespace {
constexpr int64_t announcedFor = 2 * span::hour, bidOnFor = 20 * span::hour;
constexpr size_t listingsInASale = 12, recordsKept = 100;
constexpr int lowestBidder = CASTLE_LV6_LIMITED;
constexpr Deed BID{"bid"};  // about 0: bids that were taken
enum SalePhase { OfADay = 1, Announced, Bidding };

/// What may come under the hammer.
struct Lot {
    int64_t id = 0;
    std::string board;  // newer, earlier
    int classify = 1;
    ItemStack item;
    ItemId res = gIDDef::GOLD;
    int64_t price = 0, plus = 1, worth = 0;  // on the newer board it can be bought for its worth
    void read(const engine::Cells& cells) {
        cells(NAMED(id, board, classify, item.count, res, price, plus, worth)), cells("item", item.id);
    }
};
const engine::Table<Lot> lots("auctionLots");

// --- The listings

struct Found {
    int64_t board = 0;
    const Listing* listing = nullptr;
};
Found find(const Realm& realm, int64_t shopID) {
    for (const int64_t board : {newer, earlier}) {
        const auto& listings = realm.read<Sale>(board).listings;
        const auto found = std::ranges::find(listings, shopID, &Listing::shopID);
        if (found != listings.end()) return {board, &*found};
    }
    return {};
}
Listing& change(Realm& realm, const Found& found) {
    return *std::ranges::find(realm.of<Sale>(found.board).listings, found.listing->shopID, &Listing::shopID);
}

void tellListings(Realm& realm, int64_t board) {
    if (board == newer) realm.post(MESSAGE_MARKET_NEW_TRADEBOARDRETURN{});
    else realm.post(MESSAGE_MARKET_TRADEBOARDRETURN{});
}
void tellPrices(Realm& realm, int64_t board) {
    if (board == newer) realm.post(MESSAGE_MARKET_NEW_TRADEBOARD_UI{});
    else realm.post(MESSAGE_MARKET_TRADEBOARDRETURN{});
}

/// At the market and on the boards' tabs.
void tellNews(Realm& realm, Uid lord) {
    realm.postTo(lord, MESSAGE_MARKET_NEW_TRADEBOARD_CLEARHINT{});
    realm.postTo(lord, MESSAGE_MAINCITY_VIEW_UPDATE_MARKET_AUCTION{});
}

template <class Record>
void note(std::vector<Record>& records, Record record) {
    if (records.size() >= recordsKept) records.erase(records.begin());
    records.push_back(std::move(record));
}
/// The newer board keeps the bids themselves.
void log(Realm& realm, Uid lord, const char* logType, const Found& found, int64_t myGold, Uid other) {
    const Listing& listing = *found.listing;
    if (found.board == earlier && !isSimulated(lord))
        note(realm.of<BidderRecords>(lord).log, {logType, listing.item, realm.now(), myGold, other});
}

// --- How one ends

void finish(Realm& realm, int64_t shopID);
const Event listingEnds("listingEnds", finish);
void answerBid(Realm& realm, int64_t shopID);
const Event rivalAnswers("rivalAnswers", answerBid);

/// What was won waits for room in the bag.
const LordEvent goodsArrive("auctionGoods", [](Realm& realm, Uid lord, int64_t) {
    while (!realm.read<BidderRecords>(lord).won.empty() && !isBagFull(realm, lord)) {
        std::vector<ItemStack>& won = realm.of<BidderRecords>(lord).won;
        const ItemStack next = won.front();
        won.erase(won.begin());
        gain(realm, lord, {next});
    }
});
const AfterChange<Bag> roomForGoods([](Realm& realm, Uid lord) {
    if (!isSimulated(lord) && !realm.read<BidderRecords>(lord).won.empty() && !isBagFull(realm, lord))
        goodsArrive.at(realm, realm.now(), lord);
});
void giveGoods(Realm& realm, Uid lord, const ItemStack& goods, bool atOnce) {
    if (isBagFull(realm, lord)) realm.of<BidderRecords>(lord).won.push_back(goods);
    else atOnce ? gainShown(realm, lord, {goods}) : gain(realm, lord, {goods});
}

/// The winner has paid already.
void handOver(Realm& realm, const Found& found, bool atOnce) {
    const Listing& listing = *found.listing;
    const Uid winner = *listing.ownUid;
    giveGoods(realm, winner, listing.item, atOnce);
    countDeed(realm, winner, gDeed::SPEND, listing.res, listing.price);
    for (const Uid bidder : listing.bidders) {
        if (isSimulated(bidder)) continue;
        const bool hasLost = bidder != winner;
        if (!hasLost)
            tellInPassing(realm, winner, "auction_text_won", {{"names", keptText(itemDesRead::getName, listing.item.id)}},
                          listing.item.count);
        if (found.board == earlier) {
            log(realm, bidder, hasLost ? gSalesRoomLogType::OTHER_GET_ITEM : gSalesRoomLogType::SELF_GET_ITEM, found, 0, winner);
            continue;
        }
        BidderRecords& records = realm.of<BidderRecords>(bidder);
        note(records.results, {hasLost, listing.item.id, listing.item.count, listing.res, listing.price, realm.now()});
        records.hasNews |= !atOnce;
        realm.postTo(bidder, MESSAGE_MARKET_NEW_TRADEBOARD_SELFRECORD{});
        tellNews(realm, bidder);
    }
}

void close(Realm& realm, int64_t shopID, bool atOnce) {
    const Found found = find(realm, shopID);
    if (!found.listing) return;
    if (found.listing->ownUid) handOver(realm, found, atOnce);
    Sale& sale = realm.of<Sale>(found.board);
    std::erase_if(sale.listings, [=](const Listing& listing) { return listing.shopID == shopID; });
    sale.limits.erase(shopID);
    realm.drop<ListingBids>(shopID);
    listingEnds.cancel(realm, shopID);
    rivalAnswers.cancel(realm, shopID);
    tellListings(realm, found.board);
    if (sale.listings.empty()) realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{found.board});  // nobody can bid any more
}
void finish(Realm& realm, int64_t shopID) { close(realm, shopID, false); }

// --- Bids

/// It comes at once from the newer board, and waits to be collected at the earlier one.
void giveBack(Realm& realm, const Found& found, Uid newLeader) {
    const Listing& listing = *found.listing;
    const Uid lord = *listing.ownUid;
    if (isSimulated(lord) || found.board == newer) gain(realm, lord, {{listing.res, listing.price}});
    if (isSimulated(lord)) return;
    BidderRecords& records = realm.of<BidderRecords>(lord);
    if (found.board == newer) records.hasNews = true;
    else records.returns.push_back({realm.newId("goldReturn"), listing.item.id, listing.item.count, listing.price, realm.now()});
    const char* const outbid = found.board == earlier        ? "common_text_3367"
                               : listing.res == gIDDef::GOLD ? "auction_text_outbidGold"
                                                             : "auction_text_outbidTokens";
    tellInPassing(realm, lord, outbid, {{"item", keptText(itemDesRead::getName, listing.item.id)}});
    log(realm, lord, gSalesRoomLogType::MORE_THAN_MY_PRICE, found, listing.price, newLeader);
    tellNews(realm, lord);
}

/// Lords bid against each other all day long; the player they answer soon.
void expectAnswer(Realm& realm, const Listing& listing) {
    rivalAnswers.at(realm, realm.now() + realm.roll(span::minute, 8 * span::minute), listing.shopID);
}
}  // namespace

bool mayBid(const Realm& realm, Uid lord) { return castleLevelOf(realm, lord) >= lowestBidder; }
static const UselessRule tokensAreForBidders([](const Realm& realm, Uid lord, ItemId id) -> ErrCode {
    return id == gIDDef::BORE && !mayBid(realm, lord) ? gErrDef::ERR_CASTLE_LV_NOT_ENOUGH : gErrDef::Err_None;
});

ErrCode bid(Realm& realm, Uid lord, int64_t shopID, int64_t price) {
    const Found found = find(realm, shopID);
    if (!found.listing || realm.now() < found.listing->begin || found.listing->end <= realm.now()) return auctionErrors::over;
    if (!mayBid(realm, lord)) return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    const Listing& listing = *found.listing;
    if (const ErrCode err = whyUseless(realm, lord, {{listing.item.id, 1}}, listing.item.count)) return err;
    const bool leads = listing.ownUid == lord, buys = listing.fixedPrice && price >= *listing.fixedPrice;
    if (buys) price = *listing.fixedPrice;
    else if (price < listing.nextPrice()) return leads ? auctionErrors::ownBid : auctionErrors::overtaken;
    const int64_t due = price - (leads ? listing.price : 0);
    if (countOf(realm, lord, listing.res) < due)
        return listing.res == gIDDef::GOLD ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_RESOUCH_NOT_REACH;

    gain(realm, lord, {{listing.res, due}}, -1);  // not spent: it may come back
    const bool outbids = listing.ownUid && !leads;
    if (outbids) giveBack(realm, found, lord);
    log(realm, lord, outbids ? gSalesRoomLogType::MORE_THAN_OTHER_PRICE : gSalesRoomLogType::SELF_FIRST_PRICE, found, 0,
        listing.ownUid.value_or(0));
    realm.of<ListingBids>(shopID).all.push_back({lord, price, realm.now()});
    countDeed(realm, lord, BID, 0);
    Listing& changed = change(realm, found);
    changed.ownUid = lord;
    changed.bidders.insert(lord);
    changed.price = price;
    if (buys) {
        close(realm, shopID, true);
        return gErrDef::Err_None;
    }
    if (changed._delay < changed.delayTime && changed.end - realm.now() <= span::minute) {
        ++changed._delay;
        changed.end += span::minute;
        listingEnds.at(realm, changed.end, shopID);
    }
    if (!isSimulated(lord)) expectAnswer(realm, changed);
    tellPrices(realm, found.board);
    return gErrDef::Err_None;
}

int64_t takeReturns(Realm& realm, Uid lord, std::optional<int64_t> id) {
    int64_t gold = 0;
    for (const GoldReturn& each : realm.read<BidderRecords>(lord).returns)
        if (!id || each.id == *id) gold += each.gold;
    if (!gold) return 0;
    std::erase_if(realm.of<BidderRecords>(lord).returns, [&](const GoldReturn& each) { return !id || each.id == *id; });
    realm.postTo(lord, MESSAGE_MARKET_TRADEBOARDRETURN{});
    tellNews(realm, lord);
    return gold;
}

const Listing* findListing(const Realm& realm, int64_t shopID) { return find(realm, shopID).listing; }

std::vector<Listing> listingsOf(const Realm& realm, int64_t board) {
    std::vector<Listing> listings = realm.read<Sale>(board).listings;
    for (Listing& listing : listings) listing.status = realm.now() >= listing.begin;
    return listings;
}

namespace {
// --- What the lords do

/// He goes up to a share of what it is worth to them.
bool lordBids(Realm& realm, Uid lord, const Listing& listing, double share) {
    const Found found = find(realm, listing.shopID);
    const int64_t next = listing.nextPrice();
    if (!found.listing || listing.ownUid == lord || double(next) > share * double(realm.read<Sale>(found.board).limits.at(listing.shopID)))
        return false;
    return bid(realm, lord, listing.shopID, next) == gErrDef::Err_None;
}

void answerBid(Realm& realm, int64_t shopID) {
    constexpr size_t interested = 8;
    const Found found = find(realm, shopID);
    if (!found.listing || !found.listing->ownUid || isSimulated(*found.listing->ownUid)) return;
    const Listing listing = *found.listing;
    std::vector<Uid> rivals = lordsOfSize(realm, castleLevelOf(realm, *listing.ownUid), interested);
    realm.dice().shuffle(rivals);
    for (const Uid rival : rivals)
        if (lordBids(realm, rival, listing, 1)) return;
}

/// They hold back at first, and go to their limits towards the end.
const Habit bidding("bidAtAuction", {.who = Circle::Kingdom, .every = 100s, .harmsHim = true}, [](Realm& realm, Uid lord) {
    constexpr double atFirst = 0.4;
    std::vector<Listing> open;
    for (const int64_t board : {newer, earlier})
        for (const Listing& listing : listingsOf(realm, board))
            if (listing.status) open.push_back(listing);
    if (open.empty()) return;
    const Listing& listing = realm.dice().pick(open);
    lordBids(realm, lord, listing, std::lerp(atFirst, 1., double(realm.now() - listing.begin) / double(listing.end - listing.begin)));
});

// --- The days of sale

void addListing(Realm& realm, int64_t board, const Lot& lot, int64_t begin, int64_t end) {
    Listing listing{.shopID = realm.newId("auction"), .classify = lot.classify, .begin = begin, .end = end};
    listing.price = lot.price;
    listing.plus = lot.plus;
    listing.res = lot.res;
    listing.item = lot.item;
    if (board == newer) {
        listing.fixedPrice = lot.worth;
        listing.delayTime = 5;
    }
    Sale& sale = realm.of<Sale>(board);
    sale.limits[listing.shopID] = lot.worth * realm.roll(45, 95) / 100;
    listingEnds.at(realm, end, listing.shopID);
    sale.listings.push_back(std::move(listing));
}

std::vector<const Lot*> lotsOf(int64_t board) {
    std::vector<const Lot*> ofBoard;
    for (const Lot& lot : lots.rows())
        if (lot.board == (board == newer ? "newer" : "earlier")) ofBoard.push_back(&lot);
    return ofBoard;
}

/// As many of each category, all different.
void openSale(Realm& realm, int64_t board, int64_t begin, int64_t lasts = bidOnFor) {
    std::vector<const Lot*> drawn = lotsOf(board);
    realm.dice().shuffle(drawn);
    std::map<int, size_t> taken;
    std::erase_if(drawn, [&](const Lot* lot) { return board == newer && ++taken[lot->classify] > listingsInASale / 4; });
    drawn.resize(std::min(drawn.size(), listingsInASale));
    for (size_t place = 0; place < drawn.size(); ++place)
        addListing(realm, board, *drawn[place], begin, begin + lasts * int64_t(place + listingsInASale) / int64_t(2 * listingsInASale));
}

/// The dearest of a sale is told to everybody: when the bidding begins, and shortly before its own ends.
constexpr int64_t lastCall = 10 * span::minute;
const Event bestEndsSoon("bestListingEndsSoon", [](Realm& realm, int64_t shopID) {
    if (const Found found = find(realm, shopID); found.listing)
        tellOfAuction(realm, found.listing->item, lowestBidder, lastCall / span::minute);
});
void praiseBest(Realm& realm, int64_t board) {
    const auto& listings = realm.read<Sale>(board).listings;
    if (listings.empty()) return;
    const Listing best = *std::ranges::max_element(listings, {}, &Listing::price);
    tellOfAuction(realm, best.item, lowestBidder);
    bestEndsSoon.at(realm, best.end - lastCall, best.shopID);
}

/// The bidding may begin earlier than it was announced for: a cheat has moved the clock's hand.
void beginBidding(Realm& realm, int64_t board) {
    for (Listing& listing : realm.of<Sale>(board).listings) {
        listing.end += realm.now() - listing.begin;
        listing.begin = realm.now();
        listingEnds.at(realm, listing.end, listing.shopID);
    }
}

void endSale(Realm& realm, int64_t board) {
    for (const Listing& listing : listingsOf(realm, board)) finish(realm, listing.shopID);
}

void saleChanged(Realm& realm, const timetable::Standing& now) {
    const timetable::Running phase = now.phase(2);
    if (phase.kind != Bidding) endSale(realm, now.id);
    if (phase.kind == Announced) openSale(realm, now.id, phase.ends);
    if (phase.kind == Bidding) {
        const int64_t left = phase.ends - realm.now();  // less than all of it in a kingdom that is founded meanwhile
        if (realm.read<Sale>(now.id).listings.empty() && left > span::hour) openSale(realm, now.id, realm.now(), left);
        beginBidding(realm, now.id);
        praiseBest(realm, now.id);
    }
    tellListings(realm, now.id);
    if (now.id != earlier || now.isOpen()) return;
    for (const Uid lord : realm.owners<BidderRecords>())
        if (const int64_t gold = takeReturns(realm, lord))
            awardPrizes(realm, lord, "auction_text_returned", {{gIDDef::GOLD, gold}}, PrizeKind::Regular);
    realm.post(MESSAGE_MARKET_TRADEBOARDRETURN_CLOSE{});
}

timetable::Row daysOfSale(int64_t board, int64_t first, int days) {
    const timetable::Phase day{OfADay, span::day, days, {{Announced, announcedFor}, {Bidding, bidOnFor}}};
    return {.id = board,
            .every = span::week,
            .first = first,
            .phases = {{.kind = gActivityState::OPEN, .lasts = days * span::day, .inner = {day}}},
            .changed = saleChanged};
}
const timetable::Schedule newerBoard(daysOfSale(newer, 0, 5));
const timetable::Schedule earlierBoard(daysOfSale(earlier, 4 * span::day, 3));

// --- Cheats

/// The listings that a cheat means: that one, or all on which the player has bid.
std::vector<Listing> meant(const Realm& realm, std::optional<int64_t> shopID) {
    std::vector<Listing> listings;
    for (const int64_t board : {newer, earlier})
        for (const Listing& listing : listingsOf(realm, board))
            if (shopID ? listing.shopID == *shopID : listing.bidders.contains(realm.uid())) listings.push_back(listing);
    return listings;
}

const Cheat lordBidsCheat("lordBids", "[LISTING]", "a lord tops the price of that listing, or of all on which you have bid",
                          [](Realm& realm, std::optional<int64_t> shopID) -> ErrCode {
                              const auto listings = meant(realm, shopID);
                              for (const Listing& listing : listings)
                                  for (const Uid lord : lordsOfSize(realm, castleLevelOf(realm, realm.uid()), 8))
                                      if (listing.ownUid != lord && !bid(realm, lord, listing.shopID, listing.nextPrice())) break;
                              return listings.empty() ? Cheat::misused : Cheat::done;
                          });
const Cheat endListingCheat("endListing", "[LISTING]", "ends that listing, or all on which you have bid",
                            [](Realm& realm, std::optional<int64_t> shopID) -> ErrCode {
                                const auto listings = meant(realm, shopID);
                                for (const Listing& listing : listings) finish(realm, listing.shopID);
                                return listings.empty() ? Cheat::misused : Cheat::done;
                            });
const Cheat listingsCheat("listings", "BOARD COUNT", "adds listings to a board's sale: 1 the earlier, 2 the newer",
                          [](Realm& realm, int board, int count) -> ErrCode {
                              const int64_t id = board == 1 ? earlier : newer;
                              if (board < 1 || board > 2 || count < 1 || count > 10000) return Cheat::misused;
                              const auto ofBoard = lotsOf(id);
                              for (int added = 0; added < count; ++added)
                                  addListing(realm, id, *ofBoard[size_t(added) % ofBoard.size()], realm.now(), realm.now() + bidOnFor);
                              tellListings(realm, id);
                              return Cheat::done;
                          });
}  // namespace

int64_t nextBidding(const Realm& realm, int64_t board) {
    const timetable::Standing now = timetable::standingOf(realm, board);
    const timetable::Running days = now.phase(0), day = now.phase(1);
    const bool isLast = day.ends >= days.ends;
    const int64_t opens = !now.isOpen() ? days.ends : isLast ? days.begins + span::week : day.ends;
    return opens + announcedFor;
}
}  // namespace auctions
