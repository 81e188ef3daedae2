#include "screens/city/mainCityView.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/scenes.h"
#include "engine/input/touch.h"
#include "screens/city/buildings/cityBuildSpritePool.h"
#include "screens/city/citySites.h"
#include "screens/city/ring/cityBuildCoolingTip.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/city/construction.h"
#include "state/queues/queueCtrl.h"
#include "state/queues/queues.h"
#include "ui/nodes/freeArea.h"
#include "ui/scenes.h"

using engine::Vec2;

namespace {
constexpr int64_t castle = 1050, farm = 1107, freeField = 1104;

struct TheCity : testing::Test {
    TestClient client;
    mainCityView& city = dynamic_cast<mainCityView&>(*VeskDCurrentSceneShowView("mainCityView"));
    City& cells = Realm::running().player<City>();
    engine::OwnerId me = engine::ownerKey("city test");
    ~TheCity() override { VeskDRemoveMessageByTarget(me); }

    /// Brings a site into the middle of the screen, and tells where that is.
    Vec2 lookAt(int64_t index) {
        city.viewScrollView->lookAt(city.footOf(index), 1);
        return city.containerView->toWorld(city.footOf(index));
    }
    void tap(int64_t index) {
        const Vec2 at = lookAt(index);
        client.wait(0.6f);  // he sees what has come under his finger
        engine::input::press(at);
        client.frames(2);
        engine::input::lift(at);
        client.wait(0.4f);
    }
    static std::string stateOf(const cityBuildBaseEntity* build) { return build ? std::string(build->getState()) : "nothing"; }
};
}  // namespace

TEST_F(TheCity, AlwaysHasSomebodyBeforeItsCastleWhoRunsIntoNobody) {
    const Vec2 gate = city.footOf(castle) - Vec2(0, 200);
    for (int look = 0; look < 60; ++look) {
        client.wait(1);
        std::vector<Vec2> folk;
        for (const auto& node : city.buildings->children())
            if (node->name.starts_with("folk_") || node->name.starts_with("soldier_guard_")) folk.push_back(node->position());
        EXPECT_GE(std::ranges::count_if(folk, [=](Vec2 at) { return std::abs(at.x - gate.x) < 320 && std::abs(at.y - gate.y) < 200; }), 5);
        for (size_t one = 0; one < folk.size(); ++one)
            for (size_t other = 0; other < one; ++other)
                EXPECT_GT(glm::length((folk[one] - folk[other]) * Vec2(1, 2)), 17) << "at " << folk[one].x << " " << folk[one].y;
    }
}

TEST_F(TheCity, StandsAsItsCellsSay) {
    for (const BuildCell& cell : cells.cells) {
        const auto* build = city.getBuildByIndex(cell.index);
        ASSERT_TRUE(build) << cell.index;
        EXPECT_EQ(build->getBuildBid(), cell.bid);
    }
    EXPECT_FALSE(city.getBuildByIndex(freeField));
    EXPECT_EQ(city.getBuildIndexByBid(BUILDID::CASTLE), castle);
    EXPECT_FALSE(city.getBuildIndexByBid(BUILDID::MARKET));
}

TEST_F(TheCity, KeepsTheLevelAtTheCastleWhateverItWears) {
    const auto badge = [&] { return city.getBuildByIndex(castle)->getNodePosition("buildLvBg"); };
    const Vec2 usual = badge();
    for (const std::string dress : {"9002110", "0"}) {
        client.command("cheat wear 1 " + dress);
        client.wait(1);
        EXPECT_EQ(badge(), usual) << dress;
    }
}

TEST_F(TheCity, TakesATapButNoDragForATap) {
    tap(castle);
    EXPECT_EQ(city.currentSelectBuild, city.getBuildByIndex(castle));

    client.wait(0.4f);  // no hasty second tap
    city.currentSelectBuild = nullptr;
    const Vec2 at = lookAt(castle), before = city.viewScrollView->centre();
    play::drag(at, at + Vec2(-120, 40));
    EXPECT_FALSE(city.currentSelectBuild);
    client.wait(2);
    EXPECT_GT(city.viewScrollView->centre().x, before.x + 100) << "the ground followed the finger";
}

TEST_F(TheCity, ShowsTheWholeRingAlthoughAFingerStoppedTheCamera) {
    const auto ringFrom = [&](bool isTouched) {
        city.viewScrollView->lookAt(city.footOf(castle) + Vec2(150, 0), 1);
        city.openRing(castle);
        client.frames(4);
        const engine::Node& frame = *city.marks->find("Image_frame");
        const Vec2 at = frame.toWorld({120, 70});
        if (isTouched) engine::input::press(at);
        client.wait(0.5f);
        if (isTouched) engine::input::lift(at);
        client.wait(0.5f);
        EXPECT_EQ(city.ringAt(), castle);
        city.hideTip();
        return city.viewScrollView->centre();
    };
    const Vec2 whole = ringFrom(false);
    EXPECT_LT(glm::distance(ringFrom(true), whole), 1);
}

TEST_F(TheCity, ClosesTheRingWhenAScreenMovesTheCamera) {
    city.openRing(castle);
    client.wait(0.5f);
    EXPECT_EQ(city.ringAt(), castle);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = farm});
    EXPECT_EQ(city.ringAt(), 0);
}

TEST_F(TheCity, OpensNoRingBehindAButtonThatIsTappedTwice) {
    client.command("cheat city 16");
    client.wait(2);
    client.command("home");  // the city's news
    city.openRing(freeField);
    client.wait(0.5f);
    const engine::Node& button = *city.marks->find("OpCollect")->find("Button_op");
    const Vec2 at = button.toWorld({button.size().w / 2, button.size().h / 2});
    for (int tap = 0; tap < 2; ++tap) {
        engine::input::press(at);
        client.frames(2);
        engine::input::lift(at);
        client.frames(2);
    }
    EXPECT_EQ(city.ringAt(), 0);
}

TEST_F(TheCity, HasTheNameOfATappedBubblesBuildingBelowThePlayers) {
    client.command("cheat city 6");
    client.wait(2);
    const int64_t market = city.getBuildIndexByBid(BUILDID::MARKET).value();
    const std::string bubble = "build_topTip_" + std::to_string(market);
    ASSERT_TRUE(client.sees(bubble));
    city.viewScrollView->lookAt(city.headOf(market) - Vec2(0, 230), 1.3f);
    client.frames(2);
    client.tap(bubble + "/btn");
    client.wait(1);
    ASSERT_EQ(city.ringAt(), market);
    const engine::Node& name = *city.marks->find("buildTipPanel")->find("Image_name");
    for (const char* resize : {"resize 1386", "resize 853"}) {
        client.command(resize);
        client.wait(0.5f);
        const engine::Rect free = freeArea();
        EXPECT_LE(name.toWorld({0, name.size().h}).y, free.y + free.h) << resize;
    }
}

TEST_F(TheCity, StaysFilledWithGroundAtEveryBorderAndZoom) {
    for (const float zoom : {0.1f, 1.f, 9.f})
        for (const Vec2 corner : {Vec2(-999, -999), Vec2(9999, 9999)}) {
            city.viewScrollView->lookAt(corner, zoom);
            const Vec2 low = city.containerView->toWorld({0, 0}),
                       high = city.containerView->toWorld({mainCityDefine::groundWidth, mainCityDefine::groundHeight});
            EXPECT_LE(std::max(low.x, low.y), 0.01f);
            EXPECT_GE(high.x, engine::screenSize().w - 0.01f);
            EXPECT_GE(high.y, engine::screenSize().h - 0.01f);
        }
}

TEST_F(TheCity, LetsFlyWhatWasCollected) {
    const auto sawmill = std::ranges::find(cells.cells, BUILDID::SAWMILL, &BuildCell::bid);
    ASSERT_NE(sawmill, cells.cells.end());
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING{.index = sawmill->index, .count = 400});
    client.wait(0.3f);
    const auto* goods = engine::scene().find(CityBuildSpritePool::collectNode, true);
    ASSERT_TRUE(goods && !goods->children().empty());
    for (const auto& each : goods->children()) EXPECT_EQ(dynamic_cast<engine::Sprite&>(*each).frame(), "wood_1.png");
}

TEST_F(TheCity, GivesWhatAFieldHasGrownWhenItsBubbleIsTapped) {
    cells.at(farm)->curres = 400;
    client.wait(3);
    ASSERT_EQ(stateOf(city.getBuildByIndex(farm)), "harvesting");
    const int64_t had = VeskDGetCtrl<cityCtrl>().getResCount(gIDDef::FOOD);
    int64_t floated = 0;
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING>(me, [&](auto& goods) { floated += goods.count.value_or(0); });
    lookAt(farm);
    client.tap("build_topTip_1107/btn");
    client.wait(2);
    EXPECT_GE(floated, 400);
    EXPECT_EQ(VeskDGetCtrl<cityCtrl>().getResCount(gIDDef::FOOD), had + floated);
    EXPECT_FALSE(client.sees("build_topTip_1107"));
    EXPECT_EQ(stateOf(city.getBuildByIndex(farm)), "working");

    cells.at(farm)->curres = 400;
    client.wait(3);
    EXPECT_TRUE(client.sees("build_topTip_1107")) << "and again when it has grown anew";
}

TEST_F(TheCity, ShowsBuildersAndACountdownUntilTheUpgradeEnds) {
    cells.at(castle)->lv = 5;
    for (const bool cancelled : {false, true}) {
        int celebrated = 0;
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_EFFECT_UPGRADE>(me, [&](auto&) { ++celebrated; });
        const int lv = city.getBuildByIndex(farm)->getBuildLv();
        client.realm().give(gIDDef::FOOD, 100000);
        client.realm().give(gIDDef::WOOD, 100000);
        VeskDGetCtrl<cityCtrl>().upgradeBuildReq(farm, OPERATE_MODE::NORMAL, BUILDID::FARM);
        client.frames(3);
        ASSERT_EQ(stateOf(city.getBuildByIndex(farm)), "building");
        EXPECT_TRUE(client.sees("build_worker_1107"));
        EXPECT_TRUE(client.sees("build_cooling_1107_1"));
        const auto type = city.getBuildByIndex(farm)->getBuildQueueType();
        ASSERT_TRUE(type);
        if (cancelled) VeskDGetCtrl<queueCtrl>().cancelQueueReq(*type);
        else Realm::running().moveClock(100000);
        client.wait(2);
        EXPECT_NE(stateOf(city.getBuildByIndex(farm)), "building");
        EXPECT_EQ(city.getBuildByIndex(farm)->getBuildLv(), lv + !cancelled);
        EXPECT_FALSE(client.sees("build_worker_1107"));
        EXPECT_FALSE(client.sees("build_cooling_1107_1"));
        EXPECT_EQ(celebrated, !cancelled);
    }
}

TEST_F(TheCity, AsksTheAllianceForHelpWithLongWork) {
    constexpr int64_t hour = 3600;
    client.command("cheat alliance OAS");
    cells.at(farm)->state = BUILD_STATE::UPGRADEING;
    auto& queues = Realm::running().player<Queues>();
    queues.start(gQueueTypeDef::free_build_queue, 10 * hour, {.bid = BUILDID::FARM, .iid = 1});
    VeskDSendMessage(MESSAGE_CITY_CELL_CHANGED{farm});
    client.wait(2);
    lookAt(farm);
    ASSERT_TRUE(client.sees("build_topTip_1107"));
    client.tap("build_topTip_1107/btn");
    client.wait(2);
    int64_t& askedAt = queues.find(gQueueTypeDef::free_build_queue)->askedHelpAt;
    EXPECT_TRUE(askedAt);
    EXPECT_FALSE(client.sees("build_topTip_1107"));
    askedAt = 0;  // as if they had refused
    VeskDSendMessage(MESSAGE_REQUEST_REFUSED{"reqAllianceHelp", {gQueueTypeDef::free_build_queue}, gErrDef::Err_QUEUE_BUSY});
    EXPECT_TRUE(client.sees("build_topTip_1107")) << "it can be asked again";
}

TEST_F(TheCity, ShowsAnOrderedBuildingAtOnceAndTakesItBackWhenRefused) {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_CREATE_BUILD{freeField, BUILDID::FARM});
    EXPECT_TRUE(city.getBuildByIndex(freeField));
    VeskDSendMessage(MESSAGE_REQUEST_REFUSED{"addBuildReq", {freeField, 0, BUILDID::FARM}, gErrDef::Err_QUEUE_BUSY});
    EXPECT_FALSE(city.getBuildByIndex(freeField));
}

TEST_F(TheCity, BringsTheCameraBackAfterThePanel) {
    city.viewScrollView->lookAt({1300, 800}, 0.9f);
    const auto rests = [&] { return city.viewScrollView->centre(); };
    const Vec2 before = rests();
    const auto offset = [&](MESSAGE_MAINCITYVIEW_OFFSET_BUILD wish) {
        VeskDSendMessage(wish);
        client.wait(0.6f);
    };
    offset({.offsetType = 1, .buildIndex = farm});
    EXPECT_NE(rests(), before);
    offset({.offsetType = 1, .buildIndex = castle});
    offset({.offsetType = 2});
    EXPECT_LT(glm::distance(rests(), before), 1) << "to where it was before the first move";
    offset({.offsetType = 1, .buildIndex = farm});
    offset({.offsetType = 1, .buildIndex = castle, .skip = true});
    const Vec2 there = rests();
    offset({.offsetType = 2});
    EXPECT_EQ(rests(), there) << "a skipped move is a new place to rest";
}

TEST_F(TheCity, LetsBuildingsOfTheFieldsMove) {
    client.realm().give(buildersCrane, 2);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ENTER_MOVE_MODE{});
    client.wait(0.5f);
    tap(castle);
    tap(freeField);
    EXPECT_FALSE(city.getBuildByIndex(freeField)) << "neither the castle nor nothing can be moved";
    tap(farm);
    tap(freeField);
    client.frames(3);
    EXPECT_FALSE(city.getBuildByIndex(farm));
    ASSERT_TRUE(city.getBuildByIndex(freeField));
    EXPECT_EQ(city.getBuildByIndex(freeField)->getBuildBid(), BUILDID::FARM);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE{});
    client.wait(0.5f);
    tap(castle);
    EXPECT_EQ(city.currentSelectBuild, city.getBuildByIndex(castle)) << "taps do again what they usually do";
}

TEST_F(TheCity, LightsEveryWindowAtNight) {
    const auto lit = [&] { return city.getBuildByIndex(castle)->getNode("buildImg")->find("windows", true) != nullptr; };
    client.wait(4);
    const bool atFirst = lit();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_TOGGLE_DARK{});
    client.wait(4);
    EXPECT_NE(lit(), atFirst);
}

TEST_F(TheCity, OffersNothingOfABuildingThatIsLocked) {
    constexpr int64_t crystals = 1152;
    cells.at(crystals)->curres = 5000;
    client.wait(4);
    EXPECT_NE(stateOf(city.getBuildByIndex(crystals)), "harvesting");
    EXPECT_FALSE(client.sees("build_topTip_1152"));
}

TEST_F(TheCity, ShowsTheFreeSitesOfAnOpenedArea) {
    constexpr int64_t area = 1220;
    cells.at(castle)->lv = 2;
    const auto plots = [&] {
        return std::ranges::count_if(city.buildings->children(), [](const auto& thing) {
            const auto* sprite = dynamic_cast<const engine::Sprite*>(thing.get());
            return sprite && sprite->frame().starts_with("city_field_");
        });
    };
    const auto before = plots();
    VeskDGetCtrl<cityCtrl>().openGroundReq(area);
    client.wait(3);
    EXPECT_FALSE(client.sees("lockArea_1220"));
    EXPECT_EQ(plots(), before + 5);
}
