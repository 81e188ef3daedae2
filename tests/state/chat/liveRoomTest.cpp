/*
 * Checks the live room by running its rules directly and by reading the outcome back through
 * djCtrl or the LiveRoom state. A rule runs as a unit of work on the running realm, which hands
 * back its ErrCode, while cheat and clock commands go through the client to set the scene. Steps
 * within a test build on each other, so their order matters. Where the running client has to act
 * first, two frames pass before the test looks.
 */
#include "state/chat/liveRoom/liveRoom.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "state/chat/djCtrl.h"
#include "state/chat/liveRoom/anchors.h"
#include "state/chat/liveRoom/contributions.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/lords.h"

using namespace gChatTypeDef;
using namespace gChatAnchorRankType;

struct LiveRoomRules : testing::Test {
    ErrCode perform(const Realm::Work& work) { return realm.perform("test", work); }
    // Calls the rule itself, so a test sees the exact ErrCode. With a shop of 0 the gift must come
    // from the bag, and gold is not touched even if there is enough of it.
    ErrCode give(ItemId item, int64_t shop, int64_t count) {
        return perform([=](Realm& realm) {
            return giveInLiveRoom(realm, realm.uid(), {.kind = chat_content_dj_gift, .itemID = item, .shopItemID = shop, .count = count});
        });
    }
    void onAir(int number) { client.command("cheat onAir " + std::to_string(number)); }
    // The cast to const makes the call use the read-only access to the realm, since a test only
    // looks here and must not change the room.
    const LiveRoom& room() const { return std::as_const(realm).kingdom<LiveRoom>(); }
    Uid self() const { return realm.uid(); }

    // Members are built in the order they are declared, so the client exists before the running
    // realm and the controller are asked for. Keep it first.
    TestClient client;
    Realm& realm = Realm::running();
    djCtrl& live = VeskDGetCtrl<djCtrl>();
};

TEST_F(LiveRoomRules, AGiftCostsWhatItSaysAndCountsForBothSides) {
    constexpr ItemId like = 848101, roses = 848102;
    constexpr int64_t rosesInShop = 1007001;
    onAir(1);
    client.realm().give(like, 66);
    client.realm().give(roses, 1);
    // Giving the difference sets the gold to exactly 10 whatever he had before, which pays for one
    // rose from the shop and leaves nothing.
    client.realm().give(gIDDef::GOLD, 10 - client.realm().count(gIDDef::GOLD));
    const Uid anchor = live.getCurDJInfo().uid;
    const int64_t points = live.getCurDJInfo().contributeCount;
    // The cases share one bag and one purse, so they can't be reordered. The 66 likes bring 66
    // points, the rose from the bag 10 and the rose bought for 10 gold another 10, together 86.
    // The refused ones must leave all of it untouched.
    const struct {
        ItemId item;
        int64_t shop, count;
        ErrCode answer;
    } cases[] = {{like, 0, 99, gErrDef::Err_ITEM_IS_NOT_ENOUGH},
                 {like, 0, 10, gErrDef::Err_ILLEGAL_PARAMS},
                 {like, 0, 66, gErrDef::Err_None},
                 {roses, 0, 2, gErrDef::Err_ILLEGAL_PARAMS},
                 {roses, 0, 1, gErrDef::Err_None},
                 {roses, 0, 1, gErrDef::Err_ITEM_IS_NOT_ENOUGH},
                 {roses, 1007002, 1, gErrDef::Err_ITEM_IS_NOT_ENOUGH},
                 {roses, rosesInShop, 1, gErrDef::Err_None},
                 {roses, rosesInShop, 1, gErrDef::Err_GOLD_NOT_REACH},
                 {500501, rosesInShop, 1, gErrDef::Err_ILLEGAL_PARAMS}};
    for (const auto& [item, shop, count, answer] : cases) EXPECT_EQ(give(item, shop, count), answer) << item << " x" << count;
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), 0);
    EXPECT_EQ(live.getCurDJInfo().contributeCount, points + 86);
    // Counts through the rankings by number, which relies on their values being consecutive from
    // the first to the last.
    for (int type = ONE_KINGDOM_WEEK; type <= ALL_KINGDOM_TOTAL; ++type)
        EXPECT_EQ(live.getChatDJRankSelfInfo(anchor, type).score, 86) << "ranking " << type;
    // Eight days, so a new week has begun whatever the weekday was at the start.
    client.command("clock 691200");
    EXPECT_EQ(live.getChatDJRankSelfInfo(anchor, ONE_KINGDOM_WEEK).score, 0) << "the week has turned";
    EXPECT_EQ(live.getChatDJRankSelfInfo(anchor, ONE_KINGDOM_TOTAL).score, 86);
}

TEST_F(LiveRoomRules, OneAnchorIsOnAirAtATime) {
    onAir(3);
    const auto open = [](Realm& realm) { return goOnAir(realm, realm.uid()); };
    // The air is taken too, but not being an anchor is answered first.
    EXPECT_EQ(perform(open), chatErrors::noAnchor);
    client.command("cheat anchor");
    EXPECT_EQ(perform(open), chatErrors::airTaken);
    onAir(0);
    EXPECT_EQ(perform(open), gErrDef::Err_None);
    client.command("clock 86400");
    EXPECT_TRUE(live.isBroadcastDJ()) << "whoever has his hours waits for him";
    EXPECT_EQ(perform([](Realm& realm) { return listenIn(realm, realm.uid(), true); }), chatErrors::ownBroadcast);
    EXPECT_EQ(give(848102, 1007001, 1), chatErrors::ownBroadcast);
    const auto said = [&] { return newestIn(realm, talkIn(gChatChannel::DJ)).size(); };
    perform([](Realm& realm) { return sayInLiveRoom(realm, realm.uid(), {.kind = chat_content_dj_text, .text = "Hello"}); });
    EXPECT_GT(said(), 0u);
    perform([](Realm& realm) { return goOffAir(realm, realm.uid()); });
    EXPECT_FALSE(live.isBroadcast());
    // Once he has left, the air goes to whoever is due at this hour, or stays empty in an hour
    // without an anchor.
    client.command("clock 61");
    client.frames(2);
    EXPECT_EQ(live.isBroadcast(), anchorDueAt(realm, realm.now()) != 0);
    onAir(0);
    perform(open);
    EXPECT_EQ(said(), 0u) << "a broadcast begins with a talk of its own";
    realm.logout();
    realm.login("player");
    client.frames(2);
    EXPECT_NE(room().onAir, self()) << "his broadcast ended with his logout";
}

TEST_F(LiveRoomRules, AnchorsKeepTheirHours) {
    for (int hour = 0; hour < 24; ++hour) {
        // Asked afresh in each round, because the clock moves on by an hour at its end.
        const Uid due = anchorDueAt(realm, realm.now());
        EXPECT_EQ(room().onAir, due) << hour;
        // The hour of the day modulo 4 gives the place in the cycle: at 11 o'clock 11 % 4 is 3, so
        // nobody is due, while 8, 9 and 10 have an anchor.
        EXPECT_EQ(due == 0, realm.now() % span::day / span::hour % 4 == 3) << "three hours, and one off air";
        client.command("clock 3600");
        client.frames(2);
    }
}

TEST_F(LiveRoomRules, WhoGaveTooLittleIsWithheldFromTheAnchor) {
    EXPECT_FALSE(live.setScreenPoint(5)) << "he is none";
    client.command("cheat anchor");
    onAir(0);
    perform([](Realm& realm) { return goOnAir(realm, realm.uid()); });
    EXPECT_FALSE(live.setScreenPoint(-1));
    EXPECT_FALSE(live.setScreenPoint(10000));
    // The last value stays in force, so 9 has to come last: it is what the listener must reach
    // below.
    for (const int64_t points : {0, 9999, 9}) EXPECT_TRUE(live.setScreenPoint(points)) << points;
    int read = 0;
    VeskDAddMessage<MESSAGE_CHAT_SERVER_NEW_MESSAGE>(engine::ownerKey("test"), [&](auto& news) { read += news.key == "1"; });
    const Uid listener = audienceOf(realm, self()).front();
    const auto speak = [=](Realm& realm) { return sayInLiveRoom(realm, listener, {.kind = chat_content_dj_text, .text = "Hello"}); };
    perform(speak);
    EXPECT_EQ(read, 0);
    // Nine likes are nine points, just enough to meet the limit of 9.
    perform([=](Realm& realm) { return giveInLiveRoom(realm, listener, {.kind = chat_content_dj_gift, .itemID = 848101, .count = 9}); });
    perform(speak);
    EXPECT_EQ(read, 1);
    // The handler holds a reference to the local count, so it has to go before the test returns.
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_F(LiveRoomRules, NobodySaysAgainWhatWasSaidWithinTheHour) {
    onAir(5);
    // A copy, so that the loops don't depend on the room's own set while work runs on the realm.
    const std::set<Uid> listeners = room().listeners;
    for (int i = 0; i < 3; ++i)  // oftener than there is something to say
        for (const Uid listener : listeners) perform([=](Realm& realm) { return saySomething(realm, listener), gErrDef::Err_None; });
    std::set<std::string> said;
    // Inserting into the set fails for words that are already there, which is how a repetition
    // shows.
    for (const ChatLine& line : newestIn(realm, talkIn(gChatChannel::DJ)))
        if (!line.text().empty()) EXPECT_TRUE(said.insert(line.words()).second) << line.words();
    EXPECT_GT(said.size(), 30u);
}

TEST_F(LiveRoomRules, TheFreeGiftComesOnceADay) {
    const int64_t likes = client.realm().count(848101);
    // Asks twice, yet only one gift of 99 may arrive.
    for (int i = 0; i < 2; ++i) live.sendReceiveFreeProp(), client.frames(2);
    EXPECT_EQ(client.realm().count(848101), likes + 99);
    EXPECT_FALSE(live.checkReceiveFreeProp());
    client.command("clock 86400");
    EXPECT_TRUE(live.checkReceiveFreeProp());
}

TEST_F(LiveRoomRules, RankingsListTheFirstHundred) {
    const Uid anchor = live.getDJTimeList().front().uid;
    EXPECT_FALSE(live.getChatDJRank(anchor, ONE_KINGDOM_WEEK)) << "nobody asked";
    for (const int type : {ONE_KINGDOM_TOTAL, ALL_KINGDOM_TOTAL}) {
        EXPECT_TRUE(live.initChatDJRank(anchor, type));
        client.frames(2);
        // Taking the value throws if no list has arrived, so the request and the two frames must
        // come first.
        const auto rows = live.getChatDJRank(anchor, type).value();
        EXPECT_EQ(rows.size(), 100u);
        EXPECT_TRUE(std::ranges::is_sorted(rows, std::greater{}, &DJRank::score));
        const bool allFromHere = std::ranges::all_of(rows, [&](const DJRank& row) { return row.kid == kingdomOf(realm, self()); });
        // The list of all kingdoms must hold at least one row from elsewhere, or it would pass for
        // the list of one kingdom.
        EXPECT_EQ(allFromHere, type == ONE_KINGDOM_TOTAL);
    }
}
