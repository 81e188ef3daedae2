#include "state/alliance/allianceHelp.h"

#include <gtest/gtest.h>

#include "app/constdef/buildDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/testClient.h"
#include "state/alliance/allianceMgr.h"
#include "state/queues/queueCtrl.h"
#include "state/queues/queues.h"

TEST(AllianceHelp, AlliesShortenWhatTheyAreAskedFor) {
    TestClient client;
    const int64_t type = gQueueTypeDef::free_build_queue;
    const auto& queues = VeskDGetCtrl<queueCtrl>();
    client.realm()->player<Queues>().start(type, 20000, {.bid = BUILDID::WALLS});
    EXPECT_FALSE(queues.isNeedReqHelp(type)) << "nobody is there to ask";

    client.tap("Button_alliance");
    client.tap("Node_alliance2/Button_join");  // wants a higher castle
    client.wait(0.5f);
    EXPECT_FALSE(VeskDGetCtrl<allianceMgr>().hasJoinAlliance());
    client.tap("Node_alliance1/Button_join");
    client.wait(0.5f);
    EXPECT_TRUE(VeskDGetCtrl<allianceMgr>().hasJoinAlliance());

    EXPECT_TRUE(queues.isNeedReqHelp(type));
    VeskDGetCtrl<allianceHelp>().reqAllianceHelp(type);
    client.wait(0.1f);
    EXPECT_FALSE(queues.isNeedReqHelp(type)) << "once for each work";
    client.realm()->moveClock(100);
    client.wait(1.1f);
    EXPECT_NEAR(double(queues.queryQueue(type)->remaining()), 20000 - 100 - 5 * 200, 4);
}
