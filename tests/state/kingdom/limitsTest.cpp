/*
 * Puts rules from many features of the game through shared loops: a test builds rows that pair a
 * rule with its expected numbers and with closures that carry it out, and one loop checks them.
 * The fixture supplies a running realm and a player with plenty of means. Closures reach a rule in
 * two ways: perform runs it inside a realm operation and hands back its error code, while ask
 * sends a request through the client and reads the refusal from a message. Rows of a test share
 * one realm and run in order, so whatever an earlier row changed is still there for the later
 * ones.
 */
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/allianceDef.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "state/alliance/activeness/activeness.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/science/prosperity.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/store/stock.h"
#include "state/alliance/treasure/digs.h"
#include "state/army/fallen.h"
#include "state/army/garrisons.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/rooms.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/items/activityExchangeMallCtrl.h"
#include "state/items/activityExchangeMallRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/itemLogic.h"
#include "state/items/limitTimeDiscountShopAPI.h"
#include "state/items/possessions.h"
#include "state/items/presents.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopErrors.h"
#include "state/items/storesCtrl.h"
#include "state/items/treasureCourtCtrl.h"
#include "state/items/treasures/collectSalaryRead.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/leagueErrors.h"
#include "state/league/leagueShop.h"
#include "state/league/legions.h"
#include "state/league/pyramidwarShopCtrl.h"
#include "state/masteries/masteries.h"
#include "state/masteries/specializationRead.h"
#include "state/realm/answers.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/warSkills.h"
#include "state/seasonalWar/warTeam.h"
#include "state/trade/auctions.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/wardrobe/dressShop.h"
#include "state/warGems/warGemltCtrl.h"
#include "state/warGems/warGems.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/limits.h"
#include "ui/costs.h"

// What holds for rules of every feature alike: a rule with a limit or a price gets a row.

namespace {
// Members are constructed in the order they are declared, so client exists before Realm::running()
// is asked for and before uid() is read from it. Keep that order.
struct Limits : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    // Holds the last error that MESSAGE_REQUEST_REFUSED brought. ask sets it back to 0, so 0 means
    // that no refusal has come since.
    ErrCode refused = 0;

    // act gets the number of the attempt, counted from 0, so that a row can choose another target
    // each time or ignore it. The first most attempts must return 0 and the one after them must
    // return refusal.
    struct Row {
        std::string_view what;
        int most;
        ErrCode refusal;
        std::function<ErrCode(int time)> act;
    };

    Limits() {
        // The handler captures this and writes into the fixture, so it may not outlive it. The
        // destructor removes it under the same key.
        VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("test"), [this](auto& refusal) { refused = refusal.err; });
        for (const char* cheat : {"city 30", "alliance OAS 5", "joined 1000000", "donor 0 1"})
            client.command("cheat " + std::string(cheat));
        // Ten million of each, so that a row about a count isn't cut short by an empty purse.
        for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::ALLIANCE_HONOR})
            client.realm().give(id, 10'000'000);
    }
    ~Limits() override { VeskDRemoveMessageByTarget(engine::ownerKey("test")); }
    // The rule takes no argument because the closures already capture the fixture's realm, which
    // is the one that runs the operation.
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    // These requests give no result to the caller, so the outcome comes by message. Without the
    // reset an earlier refusal would pass for this one, and without the two frames the answer
    // might not have arrived when it is read.
    ErrCode ask(const std::function<void()>& request) {
        refused = 0;
        request();
        client.frames(2);
        return refused;
    }
    int64_t own() const { return allianceIdOf(realm, me); }
    // Uses a limit up to its last place. With most 3, act(0), act(1) and act(2) must succeed and
    // act(3) must be refused. A failed ASSERT_EQ leaves fill, not the test that called it, and
    // skips the remaining rows; a wrong refusal is only noted and the next row still runs.
    void fill(const std::vector<Row>& rows) {
        for (const auto& [what, most, refusal, act] : rows) {
            for (int time = 0; time < most; ++time) ASSERT_EQ(act(time), 0) << what << " " << time;
            EXPECT_EQ(act(most), refusal) << what;
        }
    }
};
}  // namespace

TEST_F(Limits, OfADayHoldUntilMidnight) {
    // One flat list of the fragments of the maps, so that each wish names the next entry. Ten
    // wishes and the refused eleventh read at(0) to at(10), so the maps must offer at least
    // eleven.
    std::vector<ItemId> fragments;
    for (const auto& map : collectSalaryRead::getTreasureMapInfo())
        fragments.insert(fragments.end(), map.fragment.begin(), map.fragment.end());
    const int64_t neighbour = allianceNamed(realm, "SUN")->aid;
    constexpr ItemId shield = 500701;
    constexpr int64_t boostOfShop = 1004021, boss = 1;
    // Nine in stock against a limit of one: the second purchase must be refused for the limit and
    // not for an empty shelf.
    client.command("cheat storeStock 500701 9");
    // Kept in a variable because the rows serve three times: to fill the limits, just before
    // midnight and just after it. The boss's row turns a bool into 0 or 1, which is why its
    // refusal is a plain 1.
    const std::vector<Row> rows = {
        {"gifts for prosperity", 10, allianceErrors::donatedEnough,
         [&](int) {
             client.command("cheat donor 0 1");
             return perform([&] { return donateForPopularity(realm, me, 1); });
         }},
        {"friends and enemies", 10, allianceErrors::tooManyChanges,
         [&](int time) {
             // Even attempts declare friendship and odd ones enmity, so that each call changes
             // what the last one set. Attempt 9 leaves an enemy, and so act(0) is a real change
             // again on the next day.
             const int relation = time % 2 ? gAllianceRelationType::ENEMY : gAllianceRelationType::FRIENDLY;
             return perform([&] { return declareRelation(realm, me, neighbour, relation); });
         }},
        {"digs", 6, allianceErrors::noDigLeft,
         [&](int) {
             return perform([&] {
                 // Offers are renewed only once they run out. If there is still none, index 0 is
                 // passed on, so that digTreasure gives the refusal and front() isn't called on an
                 // empty list.
                 if (treasureOfferedTo(realm, me).empty()) refreshTreasure(realm, me);
                 const auto offers = treasureOfferedTo(realm, me);
                 return digTreasure(realm, me, offers.empty() ? 0 : offers.front().index);
             });
         }},
        {"wishes for fragments", 10, treasureErrors::wishesUsedUp,
         [&](int time) { return perform([&] { return askForFragment(realm, me, fragments.at(size_t(time))); }); }},
        {"the alliance's store", 1, allianceErrors::boughtEnough,
         [&](int) { return perform([&] { return buyFromAlliance(realm, me, shield, 1); }); }},
        {"the shop", 3, shopErrors::boughtEnoughToday,
         [&](int) { return ask([&] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(boostOfShop, 1); }); }},
        {"a boss's rewards", findBoss(boss)->killsPerDay, 1,
         [&](int) { return perform([&] { return takeBossReward(realm, me, boss, BossReward::Kill) ? 0 : 1; }); }},
    };
    fill(rows);
    // The distance to the next turn of the day less 60 seconds puts the clock one minute before
    // midnight. The 120 seconds further down carry it one minute past.
    realm.moveClock(nextTurn(Period::Day, realm.now()) - realm.now() - 60);
    // Repeats the refused attempt. A limit that wore off before the day was over would let it
    // through here.
    for (const Row& row : rows) EXPECT_EQ(row.act(row.most), row.refusal) << row.what << " just before midnight";
    realm.moveClock(120);
    // One success is enough to show that the count began anew, and it starts from attempt 0, as on
    // the first day.
    for (const Row& row : rows) EXPECT_EQ(row.act(0), 0) << row.what << " on the next day";
}

// Most of these lists are too long to fill by playing, so they are written to one short of their
// limit: the next entry still fits and the one after it is refused.
TEST_F(Limits, OfAListHoldForItsLastPlace) {
    // The rows share these lords out by index: 0 and 1 are invited, 2 and 3 apply, the first 29
    // sit in the legion, and the first 49 or 50 are called into a chat.
    const std::vector<Uid> strangers = Circle::Unallied(realm);
    // The other alliances are shared out in the same way once our own is erased: 0 is the popular
    // one, 1 to 4 are the allies it invites, and 5 to 15 receive our envoys. At least sixteen must
    // remain.
    std::vector<int64_t> others = alliancesOf(realm, homeKingdom);
    std::erase(others, own());
    const auto leaderOf = [&](int64_t aid) { return findAlliance(realm, aid)->leader(); };
    const int64_t popular = others.at(0);
    perform([&] {
        // Relations from the beginning would take up places among the allies, and the count of
        // three would no longer come out.
        for (const int64_t aid : others) changeAlliance(realm, aid).relations.clear();
        for (int place = 1; place <= 4; ++place) inviteAlly(realm, leaderOf(popular), others.at(size_t(place)));
        AllianceRecord& ours = changeAlliance(realm, own());
        // Ample room and no demands on level or power, so that it is the length of the list that
        // turns an applicant away.
        ours.memberLimit = 1000, ours.isPrivate = true, ours.joinLevel = 0, ours.joinPower = 0;
        Recruiting& recruiting = realm.of<Recruiting>(own());
        recruiting.invited.clear();
        // Lords 1 to 199 make 199 entries, as many as the applicants get below. The 200th still
        // fits and the 201st doesn't.
        for (Uid lord = 1; lord < 200; ++lord) recruiting.invited[lord] = me;
        recruiting.applicants.resize(199);
        return gErrDef::Err_None;
    });
    // Long lists lack one.
    client.realm().give(leaguePointsOf(gSeasonType::REGULAR_SEASON), 10'000);
    client.realm().give(gIDDef::PURPLE_AGATE, 10'000);
    client.command("cheat activity 9001366 open");
    client.command("cheat legionRank 2");
    const int64_t legion = legionsOf(realm, own()).front();
    // A copy of the real members, taken before the list is overwritten. They are the ones who ask
    // to be admitted again.
    const auto warriors = realm.read<LegionRecord>(legion).members;
    perform([&] {
        // With 29 seats taken by strangers, the first returning warrior is the 30th and gets in,
        // and the second finds the legion full.
        realm.of<LegionRecord>(legion).members = {strangers.begin(), strangers.begin() + 29};
        return gErrDef::Err_None;
    });
    // Where a list already holds something, the row counts only the places left: with 3 tasks
    // published, 12 - 3 = 9 more must fit. That number is taken while the rows are being built,
    // before fill runs the first of them.
    fill({
        {"invitations", 1, allianceErrors::tooManyInvitations,
         [&](int time) { return perform([&] { return inviteToAlliance(realm, me, strangers.at(size_t(time))); }); }},
        {"applicants", 1, allianceErrors::full,
         [&](int time) { return perform([&] { return applyToAlliance(realm, strangers.at(size_t(time) + 2), own()); }); }},
        {"envoys", 10, allianceErrors::tooManyInvitations,
         [&](int time) { return perform([&] { return inviteAlly(realm, me, others.at(size_t(time) + 5)); }); }},
        {"allies", 3, allianceErrors::theyHaveAllAllies,
         [&](int time) { return perform([&] { return acceptAlly(realm, leaderOf(others.at(size_t(time) + 1)), popular); }); }},
        {"priorities", 1, allianceErrors::tooManyRecommended,  // one stands there from the beginning
         [&](int time) { return perform([&] { return recommendScience(realm, me, 3 + time, true); }); }},
        {"published tasks", 12 - int(activeBoardOf(realm, own()).published.size()), allianceErrors::activeBoardFull,
         [&](int) { return perform([&] { return publishActiveTask(realm, me, activeBoardOf(realm, own()).offers.front().index); }); }},
        {"open chests", 20, allianceErrors::tooManyRewards,
         [&](int time) {
             // The cheat sets the scene for each attempt and only the last two dig. Attempts 0 to
             // 18 report success without digging, attempt 19 digs with 19 chests open and makes it
             // 20, and attempt 20 digs with 20 open and is refused.
             client.command("cheat treasureRewards " + std::to_string(time) + " 0");
             return perform([&] { return time < 19 ? 0 : digTreasure(realm, me, treasureOfferedTo(realm, me).front().index); });
         }},
        {"the league's shop", 10, leagueErrors::shopLimit,
         [&](int) { return perform([&] { return buyInLeagueShop(realm, me, 102, 1); }); }},
        {"shares in chests", 1, allianceErrors::tooManyRewards,
         [&](int time) {
             // The second number is 19 on the first attempt and 20 on the next, so one more share
             // fits and then none. The calls are read afterwards, since they must show what the
             // cheat has set up.
             client.command("cheat treasureRewards 0 " + std::to_string(19 + time));
             const auto calls = treasureCallsTo(realm, me);
             return perform([&] { return helpWithTreasure(realm, me, calls.at(0).owner, calls.at(0).index); });
         }},
        {"the bazaar", 10, gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT,
         [&](int) { return ask([&] { VeskDGetCtrl<activityExchangeMallCtrl>().reqActivityExchange(1103, 1); }); }},
        {"a chat's members", 1, chatErrors::roomFull,
         [&](int time) {
             // The first room has 49 lords besides the player and the second has 50, which is one
             // too many.
             const std::vector<Uid> others(strangers.begin(), strangers.begin() + 49 + time);
             return perform([&] { return createRoom(realm, me, others, ""); });
         }},
        {"a legion", 1, leagueErrors::legionFull,
         [&](int time) { return perform([&] { return admitToLegion(realm, legion, *std::next(warriors.begin(), time)); }); }},
    });
    // The popular alliance has its three allies by now. The same limit has another code from this
    // side: whoever invites hears tooManyAllies, whoever accepts heard theyHaveAllAllies in the
    // row above.
    EXPECT_EQ(perform([&] { return inviteAlly(realm, leaderOf(popular), others.at(5)); }), allianceErrors::tooManyAllies);
}

// Buying in numbers must be neither cheaper nor dearer than buying singly, and a purse that holds
// the price of one must buy exactly one.
TEST_F(Limits, SeveralCostAndBringThatManyTimesWhatOneDoes) {
    // points is no real item. held and pay take the 0 as a sign to use the alliance's points,
    // which are counted apart from a lord's possessions.
    constexpr ItemId hour = 510104, box = 720101, key = 720201, points = 0;
    constexpr int64_t food = 1001001, offer = 101;
    // Looked up by its traits and not by a fixed id: the dress must have a price, or the check
    // that one costs more than nothing would fail.
    const int64_t look = findIf(dressltCtrl::dresses(), [](const auto& dress) { return dress.lasts && dress.price; })->id;
    client.command("cheat city 90");
    client.command("cheat storeStock 510104 20");
    client.realm().give(leaguePointsOf(gSeasonType::REGULAR_SEASON), 10'000);
    for (const ItemId id : {box, key}) client.realm().give(id, 20);
    const auto held = [&](ItemId id) { return id == points ? alliancePointsOf(realm, own()) : countOf(realm, me, id); };
    // Takes count away, and with a negative count gives it back, as the last line of the loop
    // does.
    const auto pay = [&](ItemId id, int64_t count) {
        if (id != points) return client.realm().give(id, -count);
        perform([&] { return addAlliancePoints(realm, own(), -count), 0; });
    };
    // paid and got name what is counted before and after a purchase. The first row brings item
    // 300101 and the last one pays with it, so moving rows about changes what the later ones have
    // to spend.
    const struct {
        std::string_view what;
        ItemId paid, got;
        std::function<ErrCode(int count)> buy;
    } rows[] = {
        {"shop", gIDDef::GOLD, 300101, [&](int count) { return ask([&] { VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(food, count); }); }},
        {"alliance's store", gIDDef::ALLIANCE_HONOR, hour,
         [&](int count) { return perform([&] { return buyFromAlliance(realm, me, hour, count); }); }},
        {"its stock", points, points, [&](int count) { return perform([&] { return stockAllianceStore(realm, me, hour, count); }); }},
        {"league's shop", leaguePointsOf(gSeasonType::REGULAR_SEASON), hour,
         [&](int count) { return perform([&] { return buyInLeagueShop(realm, me, offer, count); }); }},
        {"wardrobe", gIDDef::GOLD, backpackltCtrl::getDressItemID(look),
         [&](int count) {
             return ask([&] {
                 realm.request("buyDress", {}, [=, this](Realm& realm) {
                     return buyDress(realm, me, look, count, dressOfferOf(realm, look)->price(), BoughtDress::Kept);
                 });
             });
         }},
        {"box and key", key, box, [&](int count) { return ask([&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(box, count); }); }},
        {"reduced goods", gIDDef::GOLD, 311001,
         [&](int count) { return ask([&] { VeskDGetCtrl<limitTimeDiscountShopAPI>().buy(2000011, count); }); }},
        {"bag", 300101, gIDDef::FOOD, [&](int count) { return ask([&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(300101, count); }); }},
    };
    for (const auto& [what, paid, got, buy] : rows) {
        // Returns what was paid and what was gained. In the row for the alliance's stock both are
        // the same points, so a price of 50 reads as (50, -50), and three of them as (150, -150).
        const auto change = [&](int count) {
            const int64_t before = held(paid), had = held(got);
            EXPECT_EQ(buy(count), 0) << what;
            return std::pair(before - held(paid), held(got) - had);
        };
        const auto one = change(1), three = change(3);
        EXPECT_GT(one.first, 0) << what;
        EXPECT_EQ(three, std::pair(3 * one.first, 3 * one.second)) << what;
        if (paid == gIDDef::GOLD) {
            // Agrees to one gold less than two cost: at 100 apiece that is 199 against 200. The
            // purchase must then come back with offerChanged instead of taking the higher price.
            agreeTo(2 * one.first - 1);
            EXPECT_EQ(buy(2), offerChanged) << what << ", for less than it costs now";
        }

        // Leaves exactly the price of one: with 1000 in hand and a price of 100, rest is 900 and
        // 100 stays. Two must then fail without spending it, one must succeed, and the next must
        // fail with nothing left.
        const int64_t rest = held(paid) - one.first;
        pay(paid, rest);
        EXPECT_NE(buy(2), 0) << what << ", two for the price of one";
        EXPECT_EQ(buy(1), 0) << what << " for all that he has";
        EXPECT_NE(buy(1), 0) << what << " for nothing";
        // Gives back what was set aside, so that later rows with the same currency aren't left
        // poor.
        pay(paid, -rest);
    }
}

// A badge has two conditions, enough to pay with and a purchase still allowed, and each is taken
// away in turn while the other holds.
TEST_F(Limits, BadgesCountWhatHeCanPayForAndMayStillTake) {
    constexpr int64_t inLeague = 102, inBazaar = 1103, bazaar = 9001366;
    constexpr int most = 10;
    auto& league = VeskDGetCtrl<pyramidwarShopCtrl>();
    auto& mall = VeskDGetCtrl<activityExchangeMallCtrl>();
    client.command("cheat activity 9001366 open");
    // Notices are switched on for both offers before their badges are read. The comma puts both
    // requests into one ask, so the same two frames serve them.
    ASSERT_EQ(ask([&] { league.reqSetNotice(inLeague, true), mall.reqExchangeRemind(inBazaar, 1); }), 0);
    const struct {
        std::string_view what;
        ItemId paid;
        int64_t price;
        std::function<int()> badge;
        std::function<void()> take;
    } rows[] = {
        {"the league's shop", leaguePointsOf(gSeasonType::REGULAR_SEASON), allianceWarltCtrl::findShopOffer(inLeague)->point,
         [&] { return league.getReceiveStatusAndNum().total; }, [&] { league.reqShopBuy(inLeague, 1); }},
        {"the bazaar", gIDDef::PURPLE_AGATE, activityExchangeMallRead::getShopItem(inBazaar)->exchangenum,
         [&] { return int(mall.getReceiveStatusAndNum(bazaar).count); }, [&] { mall.reqActivityExchange(inBazaar, 1); }},
    };
    for (const auto& [what, paid, price, badge, take] : rows) {
        // Giving the difference sets an exact amount, whatever was there. With a price of 50 and
        // 80 in hand it gives -31, which leaves 49.
        client.realm().give(paid, price - 1 - client.realm().count(paid));
        EXPECT_EQ(badge(), 0) << what << ", a point too few";
        // Together with the price - 1 from above this makes eleven times the price. After ten
        // purchases one more could still be paid for, so the badge that goes out at the end does
        // so because of the limit.
        client.realm().give(paid, 1 + most * price);
        for (int time = 0; time < most; ++time) {
            // Stays at 1 although the purse would pay for several: it counts the offer, not how
            // often it can be bought.
            EXPECT_EQ(badge(), 1) << what << " " << time;
            ASSERT_EQ(ask(take), 0) << what << " " << time;
        }
        EXPECT_EQ(badge(), 0) << what << ", used up";
    }
}

TEST_F(Limits, OfWhatHeHoldsEndWithTheLastPiece) {
    for (const char* cheat : {"city 110 20", "mastery 201 1", "revival tree", "warSkill 1 101"})
        client.command("cheat " + std::string(cheat));
    // Gives the revival row somebody to bring back. The comma turns the call into the 0 that
    // perform expects.
    perform([&] { return mournFallen(realm, me, {{401, 100}}), 0; });
    const Hole hole{0, 1};
    // The stone has to match the colour of the hole, so its id is asked for here and not fixed.
    const ItemId stone = warGemltCtrl::stoneOf(gemHoleColour(realm, me, hole));
    const int64_t farming = specializationRead::getMasteryID(BUILDID::FARM);
    // Sets each to exactly one: whoever holds 5 is given -4.
    for (const ItemId id : {treeItem, stone}) client.realm().give(id, 1 - client.realm().count(id));
    fill({
        {"seeds of revival", 1, gErrDef::Err_ITEM_IS_NOT_ENOUGH,
         [&](int) { return perform([&] { return reviveFallen(realm, me, &Fallen::tree, false); }); }},
        {"enchantment stones", 1, gErrDef::Err_ITEM_IS_NOT_ENOUGH,
         [&](int) { return perform([&] { return enchantHole(realm, me, hole, 1); }); }},
        {"a mastery's stars", 1, gErrDef::Err_BUILD_MASTERY_STAR_NOT_ENOUGH,
         [&](int) { return perform([&] { return assignMasteryStar(realm, farming, farming * 10 + 1); }); }},
        {"a war skill's uses", int(findAtlantisSkill(101)->count), seasonalErrors::usedUp,
         [&](int) {
             client.command("cheat mapMode atlantis");
             // Clears the time of the last use before each attempt, so that a wait between uses
             // can't refuse it and only the number of uses counts.
             perform([&] { return changeWarSkills(realm, me).slots.at(1).lastUseTime = 0, 0; });
             return perform([&] { return useWarSkill(realm, me, 1); });
         }},
    });
}

// A check that says yes one piece too early or too late shows up here, because each is asked with
// one piece missing and then with the exact amount.
TEST_F(Limits, ScreensKnowWithTheLastPieceThatItIsEnough) {
    constexpr ItemId box = 720101, key = 720201, food = 300101;
    constexpr int64_t price = 500;
    client.command("cheat city 9");
    // Two bags are to be opened, so the threshold depends on what they hold. With a maximum of
    // 1000 and 100 in a bag it is 801: from 800 two bags reach 1000 and nothing is asked, from 801
    // they would pass it.
    const int64_t foodInIt = backpackltCtrl::getResult(food).at(0).count;
    const struct {
        std::string_view what;
        ItemId held;
        int64_t enough;
        std::function<bool()> isEnough;
    } rows[] = {
        {"the key to a box", key, 1, [&] { return itemLogic::checkUseCond(box); }},
        {"food for a question before more comes", gIDDef::FOOD, RES_MAX_IN_LOWCASTLE - 2 * foodInIt + 1,
         [&] { return !itemLogic::checkResUseLowCastle(food, 2); }},
        {"goods for a trade", gIDDef::WOOD, price, [&] { return VeskDGetCtrl<salesRoomAgCtrl>().checkEnoughRes(price, gIDDef::WOOD); }},
        {"jade", gIDDef::JADE_STONE, price, [&] { return VeskDGetCtrl<treasureCourtCtrl>().isEnoughStone(price); }},
        {"gold", gIDDef::GOLD, price, [&] { return VeskDEnoughGold(price, true); }},
    };
    for (const auto& [what, held, enough, isEnough] : rows)
        for (const int missing : {1, 0}) {
            // missing is 1 and then 0, so the expected answer is simply !missing.
            client.realm().give(held, enough - missing - client.realm().count(held));
            EXPECT_EQ(isEnough(), !missing) << what;
        }
}

// The same thing is sent to a lord abroad and to one at home, so where he lives decides between
// refusal and success.
TEST_F(Limits, OfTheKingdomHoldForWhatIsSentToLords) {
    constexpr ItemId candy = 827901, food = 300101;
    const std::vector<ItemStack> gift{{food, 1}};
    // Two of each cover both attempts of a row.
    for (const ItemId id : {candy, food, presents::waxLetter}) client.realm().give(id, 2);
    const struct {
        std::string_view what;
        ErrCode refusal;
        std::function<ErrCode(Uid lord)> send;
    } rows[] = {
        {"a prank", gErrDef::Err_UID_NOT_LEGAL,
         [&](Uid lord) { return ask([&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(candy, 1, {.targets = {lord}}); }); }},
        {"a present", gErrDef::Err_UID_NOT_LEGAL, [&](Uid lord) { return perform([&] { return presents::send(realm, me, lord, gift); }); }},
        {"an invitation", gErrDef::Err_NOT_IN_THIS_KINGDOM,
         [&](Uid lord) { return perform([&] { return inviteToAlliance(realm, me, lord); }); }},
    };
    // The lord with the highest castle is chosen, so that a demand on his level can't be what
    // refuses him.
    const auto strongest = [&](const std::vector<Uid>& lords) {
        return *std::ranges::max_element(lords, {}, [&](Uid lord) { return castleLevelOf(realm, lord); });
    };
    // The lord at home has no alliance, since the last row invites him into one.
    const Uid abroad = strongest(lordsOf(realm, homeKingdom + 1)), atHome = strongest(Circle::Unallied(realm));
    for (const auto& [what, refusal, send] : rows) {
        EXPECT_EQ(send(abroad), refusal) << what;
        EXPECT_EQ(send(atHome), 0) << what;
    }
}

// Each feature must be closed one level below its own and open at it: the merchant at 3 and then
// at 4.
TEST_F(Limits, OpenAtTheirLevelAndNotBefore) {
    const struct {
        std::string_view what;
        int64_t bid;
        int level;
        std::function<bool()> isOpen;
        // False unless a row says otherwise. When true, level is written to the building's stars
        // instead of its ordinary level.
        bool isStar = false;
    } rows[] = {
        {"the merchant", BUILDID::CASTLE, 4, [&] { return VeskDGetCtrl<storesCtrl>().isStoreOpen(); }},
        {"an alliance for nothing", BUILDID::CASTLE, 6, [&] { return foundingPriceFor(realm, me) == 0; }},
        {"war", BUILDID::CASTLE, 6, [&] { return !isNewLord(realm, me); }},
        {"auctions", BUILDID::CASTLE, 6, [&] { return auctions::mayBid(realm, me); }},
        {"the league", BUILDID::CASTLE, 15, [&] { return mayFightInLeague(realm, me); }},
        {"the seasonal war", BUILDID::CASTLE, int(ATLANTIS_WAR_CASTLE_LEVEL), [&] { return isWarrior(realm, me); }},
        {"hunts", BUILDID::CASTLE, 4, [&] { return VeskDGetCtrl<allianceHuntCtrl>().getCheckChanllengeTimes() > 0; }},
        {"stars", BUILDID::CASTLE, 90, [&] { return buildLogic::isBuildingStarUnlock(BUILDID::CASTLE, 0); }},
        {"the fortress", BUILDID::HALL_OF_WAR, 17, [&] { return hasFortress(realm, me); }, true},
    };
    for (const auto& [what, bid, level, isOpen, isStar] : rows)
        for (const int missing : {1, 0}) {
            perform([&] {
                // Writes the level straight into the building, so none of the costs or conditions
                // of an upgrade come into play. The building must exist, because the result of
                // find is dereferenced unchecked.
                BuildCell& building = *realm.player<City>().find(bid, 0);
                (isStar ? building.starLv : building.lv) = level - missing;
                return 0;
            });
            EXPECT_EQ(isOpen(), !missing) << what;
        }
}
