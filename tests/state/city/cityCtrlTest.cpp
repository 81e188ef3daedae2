#include <gmock/gmock.h>

#include "app/constdef/buildDef.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/records/mainCity.h"
#include "app/records/scenes.h"
#include "app/testClient.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/queues/queueCtrl.h"

using testing::ElementsAre;

namespace {
cityCtrl& city() { return VeskDGetCtrl<cityCtrl>(); }
queueCtrl& queue() { return VeskDGetCtrl<queueCtrl>(); }

/// A player of the realm, without screens.
class CityState : public testing::Test {
protected:
    ~CityState() override { VeskDRemoveMessageByTarget(engine::ownerKey("test")); }
    template <class M, class F>
    void hear(F handler) { VeskDAddMessage<M>(engine::ownerKey("test"), std::move(handler)); }
    void pass(int64_t seconds) {
        client.realm()->moveClock(seconds);
        client.frames(2);
    }
    TestClient client;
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
    EXPECT_GT(queue().queryQueue(gQueueTypeDef::free_build_queue)->remaining(), 0);
    EXPECT_THAT(heard, ElementsAre("cell 1050"));

    pass(20);
    EXPECT_EQ(city().getCastleLevel(), 2);
    EXPECT_FALSE(queue().queryQueue(gQueueTypeDef::free_build_queue));
    EXPECT_THAT(heard, ElementsAre("cell 1050", "end 2", "panels"));
}

TEST_F(CityState, FieldsFillAndAreCollected) {
    int64_t floated = 0;
    hear<MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING>([&](auto& m) { floated = m.count.value_or(-1); });
    pass(3600);
    const int64_t grown = int64_t(city().getBuildCell(BUILDID::FARM, 1)->curres);
    EXPECT_NEAR(double(grown), buildLogic::getResOutputHour(BUILDID::FARM, 1, 1).total, 2);
    const int64_t food = city().getResCount(gIDDef::FOOD);
    city().collectResReq(BUILDID::FARM, 1);
    client.frames(2);
    EXPECT_EQ(floated, grown);
    EXPECT_EQ(city().getResCount(gIDDef::FOOD), food + grown);
    EXPECT_LT(city().getBuildCell(BUILDID::FARM, 1)->curres, 1);
}
