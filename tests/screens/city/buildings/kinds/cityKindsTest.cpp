#include <gtest/gtest.h>

#include "app/play.h"
#include "app/testClient.h"
#include "base/constants/activityDef.h"
#include "base/constants/arenaDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/worldmap.h"
#include "base/text/i18n.h"
#include "engine/text/text.h"
#include "engine/time/zone.h"
#include "screens/city/buildings/cityBuildData.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/buildings/cityBuildTop.h"
#include "screens/city/citySites.h"
#include "screens/city/mainCityView.h"
#include "screens/city/walls/cityBuildWallDef.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/developer/cheatCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/queues/queues.h"
#include "ui/mainScene.h"
#include "ui/panels/loading.h"
#include "ui/scenes.h"

using namespace BUILDID;

namespace {
City& city() { return Realm::running().player<City>(); }
/// As after an upgrade that ended.
void raise(int64_t index, int lv) {
    city().at(index)->lv = lv;
    VeskDSendMessage(MESSAGE_CITY_CELL_CHANGED{index});
}
cityBuildBaseEntity& at(int64_t index) { return *cityBuildMgr.getBuildByIndex(index); }
std::string pictureOf(int64_t index) { return at(index).getNode<engine::Sprite>("buildImg")->frame(); }
}  // namespace

TEST(CityLocks, OpenWithTheCastlesLevel) {
    TestClient client;
    EXPECT_FALSE(at(1152).node().visible()) << "the crystal mine is not even seen before castle level 30";
    constexpr struct {
        int64_t index;
        int opensAt;
    } gates[] = {{30003, 4}, {30004, 6},  {30006, 7}, {30007, 6}, {1052, 7}, {1204, 7},
                 {1151, 10}, {30008, 15}, {1201, 16}, {1203, 16}, {1152, 60}};
    for (const auto& [index, opensAt] : gates)
        for (const int level : {opensAt - 1, opensAt}) {
            raise(1050, level);
            EXPECT_EQ(at(index).getIsLocked(), level < opensAt) << index << " at castle level " << level;
        }
}

TEST(CityLocks, NameALevelThatTheCastleHasNotReached) {
    TestClient client;
    const auto& city = dynamic_cast<mainCityView&>(*VeskDCurrentSceneShowView("mainCityView"));
    int named = 0;
    for (int level = 1; level <= CASTLE_LV30_LIMITED; ++level) {
        raise(1050, level);
        client.frames(2);
        for (const CitySite& site : citySites::all()) {
            const engine::Node* lock = city.getBufferNodeByName("build_lock_" + std::to_string(site.index));
            const auto* sign = lock ? lock->find<engine::Text>("textLv") : nullptr;
            if (!sign) continue;
            ++named;
            EXPECT_GT(std::stoi(sign->text()), level) << site.index;
        }
    }
    EXPECT_GT(named, 20);
}

TEST(CityWalls, LookLikeTheLevelOfTheWall) {
    TestClient client;
    const auto lookOf = [](int lv) {
        raise(1053, lv);
        return pictureOf(1053) + " " + pictureOf(1052);
    };
    EXPECT_EQ(lookOf(2), "chengmen_lv1.png jianta_lv1_base.png");
    EXPECT_EQ(lookOf(3), "chengmen_lv2.png jianta_lv2_base.png");
    EXPECT_EQ(lookOf(31), "chengmen_lv5.png jianta_lv5_base.png");
    const engine::Vec2 number = at(1052).getNodePosition("textLv") - at(1052).getNodePosition("buildLvBg");
    EXPECT_EQ(number, engine::Vec2(20, 1)) << "the turret's level stays on its plate";
    int pieces = 0;
    for (const auto& child : cityBuildMgr.mainCity->buildings->children())
        if (const auto* sprite = dynamic_cast<engine::Sprite*>(child.get()); sprite && sprite->frame().starts_with("wall_")) {
            EXPECT_TRUE(sprite->frame().ends_with("_lv5.png")) << sprite->frame();
            ++pieces;
        }
    EXPECT_GT(pieces, 20);
    EXPECT_EQ(cityBuildWallDef::getChengqiangLight(1)->children().size(), 30);
    EXPECT_EQ(cityBuildWallDef::getChengqiangLight(5)->children().size(), 33);
}

TEST(CityFarm, GrowsWithItsLevelAndItsStock) {
    TestClient client;
    cityBuildBaseEntity& farm = at(1107);
    EXPECT_TRUE(farm.getNode("nt_lvmiao"));
    raise(1107, 7);
    EXPECT_TRUE(farm.getNode("nt_decorate_03"));
    EXPECT_FALSE(farm.getNode("nt_decorate_02"));

    city().at(1107)->curres = 1e6;
    client.wait(3);
    EXPECT_TRUE(farm.getNode("nt_maizi_01")) << "ripe";
    EXPECT_FALSE(farm.getNode("nt_lvmiao"));
    city().at(1107)->curres = 0;  // collected on another device, while this one was not connected
    farm.reInit();
    EXPECT_TRUE(farm.getNode("nt_lvmiao"));
    EXPECT_FALSE(farm.getNode("nt_maizi_01"));
}

TEST(CityFarm, HasOneFieldAfterItGrewWhenRipe) {
    TestClient client;
    cityBuildBaseEntity& farm = at(1107);
    raise(1107, 5);
    city().at(1107)->curres = 1e6;
    client.wait(3);
    ASSERT_TRUE(farm.getNode("nt_maizi_02"));
    raise(1107, 6);
    EXPECT_FALSE(farm.getNode("nt_maizi_02"));
    EXPECT_TRUE(farm.getNode("nt_maizi_01"));
}

TEST(CityAreas, OpenForTheirPrice) {
    TestClient client;
    ASSERT_TRUE(client.sees("lockArea_1220"));
    VeskDGetCtrl<cityCtrl>().openGroundReq(1220);  // the castle is too low: refused
    client.wait(2);
    EXPECT_TRUE(client.sees("lockArea_1220"));
    raise(1050, 2);
    VeskDGetCtrl<cityCtrl>().openGroundReq(1220);
    client.wait(3);
    EXPECT_FALSE(client.sees("lockArea_1220"));
    EXPECT_TRUE(client.sees("lockArea_1221"));
    client.wait(2);
    EXPECT_EQ(client.text("cityUpgradeUnlockView/Text_des#1"), i18n("city_text_area", {{"count", 5}}))
        << "what was opened, and what is still to come";
    EXPECT_EQ(client.text("cityUpgradeUnlockView/Text_des#2"), i18n("common_text_427", {{"level", 5}}));
}

TEST(CityLocks, TellWhatANewLevelOfTheCastleOpens) {
    TestClient client;
    EXPECT_LT(VeskDGetCtrl<lordInfoCtrl>().getLordInfo().totalFc, 100) << "what is still closed adds no power";
    VeskDGetCtrl<cityCtrl>().upgradeBuildReq(1050, OPERATE_MODE::NORMAL, CASTLE);
    client.frames(3);
    client.realm()->moveClock(100);
    client.wait(3);
    ASSERT_TRUE(client.sees("cityUpgradeUnlockView"));
    EXPECT_EQ(client.text("cityUpgradeUnlockView/Text_name#1"), i18n("buildDes_name_105"));
    client.tap("cityUpgradeUnlockView/Button_go");
    client.wait(2);
    EXPECT_FALSE(client.sees("cityUpgradeUnlockView"));
    EXPECT_FALSE(VeskDGetCtrl<cityCtrl>().getCastleUpgradePopStatus());
}

TEST(CityNight, LightsLampsAndPutsThemOut) {
    TestClient client;
    const auto lamps = [] {
        return std::ranges::count_if(cityBuildMgr.mainCity->buildings->children(),
                                     [](const auto& node) { return node->blend() == engine::Blend::Additive; });
    };
    const auto byDay = lamps();
    client.command("post MESSAGE_MAINCITYVIEW_TOGGLE_DARK");
    client.wait(4);
    EXPECT_GT(lamps(), byDay + 5);
    EXPECT_LT(cityBuildMgr.mainCity->buildings->colour().r, 128);
    client.command("post MESSAGE_MAINCITYVIEW_TOGGLE_DARK");
    client.wait(4);
    EXPECT_EQ(lamps(), byDay);
    EXPECT_EQ(cityBuildMgr.mainCity->buildings->colour().r, 255);
}

TEST(CityNight, FallsWhenItDoesWhereThePlayerIs) {
    for (const auto& [zone, isNight] : {std::pair(newYork, false), {kathmandu, true}}) {
        liveIn(zone);
        TestClient client;
        EXPECT_EQ(cityBuildMgr.mainCity->isNight, isNight) << zone;
    }
}

TEST(AllianceWars, AreAnnouncedWhenTheFirstBeginsAndTheLastEnds) {
    TestClient client;
    cityBuildData.registerMessageListener();
    int heard = 0;
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_HALLOFWAR_VIEW>(engine::ownerKey("test"), [&](auto&) { ++heard; });
    const auto add = [](int64_t id) { VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW{.queueID = id}); };
    const auto end = [](int64_t id) { VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW{.queueID = id}); };
    add(5), add(6), end(5);
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(cityBuildData.getIsFighting());
    end(6);
    EXPECT_EQ(heard, 2);
    EXPECT_FALSE(cityBuildData.getIsFighting());
}

TEST(AllianceWars, ShowABubbleOverTheHallOfWar) {
    TestClient client;
    constexpr int64_t hall = 1062;
    city().cells.push_back({.index = hall, .bid = HALL_OF_WAR, .lv = 1});
    raise(hall, 1);
    EXPECT_FALSE(client.sees("build_topTip_1062"));
    VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW{.queueID = 5});
    ASSERT_TRUE(client.sees("build_topTip_1062/imgIcon"));
    MainScene::running()->showView({.viewType = VIEW_TYPE_CITY});
    client.wait(1);
    EXPECT_TRUE(client.sees("build_topTip_1062")) << "also when the player comes back";
    VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW{.queueID = 5});
    EXPECT_FALSE(client.sees("build_topTip_1062"));
}

TEST(CityBuildings, LoseTheMarkOfAGiftWhenItWasGiven) {
    TestClient client;
    raise(1050, 5);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK{.bid = CASTLE, .iid = 0});
    ASSERT_TRUE(client.sees("build_topTip_1050"));
    at(1050).claimNpcTipReward();
    EXPECT_TRUE(client.sees("build_topTip_1050")) << "not before the realm has answered";
    client.frames(3);
    EXPECT_FALSE(client.sees("build_topTip_1050"));
}

TEST(CityBuildings, TellOfTheArenaInABubbleOfItsOwn) {
    TestClient client;
    constexpr int64_t ground = 1062;
    city().cells.push_back({.index = ground, .bid = DRILL_GROUDS, .lv = 16});
    raise(ground, 16);
    const auto bubble = [] {
        const engine::Node* shown = play::find("build_topTip_1062");
        return shown ? shown->attached<cityBuildTop>()->topType : 0;
    };
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_DRILL_ARENA_TOP_TIP{gArenaTipEnum::haveAttackChange});
    EXPECT_EQ(bubble(), cityBuildConstDef::topType::TOP_TYPE_ARENA);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_DRILL_ARENA_TOP_TIP{});
    EXPECT_EQ(bubble(), 0);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP{ground, &at(ground), cityBuildConstDef::topType::TOP_TYPE_FREE});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_DRILL_ARENA_TOP_TIP{});
    EXPECT_EQ(bubble(), cityBuildConstDef::topType::TOP_TYPE_FREE) << "others stay";
}

TEST(CityBuildings, PointToTheAuctionsUntilTheyAreKnown) {
    TestClient client;
    constexpr int64_t market = 1062;
    city().cells.push_back({.index = market, .bid = MARKET, .lv = 5});
    raise(market, 5);
    client.command("cheat activity 9001794 close");
    client.command("cheat activity 9001794 open");
    client.frames(3);
    EXPECT_FALSE(at(market).hasGuide()) << "his castle is too low for a bid";
    client.command("cheat city 6");
    client.frames(3);
    EXPECT_FALSE(at(market).hasGuide()) << "the sale is only announced";
    client.command("cheat phase 9001794");
    client.frames(3);
    EXPECT_TRUE(at(market).hasGuide());
    EXPECT_TRUE(client.sees("build_topTip_1062"));
    VeskDGetCtrl<guideCtrl>().testCompleteGuide(gGuideStep::AUCTION_COMPLETE);  // as the trade board does
    client.frames(3);
    const engine::Node* glow = at(market).node().find("et_Activity", true);
    ASSERT_TRUE(glow);
    EXPECT_FALSE(glow->visible());
    EXPECT_FALSE(client.sees("build_topTip_1062"));
}

TEST(CityBuildings, TellThatThePyramidsActivityRuns) {
    TestClient client;
    for (const bool open : {true, false}) {
        const std::string state = open ? " open" : " close";
        VeskDGetCtrl<cheatCtrl>().reqCheat({"activity", std::to_string(gActivityTimeActivityID::PYRAMIDACTIVITY) + state});
        client.frames(3);
        EXPECT_EQ(client.sees("build_topTip_30001"), open);
        client.command("login");
        client.frames(3);
        EXPECT_EQ(client.sees("build_topTip_30001"), open) << "after the next login";
    }
}

TEST(CityBuildings, TrainAgainAfterALostAnswer) {
    TestClient client;
    cityBuildBaseEntity& castle = at(1050);
    castle.setIsWaitTraining(true);
    EXPECT_FALSE(castle.checkCanTrainOrUpgrade());
    castle.reInit();
    EXPECT_TRUE(castle.checkCanTrainOrUpgrade()) << "after a reconnection";
}

TEST(CityBuildings, ShowABoostOnlyWhenItRuns) {
    TestClient client;
    cityBuildBaseEntity& farm = at(1107);
    client.realm().give(501501, -VeskDGetCtrl<backpackCtrl>().getItemCount(501501));
    farm.doRequestBoostByTool();  // without the item: refused
    client.wait(2);
    EXPECT_FALSE(farm.getIsShowBuff());
    EXPECT_FALSE(client.sees("build_boost_1107"));
    client.realm().give(501501, 1);
    farm.doRequestBoostByTool();
    client.wait(2);
    EXPECT_TRUE(farm.getIsShowBuff());
}

TEST(CityBuildings, EndTheWaitingWhenAnAreaStaysClosed) {
    TestClient client;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_LOCKAREA_REQ_LOADING{1220});
    engine::Node* button = play::find("lockArea_1220/Btn_Area_Lock");
    ASSERT_TRUE(button && VeskDGetLoading(button));
    VeskDGetCtrl<cityCtrl>().openGroundReq(1220);  // the castle is too low
    client.frames(3);
    EXPECT_FALSE(VeskDGetLoading(button));
}

TEST(CityBuildings, KeepWhatRunsInALockedHall) {
    TestClient client;
    constexpr int64_t hall = 1206, type = gQueueTypeDef::nebula_palace_technology;
    Realm::running().player<Queues>().start(type, 1000, {.technologyID = 1});
    raise(hall, 1);
    EXPECT_TRUE(at(hall).getIsLocked());
    EXPECT_TRUE(VeskDGetCtrl<queueCtrl>().queryQueue(type));
}

TEST(CityBuildings, EndTheTimerOfABubbleWithIt) {
    TestClient client;
    struct Counting : cityBuildTop {
        void updateTime() override { ++ticks; }
        int ticks = 0;
    };
    const auto bubble = engine::create<Counting>();
    cityBuildMgr.mainCity->marks->add(bubble);
    bubble->startTimer();
    client.wait(0.2f);
    const int ticks = bubble->ticks;
    EXPECT_GT(ticks, 5);
    bubble->node().remove();
    client.wait(0.2f);
    EXPECT_EQ(bubble->ticks, ticks);
}
