#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/technologyDef.h"
#include "base/constants/wholeDefine.h"
#include "base/prices.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/city/buffCtrl.h"
#include "state/city/buildCosts.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {
cityCtrl& city() { return VeskDGetCtrl<cityCtrl>(); }
queueCtrl& queues() { return VeskDGetCtrl<queueCtrl>(); }

/// A player of the realm, who knows what was refused.
class CityState : public testing::Test {
protected:
    CityState() {
        hear<MESSAGE_REQUEST_REFUSED>([this](auto& refusal) { refused.push_back(refusal.err); });
    }
    ~CityState() override { VeskDRemoveMessageByTarget(engine::ownerKey("test")); }
    template <class M, class F>
    void hear(F handler) {
        VeskDAddMessage<M>(engine::ownerKey("test"), std::move(handler));
    }
    void pass(int64_t seconds) {
        client.realm()->moveClock(seconds);
        client.frames(2);
    }
    /// Lifts a building, or builds one, as if the player had long done so.
    void have(int64_t bid, int lv, int64_t index = 0) {
        City& own = client.realm()->player<City>();
        if (BuildCell* cell = own.find(bid, 0)) cell->lv = lv;
        else own.cells.push_back({.index = index, .bid = bid, .lv = lv});
    }
    void rich() {
        for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
            client.realm().give(id, 50'000'000);
    }
    ErrCode refusal() {
        client.frames(2);
        const ErrCode err = refused.empty() ? gErrDef::Err_None : refused.back();
        refused.clear();
        return err;
    }
    TestClient client;
    std::vector<ErrCode> refused;
};
}  // namespace

TEST_F(CityState, UpgradesWithTimeAndTellsTheBuildingThenThePanels) {
    std::vector<std::string> heard;
    hear<MESSAGE_CITY_CELL_CHANGED>([&](auto& m) { heard.push_back("cell " + std::to_string(m.index)); });
    hear<MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END>([&](auto& m) { heard.push_back("end " + std::to_string(m.optype)); });
    hear<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>([&](auto&) { heard.push_back("panels"); });
    const int64_t food = city().getResCount(gIDDef::FOOD);

    city().upgradeBuildReq(1050, OPERATE_MODE::NORMAL, BUILDID::CASTLE);
    client.frames(2);
    EXPECT_EQ(city().getBuildCell(BUILDID::CASTLE)->state, BUILD_STATE::UPGRADEING);
    EXPECT_LT(city().getResCount(gIDDef::FOOD), food);
    EXPECT_GT(queues().queryQueue(gQueueTypeDef::free_build_queue)->remaining(), 0);
    EXPECT_THAT(heard, ElementsAre("cell 1050"));

    pass(20);
    EXPECT_EQ(city().getCastleLevel(), 2);
    EXPECT_FALSE(queues().queryQueue(gQueueTypeDef::free_build_queue));
    EXPECT_THAT(heard, ElementsAre("cell 1050", "end 2", "panels"));
}

TEST_F(CityState, FieldsFillAndAreCollected) {
    int64_t floated = 0;
    hear<MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING>([&](auto& m) { floated = m.count.value_or(-1); });
    const double atFirst = city().getBuildCell(BUILDID::FARM, 1)->curres;
    pass(3600);
    const int64_t grown = int64_t(city().getBuildCell(BUILDID::FARM, 1)->curres);
    EXPECT_NEAR(double(grown) - atFirst, buildLogic::getResOutputHour(BUILDID::FARM, 1, 1).total, 2);
    const int64_t food = city().getResCount(gIDDef::FOOD);
    city().collectResReq(BUILDID::FARM, 1);
    client.frames(2);
    EXPECT_EQ(floated, grown);
    EXPECT_EQ(city().getResCount(gIDDef::FOOD), food + grown);
    EXPECT_LT(city().getBuildCell(BUILDID::FARM, 1)->curres, 1);

    pass(3600);
    client.realm().give(gIDDef::FOOD, city().getResMaxTotal() - 1 - city().getResCount(gIDDef::FOOD));
    city().collectResReq(BUILDID::FARM, 1);
    client.frames(2);
    EXPECT_EQ(floated, 1) << "no more fits into the stores";
}

TEST_F(CityState, WorkAndItsRefusals) {
    using namespace gErrDef;
    const auto build = [&](int64_t site, int64_t bid, int mode = OPERATE_MODE::NORMAL) {
        return city().addBuildReq(site, mode, bid), refusal();
    };
    const auto upgrade = [&](int64_t site, int64_t bid, int mode = OPERATE_MODE::NORMAL) {
        return city().upgradeBuildReq(site, mode, bid), refusal();
    };
    const int64_t food = city().getResCount(gIDDef::FOOD);
    EXPECT_EQ(build(1061, BUILDID::COLLEGE), Err_PRECOND_NOT_REACH) << "the castle is too low";
    EXPECT_EQ(build(1103, BUILDID::COLLEGE), Err_INDEX_NOT_MATCH) << "it stands inside the walls";
    EXPECT_EQ(build(1061, BUILDID::FARM), Err_INDEX_NOT_MATCH) << "it stands in the fields";
    EXPECT_EQ(build(1102, BUILDID::FARM), Err_INDEX_HAVE_BUILD);
    EXPECT_EQ(build(1115, BUILDID::FARM), Err_GROUND_INDEX_UNLOCK);
    EXPECT_EQ(build(1061, BUILDID::CASTLE), Err_BUILD_NOT_FOUND);
    EXPECT_EQ(upgrade(1107, BUILDID::SAWMILL), Err_INDEX_NOT_MATCH);
    EXPECT_EQ(upgrade(1107, BUILDID::FARM), Err_PRECOND_NOT_REACH);
    EXPECT_EQ(upgrade(1052, BUILDID::TURRET), Err_BUILDING_LV_LOCK);
    EXPECT_EQ(upgrade(1134, BUILDID::FARM), Err_BUILD_NOT_FOUND);
    EXPECT_EQ((city().openGroundReq(1221), refusal()), Err_PRECOND_NOT_REACH);
    const std::function<void()> aboutNothing[] = {[] { city().openGroundReq(1); },
                                                  [] { city().openChargeQueueReq(0); },
                                                  [] { city().demolishBuildReq(1134); },
                                                  [] { city().collectResReq(BUILDID::CASTLE, 0); },
                                                  [] { city().speedUpResReq(BUILDID::CASTLE, 0, BUILD_EXCHANGE_MODE::GOLD); },
                                                  [] { city().speedUpResReq(BUILDID::FARM, 9, BUILD_EXCHANGE_MODE::GOLD); },
                                                  [] { city().upgradeBuildStarReq(1134, OPERATE_MODE::NORMAL, BUILDID::CASTLE); },
                                                  [] { city().upgradeBuildStarReq(1050, OPERATE_MODE::NORMAL, BUILDID::WALLS); }};
    for (const auto& request : aboutNothing) EXPECT_NE((request(), refusal()), Err_None) << &request - aboutNothing;
    EXPECT_EQ(city().getResCount(gIDDef::FOOD), food) << "what is refused has changed nothing";

    have(BUILDID::CASTLE, 5);
    rich();
    EXPECT_EQ(build(1061, BUILDID::COLLEGE), Err_None);
    EXPECT_EQ(upgrade(1061, BUILDID::COLLEGE), Err_BUILDSTATE_NOT_NORMAL);
    EXPECT_EQ(upgrade(1107, BUILDID::FARM), Err_CHARGE_QUEUE_TIME_NOT_REACH) << "the second builder is not rented";
    city().openChargeQueueReq(1);
    EXPECT_EQ(upgrade(1107, BUILDID::FARM), Err_None);
    EXPECT_EQ(upgrade(1102, BUILDID::SAWMILL), Err_QUEUE_BUSY);
    EXPECT_EQ(upgrade(1102, BUILDID::SAWMILL, OPERATE_MODE::IMMEDIATELY), Err_None) << "needs no builder";
    EXPECT_EQ(city().getBuildCell(BUILDID::SAWMILL, 1)->lv, 2);
    EXPECT_EQ((city().demolishBuildReq(1050), refusal()), Err_BUILD_CANNOT_DEMOLISH);

    const int64_t wood = city().getResCount(gIDDef::WOOD), paid = cityltCtrl::level(BUILDID::COLLEGE, 1)->costRes[1].count;
    queues().cancelQueueReq(gQueueTypeDef::free_build_queue);
    EXPECT_EQ(refusal(), Err_None);
    EXPECT_FALSE(city().getBuildCell(BUILDID::COLLEGE)) << "the site is free again";
    EXPECT_EQ(city().getResCount(gIDDef::WOOD), wood + paid / 2);
    EXPECT_EQ((queues().cancelQueueReq(gQueueTypeDef::free_build_queue), refusal()), Err_QUEUE_NOT_FOUND);

    EXPECT_EQ((city().openGroundReq(1221), refusal()), Err_None);
    EXPECT_EQ(build(1120, BUILDID::FARM), Err_None);
    pass(600);
    EXPECT_EQ((city().demolishBuildReq(1120), refusal()), Err_None);
    pass(600);
    EXPECT_FALSE(city().getBuildCellByIndex(1120));
}

TEST_F(CityState, TenBuildingsADayAreDemolishedAndTheNextDayTenMore) {
    client.realm()->player<City>().at(1107)->lv = 10;  // that takes a while
    const auto demolish = [&] { return city().demolishBuildReq(1107), refusal(); };
    for (int day = 0; day < 2; ++day) {
        for (int time = 0; time < 10; ++time) {
            EXPECT_EQ(demolish(), gErrDef::Err_None) << time;
            queues().cancelQueueReq(gQueueTypeDef::free_build_queue);
        }
        EXPECT_EQ(demolish(), gErrDef::Err_DEMOLISH_CANNOT_DEMOLISH);
        pass(86400);
    }
}

TEST_F(CityState, FinishingAtOnceUsesTheBadgesInTheBagAndChargesForTheOthers) {
    client.command("cheat city 35");
    client.realm().give(gIDDef::GOLD, 1'000'000'000);
    client.realm().give(gIDDef::EXP, 1'000'000'000'000);  // no level of his brings gold any more
    const auto castle = [] { return *city().getBuildCell(BUILDID::CASTLE); };
    const auto badges = [&] { return buildLogic::isCanUpgrade(BUILDID::CASTLE, castle().iid).requirement->_retCostWEs.at(0); };
    const ItemId badge = badges().toolid;
    const int64_t due = badges().toolcount;
    ASSERT_GT(due, 1);
    client.realm().give(badge, -client.realm().count(badge));
    const int64_t price = buildLogic::isCanUpgrade(BUILDID::CASTLE, castle().iid).requirement->_immediatelyGold;
    client.realm().give(badge, due - 1);
    const int64_t gold = client.realm().count(gIDDef::GOLD), level = castle().lv;
    city().upgradeBuildReq(castle().index, OPERATE_MODE::IMMEDIATELY, BUILDID::CASTLE);
    ASSERT_EQ(refusal(), gErrDef::Err_None);
    EXPECT_EQ(castle().lv, level + 1);
    EXPECT_EQ(client.realm().count(badge), 0);
    const auto worth = [&](int64_t count) { return serviceFunctions::itemConvertToGold(badge, count); };
    EXPECT_EQ(gold - client.realm().count(gIDDef::GOLD), price - worth(due) + worth(1));
}

TEST_F(CityState, OneQueueAfterTheOtherEndsWhileThePlayerIsAway) {
    have(BUILDID::CASTLE, 10);
    have(BUILDID::COLLEGE, 5, 1061);
    rich();
    client.command("cheat privilege 4");
    auto& research = VeskDGetCtrl<technologyCtrl>();
    city().upgradeBuildReq(1107, OPERATE_MODE::NORMAL, BUILDID::FARM);
    research.research(21001, UPGRADE_CONDITION::RESOURCES_ENOUGH);
    client.frames(2);
    research.addWaitQueue(21002, UPGRADE_CONDITION::RESOURCES_ENOUGH);
    ASSERT_EQ(refusal(), gErrDef::Err_None);
    for (const int64_t each : {21001, 21002}) EXPECT_FALSE(research.isActiveTech(each)) << "while it is studied or waits";
    const int64_t ends = queues().queryQueue(gQueueTypeDef::free_build_queue)->remaining();
    const double slow = buildLogic::getResOutputHour(BUILDID::FARM, 1, 1).total, grown = city().getBuildCell(BUILDID::FARM, 1)->curres;

    Realm::running().start({.clockByHand = true});  // closed, and opened an hour later
    Realm::running().moveClock(3600);
    Realm::running().login("player");
    client.frames(2);
    const BuildCell farm = *city().getBuildCell(BUILDID::FARM, 1);
    EXPECT_EQ(farm.lv, 2);
    const double fast = buildLogic::getResOutputHour(BUILDID::FARM, 2, 1).total;
    EXPECT_GT(fast, slow);
    EXPECT_NEAR(farm.curres, grown + (slow * double(ends) + fast * double(3600 - ends)) / 3600, 3) << "as fast as it was at the time";
    EXPECT_TRUE(research.isActiveTech(21001));
    EXPECT_TRUE(research.isActiveTech(21002)) << "it began when the first one ended";
    EXPECT_FALSE(research.studyingTechnology());
}

TEST_F(CityState, SoldiersAreTrainedCollectedAndHealed) {
    have(BUILDID::CHARIOT_PLANT, 4, 1061);
    rich();
    auto& army = VeskDGetCtrl<armyCtrl>();
    army.trainArmyReq(BUILDID::CHARIOT_PLANT, 413, 5, OPERATE_MODE::NORMAL);
    EXPECT_EQ(refusal(), gErrDef::Err_PRECOND_NOT_REACH);
    army.trainArmyReq(BUILDID::CHARIOT_PLANT, 402, 20, OPERATE_MODE::NORMAL);
    EXPECT_EQ(refusal(), gErrDef::Err_None);
    const int64_t power = VeskDGetCtrl<lordInfoCtrl>().getLordInfo().totalFc;
    int64_t more = 0;
    hear<MESSAGE_MAINSCEN_POWER_UPDATE>([&](auto& told) { more += told.change; });
    pass(1000);
    EXPECT_EQ(army.getInnerCityNormalArmy(), 0) << "they wait in the camp";
    army.getTrainArmyReq(BUILDID::CHARIOT_PLANT);
    client.frames(2);
    EXPECT_EQ(army.getArmyCount(402, ARMY_OPTYPE::NORMAL_ARMY), 20);
    const int64_t stronger = VeskDGetCtrl<lordInfoCtrl>().getLordInfo().totalFc;
    EXPECT_GT(stronger, power);
    EXPECT_EQ(more, stronger - power);
    client.wait(2);
    EXPECT_EQ(client.text("Text_power"), formatnumberthousands(stronger)) << "the main interface counts them too";

    client.realm()->player<Army>().wounded[402] = 8;
    army.cureWoundedArmyReq({{402, 8}}, OPERATE_MODE::NORMAL);
    EXPECT_EQ(refusal(), gErrDef::Err_ILLEGAL_PARAMS) << "there is no hospital";
    have(BUILDID::HOSTPITAL, 1, 1103);
    army.cureWoundedArmyReq({{402, 8}}, OPERATE_MODE::NORMAL);
    EXPECT_EQ(refusal(), gErrDef::Err_None);
    EXPECT_EQ(army.getCuringArmyCount(gQueueTypeDef::hostpital_queue), 8);
    pass(1000);
    EXPECT_EQ(army.getArmyCount(402, ARMY_OPTYPE::ALL_ARMY), 28);
}

TEST_F(CityState, ItemsShortenWorkAndBoostFields) {
    have(BUILDID::CASTLE, 12);
    have(BUILDID::WALLS, 9);
    rich();
    city().upgradeBuildReq(1053, OPERATE_MODE::NORMAL, BUILDID::WALLS);
    ASSERT_EQ(refusal(), gErrDef::Err_None);
    constexpr int64_t builder = gQueueTypeDef::free_build_queue;
    const int64_t left = queues().queryQueue(builder)->remaining();
    EXPECT_EQ((queues().speedUpQueueReq(builder, SPEEDUP_TYPE::FREE), refusal()), gErrDef::Err_QUEUE_FREE_TIME_NOT_REACH);
    client.realm().give(510301, 1);
    client.realm().give(510602, 3);
    EXPECT_EQ((queues().speedUpQueueReq(builder, SPEEDUP_TYPE::TOOLS, {{510301, 1}}), refusal()), gErrDef::Err_SPEED_ITEM_TYPE_ERROR)
        << "for research";
    EXPECT_EQ((queues().speedUpQueueReq(builder, SPEEDUP_TYPE::TOOLS, {{510602, 1}}), refusal()), gErrDef::Err_None);
    EXPECT_NEAR(double(queues().queryQueue(builder)->remaining()), double(left - 3600), 1);
    EXPECT_EQ((queues().speedUpQueueReq(builder, SPEEDUP_TYPE::GOLD), refusal()), gErrDef::Err_None);
    EXPECT_EQ(city().getBuildCell(BUILDID::WALLS)->lv, 10);

    constexpr ItemId minutes5 = 510102, hour = 510104, hours8 = 510105;
    const struct {
        std::vector<ItemStack> chosen, needed;
        int64_t seconds;
    } cases[] = {{{{hour, 9}}, {{hour, 2}}, 3601},
                 {{{minutes5, 3}, {hour, 1}}, {{hour, 1}}, 3600},
                 {{{minutes5, 3}, {hours8, 1}}, {{minutes5, 2}}, 600},
                 {{{minutes5, 3}}, {{minutes5, 3}}, 7200}};
    for (const auto& [chosen, needed, seconds] : cases) EXPECT_EQ(queueCtrl::neededSpeedUps(chosen, seconds), needed) << seconds;

    const double before = buildLogic::getResOutputHour(BUILDID::FARM, 1, 1).total;
    const int64_t room = buildLogic::getResOututMaxCount(BUILDID::FARM, 1, 1).total;
    client.realm().give(501501, 1);
    EXPECT_EQ((city().speedUpResReq(BUILDID::SAWMILL, 1, BUILD_EXCHANGE_MODE::TOOLS, 501501), refusal()), gErrDef::ERR_ITEM_INVALID);
    EXPECT_EQ((city().speedUpResReq(BUILDID::FARM, 1, BUILD_EXCHANGE_MODE::TOOLS, 501501), refusal()), gErrDef::Err_None);
    EXPECT_EQ(buildLogic::getResOutputHour(BUILDID::FARM, 1, 1).total, before * 2);
    EXPECT_EQ(buildLogic::getResOututMaxCount(BUILDID::FARM, 1, 1).total, room * 2) << "it is full after as many hours as before";
    EXPECT_EQ((city().speedUpResReq(BUILDID::FARM, 1, BUILD_EXCHANGE_MODE::GOLD), refusal()), gErrDef::Err_RES_BUILD_IS_IN_DOUBLE_BUF);
    pass(86400);
    EXPECT_EQ(buildLogic::getResOutputHour(BUILDID::FARM, 1, 1).total, before);
}

TEST_F(CityState, HalfOfWhatWasPaidComesBackThoughTheOfferHasEnded) {
    have(BUILDID::CASTLE, 10);
    rich();
    client.command("cheat blessing 1");
    const auto wood = [] { return city().getResCount(gIDDef::WOOD); };
    const int64_t before = wood();
    city().upgradeBuildReq(city().getBuildCell(BUILDID::WALLS)->index, OPERATE_MODE::NORMAL, BUILDID::WALLS);
    ASSERT_EQ(refusal(), gErrDef::Err_None);
    const int64_t left = wood();
    client.command("cheat blessing 0");
    queues().cancelQueueReq(gQueueTypeDef::free_build_queue);
    ASSERT_EQ(refusal(), gErrDef::Err_None);
    EXPECT_EQ(wood(), left + (before - left) / 2);
}

TEST_F(CityState, HalfOfAllThatAStarCostsComesBackWhenItIsStopped) {
    client.command("cheat city 100 20");
    const auto* star = cityltCtrl::starLevel(BUILDID::CASTLE, 21);
    std::vector<ItemStack> costs = star->costRes;
    costs.insert(costs.end(), star->costItems.begin(), star->costItems.end());
    ASSERT_GT(costs.size(), star->costRes.size());
    for (const ItemStack& cost : costs) client.realm().give(cost.id, cost.count);
    std::map<ItemId, int64_t> had, left;
    for (const ItemStack& cost : costs) had[cost.id] = client.realm().count(cost.id);
    city().upgradeBuildStarReq(city().getBuildCell(BUILDID::CASTLE)->index, OPERATE_MODE::NORMAL, BUILDID::CASTLE);
    ASSERT_EQ(refusal(), gErrDef::Err_None);
    for (const ItemStack& cost : costs) left[cost.id] = client.realm().count(cost.id);
    queues().cancelQueueReq(gQueueTypeDef::build_star_queue);
    ASSERT_EQ(refusal(), gErrDef::Err_None);
    for (const ItemStack& cost : costs) {
        EXPECT_GT(had[cost.id], left[cost.id]);
        EXPECT_EQ(client.realm().count(cost.id), left[cost.id] + (had[cost.id] - left[cost.id]) / 2) << cost.id;
    }
}

TEST_F(CityState, TellsLevelsAboveThirtyAsWarLevels) {
    const std::pair<int, std::string_view> levels[] = {
        {29, "Level 29"}, {30, "Level 30"}, {35, "Level 30 (50%)"}, {40, "War level 1"}, {57, "War level 2 (70%)"}};
    for (const auto& [level, words] : levels) EXPECT_EQ(buildLogic::getBuildLvStr(level), words);
}

TEST(BuildCosts, AreWhatTheOffersLeaveOfThem) {
    const auto held = [](ItemId id) -> int64_t { return id == gIDDef::GOLD ? 0 : 900; };
    Requirement needs;
    needs._retCostRes = {{gIDDef::FOOD, 1000}, {gIDDef::WOOD, 999}};
    needs._costtime = 300;
    struct Case {
        BuildWork work;
        BuildOffers offers;
        Edition edition;
        int64_t food, wood;
    };
    for (const Case& c :
         {Case{BuildWork::Upgrade, {}, Edition::Yul, 1000, 999}, Case{BuildWork::Upgrade, {.technology = 0.1}, Edition::Yul, 900, 900},
          Case{BuildWork::Upgrade, {.technology = 0.1}, Edition::Wib, 1000, 999},
          Case{BuildWork::Star, {.technology = 0.1}, Edition::Wib, 900, 900},
          Case{BuildWork::Upgrade, {.resources = 25}, Edition::Yul, 975, 975},
          Case{BuildWork::Upgrade, {.blessing = 100, .resources = 100}, Edition::Yul, 810, 810}}) {
        const Requirement price =
            priced(priced(needs, c.work, c.offers, c.edition, held), c.work, c.offers, c.edition, held);  // once is enough
        EXPECT_EQ(price._retCostRes[0].rescount, c.food);
        EXPECT_EQ(price._retCostRes[1].rescount, c.wood);
        EXPECT_EQ(price._retCostRes[0].isreach, c.food <= 900);
        EXPECT_EQ(price._retCostRes[0].original, 1000);
        EXPECT_EQ(price._resToGold > 0, c.food > 900);
        EXPECT_EQ(price._immediatelyGold, price._resToGold + 1) << "the least for so short a time";
    }
}
