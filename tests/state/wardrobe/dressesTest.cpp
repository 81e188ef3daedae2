/*
 * Checks the looks of a castle: how they are held, timed, worn and bought, and how titles and
 * stages go with them. Requests go through answerTo, which clears the last refusal, runs two
 * frames and returns what came in, so 0 means that no refusal arrived. The tests therefore also
 * read the wardrobe, the gold or the bag. To end a look or a sale they move the realm's clock. A
 * purchase names the price it expects, which is why prices are read from the current offer.
 */
#include "state/wardrobe/dresses.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/texture/art.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/answers.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/wardrobe/dressShop.h"

namespace {
// Coral comes for ever, for a day and for a week. The ids differ, but the wardrobe treats them as
// one look whose times add up.
constexpr int64_t coral = 9002101, coralDay = 9002131, coralWeek = 9002161, ruby = 9002102, rubyWeek = 9002162, classicCastle = 9002400;

struct Dresses : testing::Test {
    // Members are set up in this order and torn down in reverse, so the client is there before the
    // references are taken and outlives them.
    TestClient client;
    Realm& realm = Realm::running();
    dressCtrl& wardrobe = VeskDGetCtrl<dressCtrl>();
    shopCtrl& shop = VeskDGetCtrl<shopCtrl>();
    const engine::OwnerId ears = engine::ownerKey("dresses");
    ErrCode refusal = 0;
    Dresses() {
        VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(ears, [this](auto& refused) { refusal = refused.err; });
        setGold(100'000);
    }
    // The handler holds this, so it has to go before the fixture does.
    ~Dresses() override { VeskDRemoveMessageByTarget(ears); }

    void setGold(int64_t gold) {
        realm.perform("setGold", [gold](Realm& its) {
            // Gives the difference, which is negative when he has more than the wanted sum.
            gain(its, its.uid(), {{gIDDef::GOLD, gold - ownCount(gIDDef::GOLD)}});
            return gErrDef::Err_None;
        });
    }
    // Just for dresses that are on offer, since the offer is dereferenced unchecked.
    int64_t price(int64_t dress) const { return dressOfferOf(realm, dress)->price(); }
    // Gives him the item first, so that a refusal is about the dress and not about a missing item.
    ErrCode use(int64_t dress) {
        const ItemId item = backpackltCtrl::getDressItemID(dress);
        client.realm().give(item, 1);
        return answerTo([&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(item, 1); });
    }
    template <class Ask>
    ErrCode answerTo(Ask ask) {
        // Otherwise the refusal of an earlier request would be returned for one that succeeds.
        refusal = 0;
        ask();
        client.frames(2);
        return refusal;
    }
    // The pointer leads into records, which the next call replaces, so it must not be kept beyond
    // that. Null means that the dress isn't held.
    const DressRecord* own(int64_t dress) {
        records = wardrobe.getDressWardrobeData();
        for (const auto& [kind, list] : records)
            for (const DressRecord& each : list)
                if (each.dressID == dress) return &each;
        return nullptr;
    }
    DressesByKind records;
};
}  // namespace

TEST_F(Dresses, ALookIsHeldOnceAndItsTimesAddUp) {
    EXPECT_EQ(use(coralDay), gErrDef::Err_None);
    EXPECT_EQ(use(coralWeek), gErrDef::Err_None);
    // 1 + 7 days, asked for by the id of the variant for ever: the time belongs to the look.
    EXPECT_EQ(wardrobe.getRemainTimeOfDress(coral), 8 * span::day);
    EXPECT_EQ(own(coralDay)->remainTime, 8 * span::day);
    EXPECT_EQ(use(coral), gErrDef::Err_None);
    // Zero means without end. A look that isn't held gives a negative time instead, as the next
    // test shows.
    EXPECT_EQ(wardrobe.getRemainTimeOfDress(coral), 0);
    EXPECT_TRUE(own(coral)->forever);
    EXPECT_EQ(use(coralDay), dressErrors::heldForEver);
    EXPECT_EQ(ownCount(backpackltCtrl::getDressItemID(coralDay)), 1) << "a refused item stays in the bag";
}

TEST_F(Dresses, EndWhileThePlayerIsAwayAndTheClassicLookIsWornAgain) {
    for (const int64_t look : {rubyWeek, coralDay}) use(look);
    EXPECT_EQ(answerTo([&] { wardrobe.selectDress(coralWeek); }), gErrDef::Err_None) << "whichever variant of the look";
    // He asked for the week's variant but wears the day's, the one under which he holds the look.
    EXPECT_EQ(wardrobe.getDressOfCastle(), coralDay);
    EXPECT_TRUE(own(coralDay)->active);
    for (const int64_t other : {rubyWeek, classicCastle}) EXPECT_FALSE(own(other)->active) << other;
    EXPECT_EQ(answerTo([&] { wardrobe.selectDress(9002103); }), dressErrors::notHeld);
    // Coral's single day is over at exactly this moment, while ruby has six of its seven days
    // left.
    realm.moveClock(span::day);
    client.frames(2);
    EXPECT_EQ(wardrobe.getDressOfCastle(), classicCastle);
    EXPECT_EQ(wardrobe.getCurDressID(gDressType::CASTLE), classicCastle);
    EXPECT_EQ(wardrobe.getRemainTimeOfDress(rubyWeek), 6 * span::day) << "another one lasts longer";
    EXPECT_FALSE(own(coralDay));
    EXPECT_LT(wardrobe.getRemainTimeOfDress(coralDay), 0);
}

TEST_F(Dresses, WhoWoreALookOfHisOwnWearsItAgainAfterOneThatEnds) {
    // Ruby is his for ever and was worn before coral, so he returns to it. In the test above ruby
    // was held but never put on, and the classic look came back.
    for (const int64_t look : {ruby, coralDay}) {
        use(look);
        ASSERT_EQ(answerTo([&] { wardrobe.selectDress(look); }), gErrDef::Err_None);
    }
    ASSERT_EQ(wardrobe.getDressOfCastle(), coralDay);
    realm.moveClock(span::day);
    client.frames(2);
    EXPECT_EQ(wardrobe.getDressOfCastle(), ruby);
}

TEST_F(Dresses, WhatIsHeldAndWhatIsWornCountInTheRules) {
    // A look has effects for being held and others for being worn. Using the item may raise only
    // the first kind, and putting the look on adds the second. The two effects picked here have to
    // differ for that to show.
    const auto& held = castleSkinRead::getOwnAttrBySubType(castleSkinRead::getSubType(ruby)).front();
    const auto& worn = castleSkinRead::getUseAttrBySubType(castleSkinRead::getSubType(ruby)).front();
    const int before = ownEffect(held.first), beforeWorn = ownEffect(worn.first);
    use(ruby);
    EXPECT_EQ(ownEffect(held.first), before + held.second);
    EXPECT_EQ(ownEffect(worn.first), beforeWorn);
    answerTo([&] { wardrobe.selectDress(ruby); });
    EXPECT_EQ(ownEffect(worn.first), beforeWorn + worn.second);
}

TEST_F(Dresses, AreBoughtAtThePriceThatWasShown) {
    client.command("cheat dressSale " + std::to_string(coral) + " 60");
    const int64_t reduced = price(coral);
    EXPECT_LT(reduced, dressOfferOf(realm, coral)->gold);
    // One second past the sale's 60, so the reduced price is out of date. The purchase must then
    // be refused, not made at the full price.
    realm.moveClock(61);
    client.frames(2);
    EXPECT_EQ(answerTo([&] { shop.buyInDressShop(coral, 1, reduced, true, true); }), offerChanged);
    EXPECT_EQ(ownCount(gIDDef::GOLD), 100'000);
    // With both flags set the new look is also put on, as the check of the castle below shows.
    EXPECT_EQ(answerTo([&] { shop.buyInDressShop(coral, 1, price(coral), true, true); }), gErrDef::Err_None);
    EXPECT_EQ(ownCount(gIDDef::GOLD), 100'000 - price(coral));
    EXPECT_EQ(wardrobe.getDressOfCastle(), coral);
    EXPECT_EQ(answerTo([&] { shop.buyInDressShop(coral, 1, price(coral), true); }), dressErrors::heldForEver);
    EXPECT_EQ(answerTo([&] { shop.buyInDressShop(9002125, 1, 0); }), dressErrors::notForSale);
    setGold(1);
    EXPECT_EQ(answerTo([&] { shop.buyInDressShop(ruby, 1, price(ruby)); }), gErrDef::Err_GOLD_NOT_REACH);
}

TEST_F(Dresses, TheCartIsBoughtAsAWholeOrNotAtAll) {
    int told = 0;
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_CART_CHANGE>(ears, [&](auto&) { ++told; });
    // Coral is added twice but marked once, hence two entries.
    for (const int64_t dress : {coral, ruby, coral}) answerTo([&] { shop.addToShoppingCart(dress); });
    EXPECT_EQ(shop.getDressShoppingCartList().at(0).size(), 2u);
    const int64_t total = price(coral) + price(ruby);
    // One gold too few for both, though enough for either alone. Clearing told leaves just the
    // purchase's own message to count.
    setGold(total - 1), told = 0;
    EXPECT_EQ(answerTo([&] { shop.buyInDressShoppingCart({{coral, 1}, {ruby, 1}}, total); }), gErrDef::Err_GOLD_NOT_REACH);
    EXPECT_EQ(told, 1) << "the cart's screens wait for it, also after a refusal";
    EXPECT_EQ(ownCount(backpackltCtrl::getDressItemID(coral)), 0);
    setGold(total);
    EXPECT_EQ(answerTo([&] { shop.buyInDressShoppingCart({{coral, 1}, {ruby, 1}}, total); }), gErrDef::Err_None);
    // Bought from the cart, the dress lies in the bag as an item.
    EXPECT_EQ(ownCount(backpackltCtrl::getDressItemID(coral)), 1);
    EXPECT_TRUE(shop.getDressShoppingCartList().empty());
}

TEST_F(Dresses, AreNotBoughtForDaysAndForEverTogether) {
    const auto marked = [&] { return realm.read<DressCart>(realm.uid()).dresses; };
    for (const int64_t dress : {coralDay, coralWeek, ruby}) answerTo([&] { shop.addToShoppingCart(dress); });
    EXPECT_EQ(marked(), (std::vector{coralDay, coralWeek, ruby}));
    // Marking coral for ever drops both of its timed variants, and marking a timed one drops the
    // one for ever. Ruby is another look and stays, and the newest mark goes last.
    answerTo([&] { shop.addToShoppingCart(coral); });
    EXPECT_EQ(marked(), (std::vector{ruby, coral}));
    answerTo([&] { shop.addToShoppingCart(coralDay); });
    EXPECT_EQ(marked(), (std::vector{ruby, coralDay}));

    // Written straight into the cart, because addToShoppingCart would drop one of them. This
    // reaches the refusal in the purchase itself, and as the total is right, the price can't be
    // its cause.
    realm.player<DressCart>().dresses = {coral, coralDay};  // as they were marked once
    const int64_t total = price(coral) + price(coralDay);
    EXPECT_EQ(answerTo([&] { shop.buyInDressShoppingCart({{coral, 1}, {coralDay, 1}}, total); }), itemErrors::moreThanNeeded);
    EXPECT_EQ(ownCount(gIDDef::GOLD), 100'000);
}

TEST_F(Dresses, EachWeekThreeAreOnSaleAndTwoAreHot) {
    std::set<std::vector<int64_t>> weeks;
    for (int week = 0; week < 3; ++week) {
        std::vector<int64_t> sales;
        int hot = 0;
        for (const auto& dress : dressltCtrl::dresses())
            if (const auto offer = dressOfferOf(realm, dress.id)) {
                if (offer->saleGold) sales.push_back(dress.id);
                hot += offer->hot;
            }
        EXPECT_EQ(sales.size(), 3u);
        EXPECT_EQ(hot, 2);
        // The ids were gathered in the order of dresses(), so the same three would make an equal
        // vector and the set would end up smaller than 3.
        weeks.insert(sales);
        realm.moveClock(span::week);
    }
    EXPECT_EQ(weeks.size(), 3u);
}

TEST_F(Dresses, ATitleBringsItsDressesAndTakesThemAlong) {
    constexpr int64_t kingsCastle = 9002582;
    EXPECT_FALSE(dressOfferOf(realm, kingsCastle));
    client.command("cheat title king");
    EXPECT_TRUE(own(kingsCastle)->isOwn);
    answerTo([&] { wardrobe.selectDress(kingsCastle); });
    // Without a name the command takes the title away, and the castle that came with it can't be
    // worn any longer.
    client.command("cheat title");
    EXPECT_EQ(wardrobe.getDressOfCastle(), classicCastle);
}

TEST_F(Dresses, StagesCountCastlesHeldForEverAndAreClaimedOnce) {
    use(coralDay);
    // A castle held for a day doesn't count towards a stage, so the claim is refused until coral
    // is held for ever.
    EXPECT_EQ(wardrobe.getPermanentCastleDressNum(), 0);
    EXPECT_EQ(answerTo([&] { wardrobe.illustrateReceive(1); }), dressErrors::notHeld);
    use(coral);
    EXPECT_EQ(wardrobe.getLastCanGet().count, 1);
    EXPECT_EQ(answerTo([&] { wardrobe.illustrateReceive(1); }), gErrDef::Err_None);
    EXPECT_EQ(ownCount(gIDDef::GOLD), 100'000 + castleSkinRead::getStageInfo(1).count);
    EXPECT_EQ(answerTo([&] { wardrobe.illustrateReceive(1); }), gErrDef::ERR_AWARD_HAVE_GET);
    EXPECT_EQ(wardrobe.getLastCanGet().stage, 2);
}

TEST_F(Dresses, AboutAThirdOfTheLordsHaveDressedUpWithWhatCanBeHad) {
    int dressed = 0, lords = 0;
    for (const Uid lord : lordsOf(realm)) {
        const int64_t dress = dressOf(realm, lord, gDressType::CASTLE);
        ++lords, dressed += dress != 0;
        if (!dress) continue;
        const auto* look = castleSkinRead::findLook(castleSkinRead::getSubType(dress));
        // Looks that belong to a title can't simply be had, so no lord may have been given one.
        EXPECT_TRUE(look->title.empty()) << dress;
        // At least the look's value, since other sources may add to the same effect.
        for (const auto& [effect, value] : look->use) EXPECT_GE(effectOf(realm, lord, effect), value) << "it makes him stronger too";
    }
    // Shares from about 28% to 38% pass.
    EXPECT_NEAR(double(dressed) / lords, 1. / 3, 0.05);
}

TEST_F(Dresses, EachLookHasANameAPictureAndAWayToHoldIt) {
    std::set<int64_t> brought;
    for (const auto& dress : dressltCtrl::dresses()) {
        const auto* look = castleSkinRead::findLook(dress.subType);
        // Ends the test if the look is missing, because look is dereferenced below.
        ASSERT_TRUE(look) << dress.id;
        brought.insert(dress.subType);
        // A dress without a price needs no item, but one that is sold is handed over as an item
        // and has to have one.
        EXPECT_TRUE(!dress.price || backpackltCtrl::getDressItemID(dress.id)) << dress.id << " is sold, but no item brings it";
        EXPECT_FALSE(castleSkinRead::getName(dress.id).empty()) << dress.id;
        EXPECT_FALSE(castleSkinRead::getDes(dress.id).empty()) << dress.id;
        EXPECT_TRUE(engine::hasFrame(look->icon)) << look->icon;
    }
}
