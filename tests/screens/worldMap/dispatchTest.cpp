#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/armyDef.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "screens/worldMap/marches/troopsMatrixPreview.h"
#include "screens/worldMap/worldMapFunction.h"
#include "state/army/armyCtrl.h"
#include "state/battle/battle.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
struct Dispatching : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("member").ok;
    const Uid me = realm.uid();

    MapObject put(const std::string& kind) {
        client.command("cheat mapPut " + kind + " 520 500");
        return objectAt(realm, homeKingdom, {520, 500}).value();
    }
    Uid ally() const {
        for (const Uid lord : lordsNear(realm, me, 900))
            if (areAllies(realm, lord, me) && rallyRoomOf(realm, lord)) return lord;
        return 0;
    }
    const MarchRecord& sent() {
        client.wait(0.5f);
        return *marchesOf(realm, me).at(0);
    }
};

TEST(DispatchingChoice, FitsAPresetIntoTheRoomThatThereIs) {
    TestClient client;
    struct Case {
        TroopChoice::Counts preset;
        int64_t capacity;
        TroopChoice::Counts chosen;
        bool lacksSome;
    };
    const Case cases[] = {{{{401, 3}, {403, 3}}, 5, {{401, 3}, {403, 2}}, false},  // 2 and 2, and the one that is left
                          {{{401, 60}, {403, 40}}, 1000, {{401, 60}, {403, 40}}, false},
                          {{{401, 500}, {403, 40}}, 1000, {{403, 40}}, true},  // there are too few of the first
                          {{{999, 10}, {403, 40}}, 1000, {{403, 40}}, true},
                          {{{401, 60}}, 0, {}, false}};
    for (const auto& [preset, capacity, chosen, lacksSome] : cases) {
        TroopChoice choice;
        choice.setTroops({{401, 100}, {403, 100}});
        choice.allow(capacity);
        EXPECT_EQ(choice.choosePreset(preset).lacksSome, lacksSome);
        EXPECT_EQ(choice.chosen(), chosen);
    }
}

TEST(DispatchingChoice, FillsInTheOrderThatWasAskedFor) {
    using namespace gSoldierSelectType;
    TestClient client;
    TroopChoice choice;
    choice.setTroops({{401, 100}, {403, 100}, {502, 100}, {701, 100}});
    choice.setCapacity(150);
    const std::pair<int, TroopChoice::Counts> cases[] = {{SOLDIER_SELECT_TYPE_LEVEL, {{403, 100}, {502, 50}}},
                                                         {SOLDIER_SELECT_TYPE_BUBING, {{403, 100}, {401, 50}}},
                                                         {SOLDIER_SELECT_TYPE_WEIGHT, {{701, 100}, {403, 50}}},
                                                         {SOLDIER_SELECT_TYPE_QIBING, {{502, 100}, {403, 50}}}};
    for (const auto& [order, chosen] : cases) {
        choice.fill(order);
        EXPECT_EQ(choice.chosen(), chosen) << order;
    }
    choice.choose(403, 100);
    EXPECT_EQ(choice.total(), 150);
}

TEST(DispatchingChoice, GivesEachKindItsShare) {
    TestClient client;
    TroopChoice choice;
    choice.setTroops({{401, 3}, {402, 5}});
    choice.setCapacity(1000);
    EXPECT_EQ(choice.chooseShare(50), 50);
    EXPECT_EQ(choice.chosen(), (TroopChoice::Counts{{401, 2}, {402, 3}}));

    choice.setTroops({{401, 415}, {402, 415}});
    choice.chooseShare(13);
    EXPECT_EQ(choice.share(), 13);  // also when it is opened again

    choice.setTroops({{401, 700}, {402, 800}});
    EXPECT_EQ(choice.chooseShare(100), 67);  // more don't fit
    EXPECT_EQ(choice.total(), 1000);

    choice.chooseOnly({{401, 300}, {402, 700}});
    EXPECT_EQ(choice.share(), 67);
    choice.shrinkTo(800);
    EXPECT_EQ(choice.chosen(), (TroopChoice::Counts{{401, 240}, {402, 560}}));
}

TEST_F(Dispatching, JoiningObeysTheRallysTermsAndItsShrinkingRoom) {
    const MarchOrder hunt{.purpose = worldMapDefine::worldMapTipButtonType_jijie,
                          .goal = put("roc").id,
                          .terms = {.minutes = 60, .barredClasses = {gArmyClass::infantry}, .lowestLevel = 6}};
    int64_t rally = 0;
    ASSERT_EQ(realm.perform("test", [&](Realm&) { return sendBestTroops(realm, ally(), hunt, 1, &rally); }), 0);
    const auto view = engine::create<worldDispatchArmyView>();
    view->initData({.dispatchType = worldMapDefine::worldMapTipButtonType_xuanZhan, .maxCount = 6000, .otherData = {.massId = rally}});
    view->show();
    EXPECT_EQ(client.text("Text_troops"), "6,000/6,000");
    EXPECT_EQ(client.text("Text_goal"), "Not admitted: Infantry · Only tier 6 or higher");
    view->updateMaxCount(5000);
    client.wait(0.5f);
    client.drag("Top_Size_List_troops/row:3/Slider_slider", 1);
    EXPECT_EQ(client.text("Text_troops"), "5,000/5,000");
    EXPECT_EQ(client.text("Top_Size_List_troops/row:3/TextField_value"), "0");
    client.tap("Button_go");
    EXPECT_EQ(sent().rally, rally);
    EXPECT_EQ(sent().troops, (MarchTroops{{506, 4150}, {606, 850}}));
}

TEST_F(Dispatching, WhoeverWouldHelpAfterTheAttackIsAskedFirst) {
    const MapObject city = cityObjectOf(realm, ally());
    client.command("cheat shield " + std::to_string(ally()) + " 0");
    client.command("cheat march stranger attack " + std::to_string(city.x) + " " + std::to_string(city.y));
    const auto isRaid = [&](const MarchRecord& march) { return march.goal.id == city.id; };
    realm.perform("test", [&](Realm&) { return changeMarch(realm, marchesThat(realm, isRaid).at(0)->id).ends = realm.now() + 10, 0; });
    worldMapFunction::gotoDispatch(
        {.dispatchType = worldMapDefine::worldMapTipButtonType_shibingYuabzhu, .instanceID = city.id, .instanceType = city.type});
    client.tap("Button_go");
    EXPECT_TRUE(client.sees("key:dispatch_text_vanishes"));
    EXPECT_TRUE(marchesOf(realm, me).empty());
    client.tap("Button_yes");
    EXPECT_EQ(sent().goal.id, city.id);
}

TEST_F(Dispatching, APresetIsTakenAsFarAsThereAreTroops) {
    VeskDGetCtrl<armyCtrl>().setArmyCompile({{406, 30}, {605, 20}}, 2, {}, {});
    client.frames(2);
    realm.perform("test", [&](Realm&) { return changeTroops(realm, me, {{605, 5 - troopsOf(realm, me)[605]}}), 0; });
    worldMapFunction::gotoDispatch({.dispatchType = worldMapDefine::worldMapTipButtonType_caiji, .instanceID = put("food").id});
    client.tap("Button_team2");
    client.frames(2);
    client.tap("Button_go");
    EXPECT_EQ(sent().troops, (MarchTroops{{406, 30}, {605, 5}}));
    EXPECT_TRUE(sent().heroes.empty());
}

TEST_F(Dispatching, ResourcesLeaveWithoutTheScreen) {
    worldMapFunction::gotoDispatch({.toPoint = tileOf(realm, ally()),
                                    .dispatchType = worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu,
                                    .otherData = {.resourceList = {{1002, 500}}}},
                                   true);
    EXPECT_EQ(sent().goal.holder, ally());
    EXPECT_EQ(client.panels(), "");
}

/// As the alliance's beast would add it; no object of the tables has this kind.
constexpr int trialAltar = 77;
const Errand trialRally(worldMapDefine::worldMapTipButtonType_jijie, {gMapObjTypeDef::mapObjTypeAllianceBuild},
                        {.subType = trialAltar, .arrive = [](Realm&, const Party&, MapObject) {}});

TEST_F(Dispatching, ATrialLeadsFromTheCityToAFeaturesOwnRally) {
    MapObject altar = put("altar");
    altar.subType = trialAltar;
    realm.perform("test", [&](Realm&) { return updateObject(realm, altar), 0; });
    worldMapFunction::GotoTrialMass(altar.getTilePoint(), altar.id);
    client.wait(3);
    client.tap("worldRallyTermsView/CheckBox_minutes30");
    client.tap("Button_ok");
    client.tap("Button_go");
    EXPECT_EQ(sent().ends - sent().began, 30 * 60);
}

TEST(DispatchingPreview, WalksItsSpansOffTheMap) {
    TestClient client;
    auto& group = engine::scene().add(engine::create<troopsMatrixPreview>());
    group.initData({0, 0}, {100, 200}, {{401, 1000}, {710, 1000}});
    group.setMoveTimeData({10, {{0.3, 10}, {1, 2}}});
    group.beginMove(0);
    EXPECT_NEAR(group.position().y, 60, 0.1);
    client.wait(1);
    EXPECT_NEAR(group.position().y, 130, 3);
}
}  // namespace
