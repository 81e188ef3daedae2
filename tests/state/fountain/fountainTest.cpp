// Wishes at the fountain, and the treasures that they bring up.
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/activityDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/items.h"
#include "state/city/cityltCtrl.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "state/fountain/endlessTreasureRead.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/queues/queueCtrl.h"

using namespace gEndlessTreasureStatus;

namespace {
// Members are built in the order they are declared, so the client stands before any controller is
// fetched. The constructor then raises the city to 16 for every test.
struct WishingWell : testing::Test {
    TestClient client;
    treviFountainCtrl& fountain = VeskDGetCtrl<treviFountainCtrl>();
    endlessTreasureCtrl& treasures = VeskDGetCtrl<endlessTreasureCtrl>();
    queueCtrl& queues = VeskDGetCtrl<queueCtrl>();
    engine::Ref<engine::Object> listener = engine::create<engine::Object>();
    // Holds just the latest message. Whoever wants to know whether a request was answered must
    // empty it before asking, as wish() does.
    MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS answer;

    WishingWell() {
        client.command("cheat city 16");
        VeskDAddMessage<MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS>(&*listener, [this](auto& heard) { answer = heard; });
    }
    int64_t free() { return fountain.getTreviFountainMultipleTimes(); }
    int64_t held(ItemId id) { return client.realm().count(id); }
    void cheat(const std::string& words) { client.command("cheat " + words); }
    // Clears the answer, so that what a test reads afterwards belongs to this wish, and runs two
    // frames, so that the answer has come when the checks begin.
    void wish(ItemId resource) {
        answer = {};
        fountain.multiple(resource);
        client.frames(2);
    }
    // Takes the request as a pointer to a member, so that join, dig, stop and remove all get the
    // same two frames before their effect is checked.
    void act(void (endlessTreasureCtrl::*request)(int), int slot) {
        (treasures.*request)(slot);
        client.frames(2);
    }
    // Moves the running realm's clock in one leap. The frames after it let the controllers notice
    // what has come due meanwhile.
    void pass(int64_t seconds) {
        Realm::running().moveClock(seconds);
        client.frames(3);
    }
};
}  // namespace

TEST_F(WishingWell, GrantsFreeWishesEachDayAndThenTakesARisingPrice) {
    EXPECT_EQ(free(), 6) << "the city's fountain has level 16";
    cheat("freeWishes 1");
    cheat("wishMultiplier 5");
    cheat("activity " + std::to_string(gActivityTimeActivityID::BUMPER_TREVIFOUNTAIN) + " open");  // half as much again
    // Read after the activity has opened and before the wish, so that the expected sum rests on
    // the same yield as the wish itself.
    const int64_t iron = held(gIDDef::IRON), gives = fountain.getTreviFountainData().multipleResource[gIDDef::IRON].resTotal;
    wish(gIDDef::IRON);
    ASSERT_TRUE(answer.data);
    // The multiplier set by the cheat comes back as must, and the iron grows by five times
    // resTotal.
    EXPECT_EQ(answer.data->must, 5);
    EXPECT_EQ(held(gIDDef::IRON), iron + 5 * gives);
    EXPECT_EQ(treasures.getTreasureSetNum(), 1) << "the first wish brings a treasure";

    client.realm().give(gIDDef::GOLD, 100);
    const int64_t gold = held(gIDDef::GOLD);
    // The one free wish is gone, so these are paid. Each resource has its own price: iron costs 2
    // and then 4, while food starts at 2 again, 8 gold in all.
    wish(gIDDef::IRON);
    wish(gIDDef::IRON);
    wish(gIDDef::FOOD);
    EXPECT_EQ(held(gIDDef::GOLD), gold - 2 - 4 - 2);
    // A new day brings back the six free wishes in place of the cheat's one, and iron's price
    // falls back to 2.
    pass(86400);
    EXPECT_EQ(free(), 6);
    EXPECT_EQ(fountain.getTreviFountainData().multipleResource[gIDDef::IRON].gold, 2);
}

// Ten wishes are a single request. Without the privilege, with too little gold or beyond the day's
// limit it is refused as a whole, and neither free wishes nor gold are touched.
TEST_F(WishingWell, MakesTenWishesOrNone) {
    fountain.privilegeMultiple(gIDDef::STEEL);
    client.frames(2);
    EXPECT_EQ(free(), 6) << "not without the privilege";
    cheat("privilege 12");
    cheat("freeWishes 8");
    const auto ten = [&] {
        answer = {};
        fountain.privilegeMultiple(gIDDef::STEEL);
        client.frames(2);
    };
    // Eight of the ten are free, so two are paid: the first costs 2 and the second 4.
    EXPECT_EQ(fountain.getTreviFountainData().multipleResource[gIDDef::STEEL].goldTen, 2 + 4);
    // Brings the gold to exactly 5, one less than the price, whatever was there before. The sum of
    // 10'005 below counts on it.
    client.realm().give(gIDDef::GOLD, 5 - held(gIDDef::GOLD));
    ten();
    EXPECT_EQ(free(), 8) << "not with too little gold";
    client.realm().give(gIDDef::GOLD, 10'000);
    ten();
    EXPECT_EQ(answer.resData.size(), 10);
    EXPECT_EQ(held(gIDDef::GOLD), 10'005 - 6);
    // No free wishes are left, so all ten are paid. With the two from before that makes 12, and
    // ten more would make 22.
    ten();
    const int64_t gold = held(gIDDef::GOLD), steel = held(gIDDef::STEEL);
    ten();
    EXPECT_EQ(answer.err, gErrDef::Err_TREVIFOUNTAIN_CAST_GOLD_TIMES_LIMIT) << "12 were paid for: 20 a day is the most of steel";
    EXPECT_EQ(answer.resourceType, gIDDef::STEEL);
    EXPECT_EQ(held(gIDDef::GOLD), gold);
    EXPECT_EQ(held(gIDDef::STEEL), steel);
    client.realm().give(gIDDef::FREE_WISH_TIMES, 1);
    wish(gIDDef::STEEL);
    EXPECT_EQ(answer.err, gErrDef::Err_None) << "a free one is no purchase";
}

// A hundred wishes, none of them free, leave no treasure.
TEST_F(WishingWell, BringsNoTreasureForGold) {
    cheat("privilege 12");
    cheat("freeWishes 0");
    client.realm().give(gIDDef::GOLD, 100'000);
    for (int ten = 0; ten < 10; ++ten) fountain.privilegeMultiple(gIDDef::FOOD), client.frames(2);
    // Shows that the wishes were really made and paid for, as refused ones would leave no treasure
    // either.
    EXPECT_LT(held(gIDDef::GOLD), 95'000);
    EXPECT_EQ(treasures.getTreasureSetNum(), 0) << "there is gold in them";
}

TEST_F(WishingWell, GivesAGreatCastleAsMuchOfItsHarvestAsASmallerOne) {
    // Hides the fixture's wish(): here nothing is wished for, and only the amount on offer is
    // read.
    const auto wish = [&] { return fountain.getTreviFountainData().multipleResource.at(gIDDef::FOOD).otherTotal; };
    const auto treasure = [] { return endlessTreasureRead::getTreasureAward(1).front().front().count; };
    const auto yield = [](int level) { return cityltCtrl::level(BUILDID::FARM, level)->gain(gBuildGain::OUTPUT); };
    cheat("city 20");
    const int64_t smallTreasure = treasure();
    cheat("city 30");
    const int64_t smallWish = wish();
    cheat("city 130");
    // The product comes before the division, so that an integer quotient wouldn't lose the
    // fraction of the ratio. Wishes are measured against castle 30, treasures against castle 20.
    EXPECT_EQ(wish(), smallWish * yield(130) / yield(30));
    EXPECT_EQ(treasure(), smallTreasure * yield(130) / yield(20));
}

TEST_F(WishingWell, OftenGivesMoreThanOnce) {
    cheat("privilege 12");
    constexpr int wishes = 500;
    // Enough free wishes for all fifty rounds, so that neither gold nor the daily limit on paid
    // ones cuts the sample short.
    client.realm().give(gIDDef::FREE_WISH_TIMES, wishes);
    std::map<int64_t, int> times;
    for (int i = 0; i < wishes / 10; ++i) {
        fountain.privilegeMultiple(gIDDef::FOOD);
        client.frames(2);
        for (const WishResult& result : answer.resData) ++times[result.must];
    }
    // The shares add up to 1. Each count may be off by half of what is expected: for ten times
    // that is 15 of 500, give or take 7.5.
    const std::tuple<int, double> shares[] = {{10, .03}, {5, .07}, {2, .2}, {1, .7}};
    for (const auto& [multiplier, share] : shares) EXPECT_NEAR(times[multiplier], wishes * share, wishes * share / 2) << multiplier;
}

TEST_F(WishingWell, ACoinAddsAWishThatWaitsUntilTheDaysOwnAreGone) {
    client.realm().give(500301, 1);
    // Goes the player's way, through the panel and its button, rather than straight to a
    // controller.
    client.command("open itemSingleUse {\"id\":500301,\"count\":1}");
    client.tap("Button_use");
    client.frames(3);
    EXPECT_EQ(held(500301), 0);
    EXPECT_EQ(free(), 7);
    wish(gIDDef::FOOD);
    // One of seven was used. Had it been the coin's, the new day would show 6; 7 means that the
    // coin's wish was kept beside the day's six.
    pass(86400);
    EXPECT_EQ(free(), 7);
}

TEST_F(WishingWell, DigsForTheNextTreasureFromTheSecondInWhichTheFirstIsDone) {
    // Slots are filled in the order of the cheats: slot 2 holds treasure 3 and slot 3 holds
    // treasure 2. Requests and getTreasureStatus take slots, getTreasureTime takes treasures.
    cheat("treasure 1");
    cheat("treasure 3");
    cheat("treasure 2");
    act(&endlessTreasureCtrl::reqJoin, 1);
    EXPECT_EQ(treasures.getTreasureStatus(1), READY) << "nothing to wait for";
    act(&endlessTreasureCtrl::reqDig, 1);
    act(&endlessTreasureCtrl::reqDig, 2);
    EXPECT_EQ(treasures.getTreasureStatus(2), READY) << "one at a time";
    act(&endlessTreasureCtrl::reqJoin, 2);
    act(&endlessTreasureCtrl::reqJoin, 3);
    EXPECT_EQ(treasures.getTreasureStatus(3), READY) << "one waits";

    // The second dig counts from the end of the first, not from the player's return, so 600
    // seconds of it are already over.
    pass(endlessTreasureRead::getTreasureTime(1) + 600);  // he was away
    EXPECT_EQ(treasures.getTreasureStatus(1), REWARD);
    EXPECT_EQ(treasures.getTreasureStatus(2), DIG);
    EXPECT_NEAR(queues.queryQueue(gQueueTypeDef::endless_treasure_queue)->remaining(), endlessTreasureRead::getTreasureTime(3) - 600, 2);

    // The award's lists count from 0 and reqReward's choice from 1, so [2] belongs to choice 3.
    const ItemStack prize = endlessTreasureRead::getTreasureAward(1)[2][0];
    const int64_t before = held(prize.id);
    // Asked twice before any frame runs: the prize must still come once, and the slot is empty
    // afterwards.
    treasures.reqReward(1, 3);
    treasures.reqReward(1, 3);
    client.frames(2);
    EXPECT_EQ(held(prize.id), before + prize.count);
    EXPECT_EQ(treasures.getTreasureStatus(1), NONE);

    // Slot 2 is being dug now, so the waiting place is free for slot 3. Stopping slot 2 makes it
    // ready again and starts slot 3 at once.
    act(&endlessTreasureCtrl::reqJoin, 3);
    act(&endlessTreasureCtrl::reqStopDig, 2);
    EXPECT_EQ(treasures.getTreasureStatus(2), READY);
    EXPECT_EQ(treasures.getTreasureStatus(3), DIG);
    act(&endlessTreasureCtrl::reqRemove, 3);
    EXPECT_EQ(treasures.getTreasureStatus(3), DIG) << "what is dug for can't be thrown away";
}

TEST_F(WishingWell, OnlyDiggingSpeedUpsShortenADig) {
    constexpr ItemId forAnyWork = 510104, forDigs = 510701;
    cheat("treasure 2");
    act(&endlessTreasureCtrl::reqDig, 1);
    client.realm().give(forAnyWork, 1);
    client.realm().give(forDigs, 1);
    // Plenty of gold, so that the refusal of SPEEDUP_TYPE::GOLD can't be for want of it.
    client.realm().give(gIDDef::GOLD, 100'000);
    const auto left = [&] { return queues.queryQueue(gQueueTypeDef::endless_treasure_queue)->remaining(); };
    const int64_t before = left();
    queues.speedUpQueueReq(gQueueTypeDef::endless_treasure_queue, SPEEDUP_TYPE::GOLD);
    queues.speedUpQueueReq(gQueueTypeDef::endless_treasure_queue, SPEEDUP_TYPE::TOOLS, {{forAnyWork, 1}});
    client.frames(2);
    EXPECT_NEAR(left(), before, 1);
    queues.speedUpQueueReq(gQueueTypeDef::endless_treasure_queue, SPEEDUP_TYPE::TOOLS, {{forDigs, 1}});
    client.frames(2);
    // Only the piece made for digs counts, and it takes off an hour.
    EXPECT_NEAR(left(), before - 3600, 1);
}

TEST_F(WishingWell, ASpeedUpThatEndsTheDigClosesItsBoxAlsoWhenTheNextOneBegins) {
    cheat("treasure 1");
    cheat("treasure 3");
    client.realm().give(510701, 3);
    act(&endlessTreasureCtrl::reqDig, 1);
    // With a second treasure waiting, the queue is busy again as soon as the first dig ends, so an
    // empty queue can't be the sign for the box to close.
    act(&endlessTreasureCtrl::reqJoin, 2);
    client.command("open endlessTreasureSpeedUpBox");
    client.tap("Button_use");
    client.wait(1);
    EXPECT_EQ(treasures.getTreasureStatus(2), DIG);
    EXPECT_EQ(client.panels().find("endlessTreasureSpeedUpBox"), std::string::npos);
}
