#include <gtest/gtest.h>

#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/testClient.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/items/possessions.h"
#include "state/queues/queueCtrl.h"
#include "state/research/researchRules.h"
#include "state/research/technologyCtrl.h"

namespace {
struct ResearchRules : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    technologyCtrl& research = VeskDGetCtrl<technologyCtrl>();

    void cheat(const std::string& words) {
        client.command("cheat " + words);
        client.frames(2);
    }
    ErrCode begin(int64_t tid) {
        return realm.perform("begin", [&](Realm&) { return beginResearch(realm, tid, ResearchPay::MissingWithGold); });
    }
    ErrCode putInLine(int64_t tid) {
        return realm.perform("wait", [&](Realm&) { return putResearchInLine(realm, tid, ResearchPay::MissingWithGold); });
    }
    static std::array<int64_t, 3> purse() { return {ownCount(gIDDef::GOLD), ownCount(gIDDef::WOOD), ownCount(gIDDef::IRON)}; }
};
}  // namespace

TEST_F(ResearchRules, TheWaitingSlotIsCheckedPaidAndRefundedInFull) {
    cheat("city 16");
    cheat("technology 21002 9");
    client.realm().give(gIDDef::GOLD, 100'000);
    ASSERT_EQ(begin(21001), gErrDef::Err_None);
    EXPECT_EQ(putInLine(21002), gErrDef::Err_PRECOND_NOT_REACH) << "no privilege";
    cheat("privilege 4");
    EXPECT_EQ(putInLine(21003), gErrDef::Err_PRECOND_NOT_REACH) << "its prerequisite is missing";
    EXPECT_EQ(putInLine(21001), gErrDef::Err_QUEUE_BUSY) << "it runs";

    const auto before = purse();
    ASSERT_EQ(putInLine(21002), gErrDef::Err_None);
    EXPECT_LT(ownCount(gIDDef::GOLD), before[0]);
    EXPECT_EQ(putInLine(22001), gErrDef::Err_QUEUE_BUSY);
    EXPECT_EQ(realm.perform("now", [&](Realm&) { return researchAtOnce(realm, 21002); }), gErrDef::Err_QUEUE_BUSY) << "it is paid for";
    research.delWaitQueue(gQueueTypeDef::technology_upgrade_queue);
    client.frames(2);
    EXPECT_EQ(purse(), before);
}

TEST_F(ResearchRules, GoldBuysBadgesButNeverAmber) {
    cheat("city 130 60");
    cheat("college");
    cheat("technology 173007 0");
    cheat("technology 170001 0");
    client.realm().give(gIDDef::GOLD, 1'000'000'000);
    EXPECT_EQ(begin(173007), gErrDef::Err_ITEM_IS_NOT_ENOUGH);

    const auto leftToday = [] { return VeskDGetCtrl<badgeExchangeCtrl>().getLeftCanBuyNum(gBadgeExchangeType::COMMON_BADGE_TYPE); };
    const int64_t left = leftToday(), gold = ownCount(gIDDef::GOLD), shown = research.getTechnologyDetails(170001, 0).cost;
    ASSERT_EQ(realm.perform("now", [&](Realm&) { return researchAtOnce(realm, 170001); }), gErrDef::Err_None);
    EXPECT_EQ(leftToday(), left - 1);
    EXPECT_EQ(ownCount(gIDDef::GOLD), gold - shown);
}

TEST_F(ResearchRules, TheWorkshopAllowsThreeSpeedUpsADayAndNoneFree) {
    cheat("city 10");
    client.realm().give(gIDDef::GOLD, 10'000);
    auto& workshop = VeskDGetCtrl<stuffWorkshopCtrl>();
    constexpr ItemId leather = 200101;
    const auto refineAndSpeedUp = [&](int kind) {
        workshop.sendRefinery(leather);
        VeskDGetCtrl<queueCtrl>().speedUpQueueReq(gQueueTypeDef::stuff_workshop, kind);
        workshop.sendGetStuff();
        client.frames(2);
    };
    for (int time = 0; time < 4; ++time) refineAndSpeedUp(SPEEDUP_TYPE::GOLD);
    EXPECT_EQ(ownCount(leather), 3);
    realm.moveClock(VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::stuff_workshop)->remaining() - 30);
    refineAndSpeedUp(SPEEDUP_TYPE::FREE);
    EXPECT_EQ(ownCount(leather), 3);
}
