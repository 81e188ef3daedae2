#include <fmt/format.h>
#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/scenes.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/queues/queueCtrl.h"

TEST(CityEconomy, EachLevelTakesLongerAndNeedsOnlyWhatCanStandByThen) {
    constexpr int firstWarStep = 31;  // ten make a war level, and each is shorter than a whole one
    TestClient client;
    for (const auto& building : cityltCtrl::buildings()) {
        int64_t before = 0;
        for (int lv = building.initlv + 1; lv <= building.maxlv; ++lv) {
            const auto* level = cityltCtrl::level(building.bid, lv);
            ASSERT_TRUE(level) << building.bid << " " << lv;
            if (lv == firstWarStep) before = 0;
            EXPECT_GT(level->costTime, before) << building.bid << " " << lv;
            EXPECT_FALSE(level->costRes.empty()) << building.bid << " " << lv;
            before = level->costTime;
            for (const auto& [bid, needed] : level->preCond) {
                const auto* other = cityltCtrl::building(bid);
                ASSERT_TRUE(other && needed <= other->maxlv) << building.bid << " " << lv;
                if (building.bid == BUILDID::CASTLE) EXPECT_LT(needed, lv) << "what the castle asks for may ask for the castle";
                if (building.bid == BUILDID::CASTLE) EXPECT_LE(other->opens, std::max<int64_t>(needed, 1)) << lv;
            }
        }
    }
}

namespace {
/// What a diligent new player does: collects, finishes free, always begins the cheapest work that can begin.
class Player {
public:
    explicit Player(TestClient& client) : client_(client) {
        VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("player"),
                                                 [](auto& refusal) { ADD_FAILURE() << refusal.request << " " << refusal.err; });
    }
    ~Player() { VeskDRemoveMessageByTarget(engine::ownerKey("player")); }

    /// False when nothing could begin.
    bool act() {
        for (const BuildCell& cell : city().getBuildCellList())
            if (buildLogic::getOutBuildIsResBuild(cell.bid) && cell.state == BUILD_STATE::NORMAL && cell.curres >= 1)
                city().collectResReq(cell.bid, cell.iid);
        if (const auto work = queues().queryQueue(gQueueTypeDef::free_build_queue);
            work && work->remaining() <= buildLogic::getFreeSpeedUpTime())
            queues().speedUpQueueReq(gQueueTypeDef::free_build_queue, SPEEDUP_TYPE::FREE);
        for (const auto& area : cityltCtrl::areas())
            if (!city().isAreaOpen(area.areaid) && city().getCastleLevel() >= area.preCond[0].second && covered(area.costRes))
                city().openGroundReq(area.areaid);
        client_.frames(2);
        return queues().queryQueue(gQueueTypeDef::free_build_queue) || begin();
    }

private:
    static cityCtrl& city() { return VeskDGetCtrl<cityCtrl>(); }
    static queueCtrl& queues() { return VeskDGetCtrl<queueCtrl>(); }
    static bool covered(const std::vector<ItemStack>& costs) {
        return std::ranges::all_of(costs, [](const ItemStack& cost) { return city().getResCount(cost.id) >= cost.count; });
    }
    static int64_t cost(const Requirement& needs) {
        int64_t sum = 0;
        for (const auto& resource : needs._retCostRes) sum += resource.rescount;
        return sum;
    }

    bool begin() {
        int64_t cheapest = std::numeric_limits<int64_t>::max();
        std::function<void()> start;
        const auto consider = [&](const buildLogic::Check& check, auto request) {
            if (!check.ok || cost(*check.requirement) >= cheapest) return;
            cheapest = cost(*check.requirement);
            start = request;
        };
        for (const int type : {BUILD_TYPE::INNER, BUILD_TYPE::OUTER})
            for (const auto& [bid, possible] : buildLogic::getCanBuildList(type))
                if (const auto site = buildLogic::freeSite(bid); possible && site)
                    consider(buildLogic::isCanBuild(bid), [=, bid = bid] { city().addBuildReq(*site, OPERATE_MODE::NORMAL, bid); });
        for (const BuildCell& cell : city().getBuildCellList())
            if (buildLogic::isBuildingUnlock(cell.bid, cell.iid))
                consider(buildLogic::isCanUpgrade(cell.bid, cell.iid),
                         [=] { city().upgradeBuildReq(cell.index, OPERATE_MODE::NORMAL, cell.bid); });
        if (!start) return false;
        start();
        client_.frames(2);
        return true;
    }

    TestClient& client_;
};
}  // namespace

TEST(CityEconomy, FieldsOfEachLevelHoldWhatGrowsInTwelveHours) {
    TestClient client;
    for (const auto& building : cityltCtrl::buildings())
        for (int lv = building.initlv; lv <= building.maxlv && buildLogic::getOutBuildIsResBuild(building.bid); ++lv) {
            const auto& level = *cityltCtrl::level(building.bid, lv);
            EXPECT_GE(level.gain(gBuildGain::CAPACITY), 12 * level.gain(gBuildGain::OUTPUT)) << building.bid << " " << lv;
        }
}

TEST(CityEconomy, TheFirstHourNeverGetsStuckAndReachesCastleLevelFive) {
    TestClient client;
    Player player(client);
    int64_t idle = 0, longest = 0;
    std::map<int, int64_t> reached;
    for (int64_t second = 0; second < 3600; second += 15) {
        idle = player.act() ? 0 : idle + 15;
        longest = std::max(longest, idle);
        reached.try_emplace(VeskDGetCtrl<cityCtrl>().getCastleLevel(), second);
        client.realm()->moveClock(15);
        client.frames(2);
    }
    for (const auto& [level, second] : reached) RecordProperty("castle" + std::to_string(level), int(second));
    EXPECT_GE(VeskDGetCtrl<cityCtrl>().getCastleLevel(), 5);
    EXPECT_LE(longest, 180) << "nothing could be begun for so many seconds";
}

/// The troops eat the stores empty meanwhile; whoever comes back is told, and his full fields pay for new work.
TEST(CityEconomy, AWeekAwayEmptiesTheStoresAndStillLeavesEnoughToBuild) {
    for (const int castle : {5, 8, 16, 25, 30}) {
        TestClient client;
        client.command("cheat city " + std::to_string(castle));
        client.command(fmt::format("cheat building {} {}", int{BUILDID::EMBASSY}, castle - 3));  // some building always lags behind
        client.command("cheat army");
        client.realm().give(gIDDef::FOOD, 10'000);
        for (const ItemId stored : {gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL}) client.realm().give(stored, 5'000'000);
        client.command("logout");
        client.command("clock 604800");
        client.command("login");
        client.command("expect see key:city_text_foodEaten");
        EXPECT_EQ(client.realm().count(gIDDef::FOOD), 0) << castle;
        EXPECT_TRUE(Player(client).act()) << castle;
    }
}
