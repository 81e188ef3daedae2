/*
 * Checks the auctions, the days on which their two boards sell, and the market's aid, carts and
 * typed bids. The auction tests run on a saved realm, bid through bidAs and read the listings
 * afresh, because listings() returns copies. Their main rule is that coins only change places:
 * what is in the bag, on the table and paid for winnings adds up to the starting sum. The other
 * tests start a TestClient where they need one, and move its clock or work its screens before they
 * read the result.
 */
#include <gmock/gmock.h>

#include <random>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "screens/trade/tradeBoardViewSingle.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/savedRealm.h"
#include "state/trade/auctions.h"
#include "state/trade/resourceAid.h"

using namespace auctions;

namespace {
struct Auctions : SavedRealm {
    Auctions() {
        for (const char* line : {"cheat city 16", "cheat activity 9001760 close", "cheat activity 9001760 open", "cheat phase 9001760"})
            play::command(line);
        // The sums are noted after the gift and before any bid, so accountedFor must return them
        // for the rest of a test.
        for (const ItemId currency : {gIDDef::GOLD, gIDDef::BORE}) {
            perform([&] { gain(realm, me(), {{currency, 100'000}}); });
            before[currency] = held(currency);
        }
    }
    Uid me() const { return realm.uid(); }
    int64_t held(ItemId id) const { return countOf(Realm::seen(), me(), id); }
    std::vector<Listing> listings() const { return listingsOf(Realm::seen(), newer); }
    ErrCode bidAs(Uid lord, const Listing& listing, int64_t price) {
        return realm.perform("bid", [&](Realm& running) { return bid(running, lord, listing.shopID, price); });
    }
    /// What he holds, has on the table, and has paid for what he won.
    int64_t accountedFor(ItemId currency) const {
        // A leading bid has already left the bag, so the listing's price stands in for it: of
        // 1,000 coins, a bid of 300 leaves 700 + 300. Once another lord leads, the 300 must be
        // back in the bag.
        int64_t sum = held(currency);
        for (const Listing& listing : listings())
            if (listing.ownUid == me() && listing.res == currency) sum += listing.price;
        // Failed auctions are skipped because their coins came back; counting costnum for them
        // would add the same coins twice.
        for (const AuctionResult& result : Realm::seen().read<BidderRecords>(me()).results)
            if (!result.isAuctionFail && result.costid == currency) sum += result.costnum;
        return sum;
    }
    std::map<ItemId, int64_t> before;
};
}  // namespace

TEST_F(Auctions, LoseNoCoinThroughBidsRestartsAndTheEnd) {
    // The seed is fixed, so a turn that fails can be played again. Refused bids aren't filtered
    // out, since the sums must hold after them too.
    std::mt19937 random(7);
    int won = 0;
    for (int turn = 0; turn < 400 && !listings().empty(); ++turn) {
        const auto all = listings();
        const Listing& listing = all[random() % all.size()];
        const int64_t steps = 1 + int64_t(random() % 3);
        const Uid bidder = random() % 2 ? me() : lordsOfSize(Realm::seen(), 16, 8)[random() % 8];
        // About one bid in twenty goes 50 beyond the fixed price. The others raise by one to three
        // steps: a price of 200 with a plus of 10 becomes 210, 220 or 230.
        bidAs(bidder, listing, random() % 20 ? listing.price + steps * listing.plus : *listing.fixedPrice + 50);
        if (turn % 40 == 0) reopen();
        if (turn % 4 == 0) play::command("clock 700");
        for (const auto& [currency, sum] : before) ASSERT_EQ(accountedFor(currency), sum) << currency << ", turn " << turn;
    }
    // Without a win the paid part of the sum would go untested, so at least three are required.
    for (const AuctionResult& result : Realm::seen().read<BidderRecords>(me()).results) won += !result.isAuctionFail;
    EXPECT_GT(won, 2);
}

TEST_F(Auctions, RefuseWhatTheyCantTake) {
    const Listing listing = listings().front();
    EXPECT_EQ(bidAs(me(), listing, listing.price + listing.plus - 1), auctionErrors::overtaken);
    EXPECT_EQ(bidAs(me(), listing, listing.price + listing.plus), gErrDef::Err_None);
    // The same amount is too low by now as well, but the leader is told that the leading bid is
    // his own.
    EXPECT_EQ(bidAs(me(), listing, listing.price + listing.plus), auctionErrors::ownBid);
    // Leading doesn't keep him from buying outright. He offers twice the fixed price, and the sum
    // below holds only if the recorded cost is what really left his bag.
    EXPECT_EQ(bidAs(me(), listing, *listing.fixedPrice * 2), gErrDef::Err_None) << "buys at the fixed price";
    EXPECT_EQ(accountedFor(listing.res), before[listing.res]);
    EXPECT_EQ(bidAs(me(), listing, *listing.fixedPrice), auctionErrors::over);
    // The factor of -1 turns the gift into a withdrawal that empties both purses. The check after
    // it leaves open which refusal comes.
    perform([&] { gain(realm, me(), {{gIDDef::GOLD, held(gIDDef::GOLD)}, {gIDDef::BORE, held(gIDDef::BORE)}}, -1); });
    EXPECT_NE(bidAs(me(), listings().front(), *listings().front().fixedPrice), gErrDef::Err_None);
}

TEST_F(Auctions, TakeBidsFromTheirBeginningUntilTheirEnd) {
    using Case = std::tuple<int, int, ErrCode>;  // when it begins and ends, in seconds from now
    // The beginning belongs to the span, the end doesn't: {0, 1} is open, {1, 100} begins a second
    // too late and {-100, 0} has just ended. He leads after the second case, yet the later ones
    // expect over, so the time is checked before the leader.
    const Case cases[] = {{1, 100, auctionErrors::over}, {0, 1, 0}, {-100, 0, auctionErrors::over}, {-100, -1, auctionErrors::over}};
    for (const auto& [begins, ends, refusal] : cases) {
        perform([&] {
            Listing& listing = realm.of<Sale>(newer).listings.front();
            listing.begin = realm.now() + begins, listing.end = realm.now() + ends;
        });
        EXPECT_EQ(bidAs(me(), listings().front(), listings().front().nextPrice()), refusal) << begins << " " << ends;
    }
}

TEST_F(Auctions, GoodsWaitForRoomInTheBag) {
    const auto all = listings();
    const Listing& listing = all.front();
    const int64_t had = held(listing.item.id);
    // A full bag must neither stop the purchase nor lose the goods. They wait through the restart
    // and arrive once there is room.
    play::command("cheat bagRoom 0");
    EXPECT_EQ(bidAs(me(), listing, *listing.fixedPrice), gErrDef::Err_None);
    EXPECT_EQ(held(listing.item.id), had);
    reopen();
    play::command("cheat bagRoom 900");
    play::wait(0.1f);
    EXPECT_EQ(held(listing.item.id), had + listing.item.count);
}

TEST_F(Auctions, ALateBidProlongsAListingOnlySoOften) {
    const Listing listing = listings().front();
    // With thirty seconds left a bid counts as late and moves the end by 60 seconds.
    play::command("clock " + std::to_string(listing.end - realm.now() - 30));
    int64_t end = listing.end;
    for (int bids = 1; bids <= int(listing.delayTime) + 2; ++bids) {
        const Listing now = listings().front();
        ASSERT_EQ(now.shopID, listing.shopID);
        EXPECT_EQ(now.end, end) << bids;
        if (bidAs(me(), now, now.price + now.plus)) break;
        if (bids <= listing.delayTime) end += 60, play::command("clock 60");
    }
}

TEST(TheBoards, SayWhenTheNextBiddingBegins) {
    TestClient client;
    Realm& realm = Realm::running();
    const int64_t monday = nextTurn(Period::Week, realm.now());
    constexpr int64_t day = span::day, opens = 2 * span::hour, late = 23 * span::hour;
    struct Case {
        int64_t now, board, begins;  // from Monday
    };
    // Newer sells on days 0 to 4 and earlier on days 4 to 6, from two o'clock on. On Friday at
    // 23:00, 4 * day + late, the newer board waits for the next Monday, but the earlier one just
    // for Saturday.
    const Case cases[] = {{late, newer, day + opens},
                          {2 * day, earlier, 4 * day + opens},
                          {4 * day + late, newer, 7 * day + opens},
                          {4 * day + late, earlier, 5 * day + opens},
                          {6 * day, newer, 7 * day + opens},
                          {6 * day + late, earlier, 11 * day + opens}};
    for (const auto& [now, board, begins] : cases) {
        // moveClock takes a step, not a time, hence the difference.
        realm.moveClock(monday + now - realm.now());
        client.frames(2);
        EXPECT_EQ(nextBidding(realm, board), monday + begins) << now / span::hour << " " << board;
    }
}

TEST(TheBoards, SellOnTheirOwnDays) {
    TestClient client;
    Realm& realm = Realm::running();
    const int64_t monday = nextTurn(Period::Week, realm.now());
    for (const int day : {0, 4, 5, 6}) {
        realm.moveClock(monday + day * span::day + 12 * span::hour - realm.now());
        client.frames(2);
        EXPECT_EQ(listingsOf(realm, newer).empty(), day > 4) << day;
        EXPECT_EQ(listingsOf(realm, earlier).empty(), day < 4) << day;
    }
}

TEST(TheMarket, SendsHomeWhatAnAllyMayNotReceive) {
    TestClient client;
    const Uid ally = lordsOfSize(Realm::seen(), 10, 1).front();
    const int64_t allowance = leftToReceive(Realm::seen(), ally).at(gIDDef::WOOD);
    struct Case {
        ItemId resource;
        int64_t sent, taxPerMille, received, comesHome;
    };
    // The rows share one realm, so their order matters. The tax comes off first, rounded down: 166
    // less 10% is 149.4, so 149 arrive. That leaves allowance - 149 for the third row and nothing
    // for the fourth. In the last, 5/4 of the allowance fill it after a tax of 20%, and the other
    // 3/4 go home untaxed.
    const Case cases[] = {{gIDDef::WOOD, 166, 100, 149, 0},
                          {gIDDef::WOOD, 0, 100, 0, 0},
                          {gIDDef::WOOD, allowance, 0, allowance - 149, 149},
                          {gIDDef::WOOD, 500, 100, 0, 500},
                          {gIDDef::FOOD, 2 * allowance, 200, allowance, 2 * allowance - allowance * 5 / 4}};
    for (const auto& [resource, sent, tax, received, comesHome] : cases) {
        std::vector<ItemStack> load{{resource, sent}};
        int64_t got = 0;
        client.realm()->perform("aid", [&](Realm& realm) {
            // receiveAid returns what arrives and leaves in load what goes back.
            for (const ItemStack& each : receiveAid(realm, ally, load, tax)) got += each.count;
            return gErrDef::Err_None;
        });
        EXPECT_EQ(got, received) << sent;
        EXPECT_EQ(load.empty() ? 0 : load.front().count, comesHome) << sent;
    }
}

TEST(TheMarket, LoadsNoMoreThanItsCartsCarry) {
    TestClient client;
    play::leadTo("member");
    client.open("marketView");
    client.wait(0.5f);
    client.drag("marketResSingle#2/Slider_res", 0.5f);
    client.drag("marketResSingle/Slider_res", 1);
    EXPECT_EQ(client.text("Text_load"), "180,000/180,000");
    EXPECT_EQ(client.text("marketResSingle/Text_count"), "90,000") << "what the other leaves";
    // Giving the difference sets the wood to exactly 30,000. Half of that and the other row's
    // 90,000 make 105,000; the room that this frees isn't filled up by the other row.
    client.realm().give(gIDDef::WOOD, 30'000 - client.realm().count(gIDDef::WOOD));
    client.wait(0.3f);
    EXPECT_EQ(client.text("Text_load"), "105,000/180,000") << "half of what he still has";
}

TEST(TheMarket, ReadsTheNumberInATypedBid) {
    // The first run of digits counts, without leading zeros. If nothing remains, the bid is empty.
    const std::pair<const char*, const char*> cases[] = {{"12ab34", "12"}, {"ab", ""}, {"0", ""}, {"x007", "7"}, {"", ""}};
    for (const auto& [typed, bid] : cases) EXPECT_EQ(tradeBoardViewSingle::cleanBid(typed), bid) << typed;
}
