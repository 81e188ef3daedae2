#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/worldMap/warHall/AllianceWarListRallyMgr.h"
#include "screens/worldMap/warHall/allianceWarListRallySingle.h"
#include "screens/worldMap/warHall/allianceWarRallyView.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panelManager.h"

using namespace worldMapDefine;

namespace {
struct Rallies : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("member").ok;
    const Uid me = realm.uid();
    const std::vector<Uid> allies = nearest(true), strangers = nearest(false);

    std::vector<Uid> nearest(bool allied) const {
        std::vector<Uid> lords = lordsNear(realm, me, 900);
        std::erase_if(lords, [&](Uid lord) {
            return areAllies(realm, lord, me) != allied || castleLevelOf(realm, lord) < 12 || isShielded(realm, lord);
        });
        return lords;
    }
    int64_t boss() {
        std::optional<MapObject> put;
        realm.perform("test", [&](Realm&) {
            const MapObjectKind* kind = findMapObjectKind("scorpionKing");
            put = putObjectNear(realm, newMapObject(kind->type, kind->subType, 10), me);
            return 0;
        });
        return put->id;
    }
    int64_t cityOf(Uid lord) const { return cityObjectOf(realm, lord).id; }
    int64_t call(Uid leader, int64_t goal) { return send(leader, {.purpose = worldMapTipButtonType_jijie, .goal = goal}); }
    int64_t join(Uid lord, int64_t rally) { return send(lord, {.purpose = worldMapTipButtonType_xuanZhan, .rally = rally}); }
    int64_t send(Uid lord, const MarchOrder& order) {
        int64_t id = 0;
        EXPECT_EQ(realm.perform("test", [&](Realm&) { return sendBestTroops(realm, lord, order, 0.05, &id); }), 0);
        client.frames(2);
        return id;
    }
    void finish(int64_t id) {
        realm.moveClock(findMarch(realm, id)->ends - realm.now());
        client.frames(2);
    }
    /// What a link in the chat leads to: a tip's words, or the name of a panel.
    std::string follow(int64_t rally) {
        getAllianceWarListRallyMgr(rally)->onPlusClick();
        client.frames(2);
        std::string answer(VeskDCurrentTopPanelNameFromManager());
        if (answer.empty() && client.sees("commonPromptTip")) answer = client.text("commonPromptTip");
        VeskDRemoveAllPanelFromManager();
        client.wait(8);  // tips go
        return answer;
    }
};

TEST_F(Rallies, LeadEachWhereHeMayTakePart) {
    EXPECT_EQ(follow(1), i18n("assembled_text_05"));  // there is none
    const int64_t allys = call(allies[0], boss());
    EXPECT_EQ(follow(allys), "allianceWarRallyView");
    join(me, allys);
    EXPECT_EQ(follow(allys), i18n("common_text_652"));
    const int64_t own = call(me, boss());
    EXPECT_EQ(follow(own), i18n("assembled_text_04"));

    const int64_t full = call(allies[1], boss());
    realm.perform("test", [&](Realm&) { return callAlliesTo(realm, *findMarch(realm, full), 99, true), 0; });
    client.frames(2);
    EXPECT_EQ(follow(full), i18n("assembled_text_05"));

    EXPECT_EQ(follow(call(strangers[0], cityOf(allies[2]))), "reinforcementsMsgBox");
    const int64_t against = call(strangers[1], cityOf(me));
    client.wait(12);  // the alarm has been read
    EXPECT_EQ(follow(against), i18n("assembled_text_04"));
    finish(own);
    client.wait(12);  // so has the defeat
    EXPECT_EQ(follow(own), i18n("assembled_text_03"));
}

TEST_F(Rallies, ShowAPlaceForEachWhoMayStillCome) {
    const int64_t rally = call(me, boss());
    client.open("allianceWarRallyView", {{"queueID", rally}});
    const auto& list = dynamic_cast<engine::VirtualList&>(*play::find("Top_Size_ScrollView_troops"));
    const int places = rallySizeOf(realm, allianceIdOf(realm, me));
    const float height = list.size().h;
    EXPECT_EQ(list.count(), places + 1);  // the last is locked
    EXPECT_TRUE(client.sees("key:common_text_303"));
    join(allies[0], rally);
    EXPECT_EQ(list.count(), places + 1);
    EXPECT_EQ(client.text("Text_memberValue"), "2");

    finish(rally);
    EXPECT_FALSE(client.sees("key:common_text_303"));
    EXPECT_TRUE(client.sees("key:common_text_300"));
    EXPECT_FALSE(client.sees("Button_dissolve"));
    EXPECT_EQ(list.size().h, height + 108);
}

TEST_F(Rallies, TellWhoChoosesHisTroopsHowMuchRoomIsLeft) {
    client.command("cheat army 2");
    const int64_t rally = call(allies[0], boss());
    client.open("allianceWarRallyView", {{"queueID", rally}});
    client.tap("key:common_text_303");
    const std::string before = client.text("worldDispatchArmyView/Text_troops");
    const int others = rallySizeOf(realm, allianceIdOf(realm, me)) - 2;
    realm.perform("test", [&](Realm&) { return callAlliesTo(realm, *findMarch(realm, rally), others), 0; });
    client.frames(2);
    EXPECT_NE(client.text("worldDispatchArmyView/Text_troops"), before);
    client.tap("Button_go");
    client.wait(1);
    EXPECT_EQ(membersOfRally(realm, rally).size(), others + 1);
    EXPECT_EQ(client.panels(), "allianceWarRallyView");
}

TEST_F(Rallies, TellWhoeverFindsNoRoomForHisTroops) {
    const int64_t rally = call(allies[0], boss());
    client.open("allianceWarRallyView", {{"queueID", rally}});
    client.tap("key:common_text_303");
    realm.perform("test",
                  [&](Realm&) { return sendBestTroops(realm, allies[1], {.purpose = worldMapTipButtonType_xuanZhan, .rally = rally}); });
    client.frames(2);
    client.tap("Button_go");
    EXPECT_TRUE(client.sees("key:common_text_2141"));
    client.command("back");
    client.wait(1);  // he has read it
    client.tap("key:common_text_303");
    EXPECT_TRUE(client.sees("key:assembled_text_06"));
    EXPECT_EQ(client.panels(), "allianceWarRallyView");
}

TEST_F(Rallies, AskFirstWhoWouldGetNothingOrLoseHisShield) {
    client.command("cheat army 2");
    const auto joinFromDetail = [&](int64_t rally) {
        client.open("allianceWarRallyView", {{"queueID", rally}});
        client.tap("key:common_text_303");
    };
    realm.perform("test", [&](Realm&) {
        while (takeBossReward(realm, me, gBossType::boss, BossReward::Attack)) {
        }
        return 0;
    });
    joinFromDetail(call(allies[0], boss()));
    EXPECT_TRUE(client.sees("key:common_text_2151"));
    client.tap("commonPromptBox/Button_yes");
    EXPECT_TRUE(client.sees("worldDispatchArmyView"));
    VeskDRemoveAllPanelFromManager();

    std::optional<MapObject> flag;
    realm.perform("test", [&](Realm&) {
        MapObject enemys = newMapObject(gMapObjTypeDef::mapObjTypeAllianceBuild, gMapAllianceBuildType::subTypeAllianceFlag, 1);
        enemys.aid = allianceIdOf(realm, strangers[0]);
        flag = putObjectNear(realm, enemys, me);
        setShield(realm, me, 3600);
        return 0;
    });
    joinFromDetail(call(allies[1], flag->id));
    EXPECT_TRUE(client.sees("key:notice_0160"));
    client.tap("commonPromptBox/Button_no");
    EXPECT_FALSE(client.sees("worldDispatchArmyView"));
}

TEST_F(Rallies, AreJoinedByWhoCanBeThereInTime) {
    client.command("cheat mapCity me 100 100");
    const int64_t rally = call(me, boss());
    realm.perform("test", [&](Realm&) { return callAlliesTo(realm, *findMarch(realm, rally), 3), 0; });
    EXPECT_TRUE(membersOfRally(realm, rally).empty());
}

TEST_F(Rallies, AreDissolvedOnlyIfTheyWereMeant) {
    const int64_t own = call(me, boss()), allys = call(allies[0], boss());
    const auto scroll = engine::create<engine::ScrollView>();
    const auto card = engine::create<allianceWarListRallySingle>();
    scroll->setSize({640, 340});
    scroll->setContentSize({640, 340});
    scroll->content().add(card);
    engine::scene().add(scroll, 1000);
    card->setScroll(*scroll, mapCtrl().getQueueRootByWar());
    card->initData(own);
    client.tap("allianceWarListRallySingle/Button_close");
    card->initData(allys);  // the list needs it for another
    client.tap("commonPromptBox/Button_yes");
    client.frames(3);
    EXPECT_EQ(findMarch(realm, allys)->stage, MarchRecord::Stage::Mustering);
    EXPECT_TRUE(!findMarch(realm, own) || findMarch(realm, own)->stage == MarchRecord::Stage::Back);
}
}  // namespace
