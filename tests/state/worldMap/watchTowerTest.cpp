#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/allianceDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/escortDef.h"
#include "base/records/marches.h"
#include "base/records/worldmap.h"
#include "state/activities/romeActivityCtrl.h"
#include "state/alliance/rules/chronicle.h"
#include "state/city/city.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
struct Towers : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("veteran").ok;

    void cheat(const std::string& words) {
        client.command("cheat " + words);
        client.frames(2);
    }
    void setTower(int level) {
        realm.perform("test", [=](Realm& realm) {
            for (BuildCell& cell : realm.player<City>().cells)
                if (cell.bid == BUILDID::WATCH_TOWER) cell.lv = level;
            return 0;
        });
    }
    WatchView firstView() const { return getFilterDataByWatchTower(tower().getAllWatchTowerQueue().begin()->second); }
    static WatchTower& tower() { return mapCtrl().getWatchTowerQueue(); }
};
}  // namespace

TEST_F(Towers, RevealMoreWithEachLevel) {
    cheat("stageMarch 2 stranger me");
    const struct {
        int level;
        std::function<bool(const WatchView&)> isKnown;
    } details[] = {
        {1, [](const WatchView& view) { return view.to.has_value(); }},
        {3, [](const WatchView& view) { return view.fromTile.has_value(); }},
        {5, [](const WatchView& view) { return getStatusRemainTime(view).has_value(); }},
        {7, [](const WatchView& view) { return view.totalNum.has_value(); }},
        {9, [](const WatchView& view) { return view.level.has_value(); }},
        {11, [](const WatchView& view) { return view.army.has_value(); }},
        {13, [](const WatchView& view) { return view.army && view.army->front().num > 0; }},
        {15, [](const WatchView& view) { return !view.heroInfo.empty(); }},
        {19, [](const WatchView& view) { return !view.heroInfo.empty() && view.heroInfo.front().heroID; }},
        {26, [](const WatchView& view) { return view.technology.has_value(); }},
        {27, [](const WatchView& view) { return !view.heroInfo.empty() && view.heroInfo.front().level; }},
        {29, [](const WatchView& view) { return view.ability.has_value(); }},
    };
    for (const auto& [level, isKnown] : details) {
        setTower(level - 1);
        EXPECT_FALSE(level > 1 && isKnown(firstView())) << level;
        setTower(level);
        EXPECT_TRUE(isKnown(firstView())) << level;
    }
    const WatchView view = firstView();
    EXPECT_EQ(getStatusRemainTime(view), view.statusTotalTime) << "it has just left";
    EXPECT_EQ(view.moveTotalTime, view.statusTotalTime);
    const Uid stranger = tower().getAllWatchTowerQueue().begin()->second.uid;
    for (const auto& [shown, learned] :
         {std::pair(*view.technology, researchOf(realm, stranger)), {*view.ability, talentsOf(realm, stranger)}}) {
        int levels = 0;
        for (const auto& [id, level] : learned) levels += level;
        for (const auto& skill : shown) levels -= skill.level;
        EXPECT_EQ(levels, 0) << "all that he has learned";
    }
}

TEST_F(Towers, WarnOfWhoMarchesAgainstTroopsOutsideWhileTheyAreThere) {
    for (const char* words : {"mapCity me 300 300", "mapPut food 300 304", "march me gather 300 304", "march stranger attack 300 304"})
        cheat(words);
    ASSERT_EQ(marchesOf(realm, realm.uid()).size(), 1);
    EXPECT_FALSE(tower().isAlarmed());
    cheat("finishMarches mine");
    EXPECT_TRUE(tower().isAlarmed());
    mapCtrl().reqBackQueueById(marchesOf(realm, realm.uid()).front()->id);
    client.frames(3);
    EXPECT_FALSE(tower().isAlarmed());
}

TEST_F(Towers, AnEscortGoesWithTheCartAndComesHomeThreeTimesADay) {
    for (int help = 0; help < gEscortLimits().ESCORT_ASSIST_DAY_MAX; ++help) {
        cheat("escort");
        ASSERT_EQ(tower().getAllWatchTowerQueue().size(), 1) << help;
        const March cart = tower().getAllWatchTowerQueue().begin()->second;
        const MarchOrder order{.purpose = worldMapDefine::worldMapTipButtonType_bangzhuyayun, .rally = cart.id};
        ASSERT_EQ(realm.perform("test", [&](Realm& realm) { return sendBestTroops(realm, realm.uid(), order, 0.01); }), 0);
        EXPECT_FALSE(tower().isAlarmed());
        bool hearsThatItArrived = false;
        for (int i = 0; i < 6; ++i) {
            cheat("finishMarches");
            for (const MarchRecord* march : marchesOf(realm, realm.uid())) hearsThatItArrived |= march->ending == MarchEnding::Delivered;
        }
        EXPECT_TRUE(hearsThatItArrived);
        EXPECT_TRUE(marchesOf(realm, realm.uid()).empty());
        EXPECT_FALSE(findMarch(realm, cart.id));
    }
    EXPECT_TRUE(VeskDGetCtrl<escortCtrl>().isReachAssistLimit());
    cheat("escort");
    const MarchRecord& cart = realm.read<MarchRecord>(tower().getAllWatchTowerQueue().begin()->first);
    EXPECT_EQ(checkEscort(realm, realm.uid(), cart), escortErrors::noMoreHelp);
}

TEST_F(Towers, AnswerTheAllyWhoWasAnswered) {
    for (int cart = 0; cart < 3; ++cart) cheat("escort");
    std::vector<int64_t> carts;
    for (const auto& [id, march] : tower().getAllWatchTowerQueue()) carts.push_back(id);
    ASSERT_EQ(carts.size(), 3);
    const auto waiting = [&] {
        std::vector<bool> waits;
        for (const int64_t id : carts) waits.push_back(isInvitedTo(realm, realm.uid(), realm.read<MarchRecord>(id)));
        return waits;
    };
    VeskDGetCtrl<escortAssistCtrl>().reqRejectAssist(realm.read<MarchRecord>(carts[1]).lord);
    client.frames(2);
    EXPECT_EQ(waiting(), (std::vector{true, false, true}));

    client.open("watchTowerView");
    VeskDGetCtrl<escortAssistCtrl>().reqAcceptAssist(realm.read<MarchRecord>(carts[2]).lord);
    client.wait(1);
    client.tap("Button_go");
    client.wait(1);
    EXPECT_EQ(waiting(), (std::vector{true, false, false}));
}

TEST_F(Towers, ForgetTheInvitationsOfWhoIsNoAllyAnyMore) {
    cheat("escort");
    ASSERT_EQ(tower().getAllWatchTowerQueue().size(), 1);
    cheat("alliance none");
    EXPECT_TRUE(tower().getAllWatchTowerQueue().empty());
}

TEST_F(Towers, SoulsLeaveAloneWhomTheyHaveBeatenTwice) {
    realm.perform("test", [](Realm& realm) {
        changeTroops(realm, realm.uid(), [&] {
            TroopCounts all = troopsOf(realm, realm.uid());
            for (auto& [id, count] : all) count = -count;
            return all;
        }());
        return 0;
    });
    cheat("activity 8001001 open");
    EXPECT_EQ(allianceLogOf(realm, allianceIdOf(realm, realm.uid())).front()->tp, gALogType::ROME_ACTIVITY);
    int attacks = 0;
    for (int bout = 1; bout <= 4; ++bout) {
        EXPECT_EQ(VeskDGetCtrl<romeActivityCtrl>().getTimes(), bout);
        attacks += int(tower().getRomanWatchTowerQueue().size());
        EXPECT_EQ(tower().isAlarmed(), !tower().getRomanWatchTowerQueue().empty());
        realm.moveClock(300);
        client.frames(3);
    }
    EXPECT_EQ(attacks, ROME_ACTIVITY_LORD_FAILED_MAX);
}
