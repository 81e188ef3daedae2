#include <gtest/gtest.h>

#include <ranges>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/records/worldmap.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "screens/city/buildings/cityBuildData.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/army/army.h"
#include "state/battle/fights.h"
#include "state/city/buffs.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/marches/scouting.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/warHall/warFilters.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"

using namespace gAllianceQueueClassType;
using namespace worldMapDefine;

namespace {
struct WarHalls : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("member").ok;
    const Uid me = realm.uid();
    const std::vector<Uid> allies = nearest(true), strangers = nearest(false);
    const engine::Ref<engine::Node> ear = engine::create<engine::Node>();
    std::vector<std::string> heard;

    WarHalls() {
        VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW>(ear.get(), [this](auto& line) { heard.push_back("came " + size(line.data)); });
        VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW>(
            ear.get(), [this](auto& line) { heard.push_back("went" + (line.data ? " " + size(*line.data) : "")); });
        VeskDAddMessage<MESSAGE_ALLIACNE_WAR_RALLY_ADD_NEW>(ear.get(), [this](auto&) { heard.push_back("joined"); });
    }
    ~WarHalls() override { VeskDRemoveMessageByTarget(ear->id()); }

    static std::string size(const WarHall& line) { return std::to_string(line.queues.size()); }
    std::vector<Uid> nearest(bool allied) const {
        std::vector<Uid> lords = lordsNear(realm, me, 900);
        std::erase_if(lords, [&](Uid lord) {
            return areAllies(realm, lord, me) != allied || castleLevelOf(realm, lord) < 12 || isShielded(realm, lord);
        });
        return lords;
    }
    int64_t send(Uid lord, int purpose, int64_t goal, double share = 0.1) {
        int64_t id = 0;
        EXPECT_EQ(
            realm.perform("test", [&](Realm&) { return sendBestTroops(realm, lord, {.purpose = purpose, .goal = goal}, share, &id); }), 0);
        return id;
    }
    int64_t cityOf(Uid lord) const { return cityObjectOf(realm, lord).id; }
    void finish(int64_t id) {
        realm.moveClock(findMarch(realm, id)->ends - realm.now());
        client.frames(2);
    }
    QueueRoot& hall() const { return mapCtrl().getQueueRootByWar(); }
    int count(int classType) const { return hall().getWarHallCountByClassType(classType); }
};
}  // namespace

TEST_F(WarHalls, ListOneLineForAllMarchesToOneGoal) {
    const int64_t goal = cityOf(strangers[0]);
    const int64_t first = send(allies[0], worldMapTipButtonType_gongji, goal);
    send(allies[1], worldMapTipButtonType_gongji, goal);
    send(strangers[1], worldMapTipButtonType_gongji, cityOf(allies[0]));
    send(strangers[1], worldMapTipButtonType_gongji, cityOf(strangers[2]));
    EXPECT_EQ(count(pvp), 1);
    EXPECT_EQ(count(pvp_def), 1);
    EXPECT_EQ(heard, (std::vector<std::string>{"came 1", "came 2", "came 1"}));

    const int64_t line = hall().getAllWarHallQueue().begin()->first;
    heard.clear();
    finish(first);
    EXPECT_EQ(heard.front().substr(0, 4), "went");
    EXPECT_EQ(hall().isHasWarHallQueues(line), hall().getSortWarHallQueues(line).size() > 0);
}

TEST_F(WarHalls, ListWhoGuardsAPlaceOfOursAsItsDefence) {
    const auto& holds = std::as_const(realm).kingdom<StrongholdHolds>().holds;
    const auto ours = std::ranges::find(holds, allianceIdOf(realm, me), [](const auto& hold) { return hold.second.aid; });
    ASSERT_NE(ours, holds.end());
    send(allies[0], worldMapTipButtonType_xiefang, ours->second.object);
    EXPECT_EQ(count(pvp), 0);
    EXPECT_EQ(count(pvp_def), 1);
}

TEST_F(WarHalls, ForgetWhoComesToAPlaceThatHasChangedHands) {
    const auto& holds = std::as_const(realm).kingdom<StrongholdHolds>().holds;
    const auto ours = std::ranges::find_if(holds, [&](const auto& hold) {
        return stateOfStronghold(findStronghold(hold.first)->level, realm.now()).status == gKingdomWarStatusType::inWar;
    });
    ASSERT_NE(ours, holds.end());
    const std::string handOver = "cheat stronghold " + std::to_string(ours->first);
    client.command(handOver);
    const auto lines = [this] { return hall().getAllWarHallQueue().size(); };
    const int64_t guards = send(allies[0], worldMapTipButtonType_xiefang, ours->second.object);
    client.command(handOver + " SUN");
    EXPECT_EQ(lines(), 0);
    client.command(handOver);
    EXPECT_EQ(lines(), 1);

    realm.perform("test", [&](Realm&) { return changeMarch(realm, guards).purpose = worldMapTipButtonType_zhanling, 0; });
    EXPECT_EQ(lines(), 0);  // who would take what his own allies hold
    client.command(handOver + " SUN");
    EXPECT_EQ(lines(), 1);
}

TEST_F(WarHalls, ForgetWhoAttacksACityThatHasMovedAway) {
    send(strangers[0], worldMapTipButtonType_gongji, cityOf(allies[0]));
    EXPECT_EQ(count(pvp_def), 1);
    EXPECT_EQ(realm.perform("test", [&](Realm& realm) { return moveCityAnywhere(realm, allies[0]) ? 0 : 1; }), 0);
    EXPECT_EQ(count(pvp_def), 0);
    EXPECT_EQ(heard.back(), "went");
}

TEST_F(WarHalls, FollowARallyFromItsCallToItsEnd) {
    MapObject boss = newMapObject(gMapObjTypeDef::mapObjTypeBoss, gBossType::boss, 1);
    realm.perform("test", [&](Realm&) { return boss = putObjectNear(realm, boss, allies[0]).value(), 0; });
    const int64_t rally = send(allies[0], worldMapTipButtonType_jijie, boss.id);
    ASSERT_TRUE(hall().isHasWarHallQueues(rally));
    EXPECT_EQ(count(pve), 1);
    realm.perform("test", [&](Realm&) { return callAlliesTo(realm, *findMarch(realm, rally), 1) == 1 ? 0 : 1; });
    EXPECT_EQ(heard, (std::vector<std::string>{"came 1", "joined", "came 2", "joined"}));
    const March leader = hall().getSortWarHallQueues(rally).front();
    EXPECT_EQ(hall().getMassQueuesAttacker(leader).front().uid, allies[0]);
    EXPECT_EQ(hall().getMassQueuesAttacker(leader).size(), 2);
    EXPECT_EQ(hall().getMassQueuesAttackQueues(leader).size(), 2);
    EXPECT_EQ(queueTimeUtil::getRemainTime(leader), findMarch(realm, rally)->ends - realm.now());

    finish(rally);
    EXPECT_EQ(count(pve), 0);
    EXPECT_EQ(count(pve_moving), 1);
    EXPECT_EQ(hall().getWarHallActivityCount(), 1);
    finish(rally);
    EXPECT_FALSE(hall().isHasWarHallQueues(rally));
    EXPECT_EQ(hall().getWarHallActivityCount(), 0);
}

TEST_F(WarHalls, AreThoseOfTheAllianceThatHeBelongsTo) {
    const int64_t aid = allianceIdOf(realm, me);
    cityBuildData.registerMessageListener();
    send(strangers[0], worldMapTipButtonType_gongji, cityOf(allies[0]));
    EXPECT_TRUE(cityBuildData.getIsFighting());
    client.command("cheat alliance none");
    EXPECT_TRUE(hall().getAllWarHallQueue().empty());
    EXPECT_FALSE(cityBuildData.getIsFighting());
    client.command("cheat alliance " + findAlliance(realm, aid)->abbr);
    EXPECT_EQ(count(pvp_def), 1);
    EXPECT_TRUE(cityBuildData.getIsFighting());
}

TEST_F(WarHalls, LoseInAllTabsWhatGoesWithAMember) {
    send(allies[1], worldMapTipButtonType_gongji, cityOf(strangers[0]));
    send(strangers[0], worldMapTipButtonType_gongji, cityOf(allies[0]));
    client.open("allianceWarView");
    client.tap("Button_def");
    EXPECT_TRUE(client.sees("allianceWarListSingle"));
    client.tap("Button_atk");
    const Uid leader = findAlliance(realm, allianceIdOf(realm, me))->leader();
    EXPECT_EQ(realm.perform("test", [&](Realm&) { return expelMember(realm, leader, allies[0]); }), 0);
    EXPECT_EQ(count(pvp_def), 0);
    client.frames(2);
    EXPECT_TRUE(client.sees("allianceWarListSingle"));
    client.tap("Button_def");
    EXPECT_FALSE(client.sees("allianceWarListSingle"));
}

TEST_F(WarHalls, LoseAnAttackOnAFieldThatOurGatherersHaveLeft) {
    client.command("cheat marchTo me gather food");
    client.command("cheat finishMarches mine");
    client.command("cheat marchTo stranger attack food");
    EXPECT_EQ(count(pvp_def), 1);
    const int64_t gatherers = marchesOf(realm, me).front()->id;
    EXPECT_EQ(realm.perform("test", [&](Realm&) { return recallMarch(realm, me, gatherers); }), 0);
    EXPECT_EQ(count(pvp_def), 0);
    EXPECT_EQ(heard.back(), "went");
}

TEST_F(WarHalls, ShowAFieldThatItsGatherersHaveLeftAsItself) {
    client.command("cheat marchTo stranger gather food");
    client.command("cheat finishMarches others");
    client.command("cheat marchTo me attack food");
    const Marches gatherers = marchesAt(realm, marchesOf(realm, me).front()->goal.id);
    ASSERT_FALSE(gatherers.empty());
    EXPECT_EQ(realm.perform("test", [&](Realm&) { return recallMarch(realm, gatherers.front()->lord, gatherers.front()->id); }), 0);
    client.open("allianceWarView");
    client.frames(2);
    const auto* field = VeskDSearchPanelFromManagerByName("allianceWarView")->node().find<engine::Image>("Image_leftHead");
    ASSERT_TRUE(field);
    EXPECT_TRUE(field->frame().starts_with("map_food_")) << field->frame();
}

TEST_F(WarHalls, PutLastWhatTheFiltersHide) {
    const int64_t attack = send(strangers[0], worldMapTipButtonType_gongji, cityOf(me));
    const int64_t power = powerOf(realm, strangers[0]);
    const struct {
        MarchFilters filters;
        bool isHidden;
    } cases[] = {
        {{}, false},
        {{.single = true}, true},
        {{.mass = true}, false},
        {{.single = true, .power = true, .powerNum = power}, false},
        {{.single = true, .power = true, .powerNum = power + 1}, true},
        {{.single = true, .level = true, .power = true, .levelNum = 1, .powerNum = power + 1}, false},
    };
    for (const auto& [filters, isHidden] : cases) {
        ASSERT_TRUE(VeskDGetCtrl<allianceWarSettingCtrl>().updateSetting(filters));
        EXPECT_EQ(hall().getAllWarHallQueue().begin()->second.isFilter, isHidden) << &filters - &cases[0].filters;
        EXPECT_EQ(mapCtrl().getWatchTowerQueue().getWatchTowerData(attack)->isFilter, isHidden);
    }
}

TEST_F(WarHalls, TheWatchTowerWarnsOfEachNewThreat) {
    WatchTower& tower = mapCtrl().getWatchTowerQueue();
    const int64_t attack = send(strangers[0], worldMapTipButtonType_gongji, cityOf(me));
    send(allies[0], worldMapTipButtonType_shibingYuabzhu, cityOf(me));
    send(strangers[1], worldMapTipButtonType_gongji, cityOf(allies[0]));
    EXPECT_EQ(tower.getAllWatchTowerQueue().size(), 2);
    EXPECT_EQ(tower.getRedFrmCount(), 1);
    tower.addRecordQ();
    EXPECT_EQ(tower.getRedFrmCount(), 0);
    send(strangers[1], worldMapTipButtonType_gongji, cityOf(me));
    EXPECT_EQ(tower.getRedFrmCount(), 1);
    tower.controlRecordQ(attack, IgnoreMark::sub);
    EXPECT_EQ(tower.getRedFrmCount(), 2);
}

TEST_F(WarHalls, FillWithThreatsToThePlayerAndHisAllies) {
    static int againstMe, againstAllies, scouts;
    static const MarchListener counter([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
        if (change != MarchListener::Change::Started || march.rally || areAllies(realm, march.lord, realm.uid())) return;
        againstMe += march.goal.holder == realm.uid();
        againstAllies += march.goal.holder != realm.uid() && areAllies(realm, march.goal.holder, realm.uid());
        scouts += march.stage == MarchRecord::Stage::Out &&
                  Errand::of(march.purpose, march.goal)->queueType == gMapMoveLineServerType::moveLineTypeScout;
    });
    const auto passADay = [&](bool isThere = true) {
        againstMe = againstAllies = 0;
        for (int hour = 0; hour < 24; ++hour) {
            isThere ? realm.moveClock(3600) : engine::moveHandClock(3600);
            client.frames(1);
        }
    };
    client.command("habits threatenPlayer threatenAllies");
    passADay();
    EXPECT_NEAR(againstMe, 5, 2);
    EXPECT_NEAR(againstAllies, 48, 16);
    EXPECT_GT(scouts, 0);
    passADay(false);
    EXPECT_LE(againstMe, 1) << "he has left the game open";
    EXPECT_GT(againstAllies, 0);
    client.command("cheat shield me 100000");
    passADay();
    EXPECT_EQ(againstMe, 0);
}

TEST_F(WarHalls, EachAllianceOnTheBlackListAttacksHoweverFarItLives) {
    static std::set<int64_t> attackers;
    static const MarchListener follower([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
        if (change == MarchListener::Change::Started) attackers.insert(allianceIdOf(realm, march.lord));
    });
    std::vector<int64_t> foes;  // the nearest first
    for (const Uid lord : strangers)
        if (const int64_t aid = allianceIdOf(realm, lord); aid && !std::ranges::count(foes, aid)) foes.push_back(aid);
    realm.perform("test", [&](Realm&) {
        realm.of<AllianceLists>(allianceIdOf(realm, me)).listed = {{foes.front(), gAllianceBWListType::BLACK},
                                                                   {foes.back(), gAllianceBWListType::BLACK}};
        return 0;
    });
    client.command("habits threatenAllies");
    for (int hour = 0; hour < 12; ++hour) realm.moveClock(3600), client.frames(1);
    EXPECT_TRUE(attackers.contains(foes.front()) && attackers.contains(foes.back()));
}

TEST_F(WarHalls, WhoIsOnTheWhiteListIsLeftAlone) {
    static int64_t friends;
    static int attacks;
    static const MarchListener counter([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
        const int64_t own = allianceIdOf(realm, realm.uid()), from = allianceIdOf(realm, march.lord);
        const int64_t against = allianceIdOf(realm, march.goal.holder);
        attacks += change == MarchListener::Change::Started && march.goal.isCity() &&
                   ((from == own && against == friends) || (from == friends && against == own));
    });
    const auto passHours = [&] {
        attacks = 0;
        for (int hour = 0; hour < 12; ++hour) realm.moveClock(3600), client.frames(1);
    };
    const int64_t own = allianceIdOf(realm, me);
    friends = allianceIdOf(realm, *std::ranges::find_if(strangers, [&](Uid lord) { return allianceIdOf(realm, lord) != 0; }));
    const auto list = [&](int listType) {
        realm.perform("test", [&](Realm&) {
            realm.of<AllianceLists>(own).listed = {{friends, listType}};
            realm.of<AllianceLists>(friends).listed = {{own, listType}};
            return 0;
        });
    };
    client.command("habits attack threatenAllies");
    list(gAllianceBWListType::BLACK);
    passHours();
    EXPECT_GT(attacks, 0);
    list(gAllianceBWListType::WHITE);
    passHours();
    EXPECT_EQ(attacks, 0);
}

TEST_F(WarHalls, ABeatenLordIsGivenTimeToRecover) {
    static int raids;
    static const MarchListener counter([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
        raids +=
            change == MarchListener::Change::Started && march.goal.holder == realm.uid() && march.purpose != worldMapTipButtonType_zhencha;
    });
    const auto raidsWithin = [&](int hours) {
        raids = 0;
        for (; hours > 0; --hours) realm.moveClock(3600), client.frames(1);
        return raids;
    };
    realm.perform("test", [&](Realm&) {
        TroopCounts home = troopsOf(realm, me);
        for (auto& [id, count] : home) count = -count;
        return changeTroops(realm, me, home), 0;
    });
    finish(send(strangers[0], worldMapTipButtonType_gongji, cityOf(me)));
    client.command("habits threatenPlayer");
    EXPECT_EQ(raidsWithin(47), 0);
    EXPECT_GT(raidsWithin(24), 0);
}

TEST_F(WarHalls, RaidersLeaveAnArmyToWhoeverStaysAway) {
    const auto wounded = [&] { return battle::countOf(realm.read<Army>(me).wounded); };
    const auto soldiers = [&] { return battle::countOf(troopsOf(realm, me)) + wounded(); };
    const int64_t before = soldiers();
    client.command("habits threatenPlayer");
    for (int hour = 0; hour < 14 * 24; ++hour) realm.moveClock(3600), client.frames(1);
    EXPECT_GT(wounded(), 0);
    EXPECT_GT(soldiers(), before * 4 / 5);
}

TEST(RalliesAgainstHim, LeaveABedForEachWhomAVeteranLosesWhileHeIsAway) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("veteran").ok);
    Realm& realm = Realm::running();
    const auto wounded = [&] { return battle::countOf(realm.read<Army>(realm.uid()).wounded); };
    const auto soldiers = [&] { return battle::countOf(troopsOf(realm, realm.uid())) + wounded(); };
    const int64_t before = soldiers();
    client.command("habits threatenPlayer");
    for (int hour = 0; hour < 14 * 24; ++hour) realm.moveClock(3600), client.frames(1);
    EXPECT_GT(wounded(), 0);
    EXPECT_GT(hospitalRoomOf(realm, realm.uid()), 0);
    EXPECT_EQ(soldiers(), before);
}

TEST_F(WarHalls, AMarchIsForewarnedOfTheSoldiersWhoBeatIt) {
    std::set<bool> ends;
    for (const Uid foe : strangers | std::views::take(12)) {
        MarchOrder order{.purpose = worldMapTipButtonType_gongji, .goal = cityOf(foe)};
        order.troops = bestTroopsOf(realm, me, marchCapacityOf(realm, me));
        const Prospect prospect = prospectOf(realm, me, order);
        int64_t id = 0;
        realm.perform("test", [&](Realm&) { return startMarch(realm, me, order, &id); });
        finish(id);
        const bool hasWon = findMarch(realm, id)->ending == MarchEnding::Victory;
        EXPECT_EQ(hasWon, prospect.wins) << castleLevelOf(realm, foe);
        const int64_t fallen = battle::countOf(order.troops) - battle::countOf(findMarch(realm, id)->troops);
        EXPECT_NEAR(double(fallen), double(prospect.losses), 0.06 * double(fallen) + 5) << "as far as luck allows";
        const int64_t dead = fallen - battle::countOf(findMarch(realm, id)->wounded);
        EXPECT_NEAR(double(dead), double(prospect.dead), 0.06 * double(fallen) + 5);
        ends.insert(hasWon);
        client.command("cheat finishMarches mine");
        realm.perform("test", [&](Realm&) { return changeTroops(realm, me, order.troops), 0; });
    }
    EXPECT_EQ(ends.size(), 2);
}

TEST_F(WarHalls, OthersLeaveALordWorthARaidAndWhoeverFindsNothingIsForewarned) {
    const Uid prey = strangers[0];
    TroopCounts all = troopsOf(realm, prey);
    for (auto& [id, count] : all) count = -count;
    realm.perform("test", [&](Realm&) { return changeTroops(realm, prey, all), 0; });
    MarchOrder order{.purpose = worldMapTipButtonType_gongji, .goal = cityOf(prey)};
    order.troops = bestTroopsOf(realm, me, marchCapacityOf(realm, me));
    const auto mayRaid = [&](Uid lord) { return lord != prey && !areAllies(realm, lord, prey); };
    for (const Uid raider : strangers | std::views::filter(mayRaid) | std::views::take(12)) {
        const int64_t raid = send(raider, worldMapTipButtonType_gongji, cityOf(prey), 1);
        finish(raid);
        EXPECT_EQ(findMarch(realm, raid)->ending, MarchEnding::Victory);
    }
    EXPECT_FALSE(prospectOf(realm, me, order).isPoor);
    realm.perform("test", [&](Realm&) { return gain(realm, prey, unprotectedStockOf(realm, prey), -1), 0; });
    EXPECT_TRUE(prospectOf(realm, me, order).isPoor);
}

TEST_F(WarHalls, ScoutsAreToldAndBringAnArmyWhereTheySawFewSoldiers) {
    int told = 0;
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_REPORT>(ear.get(), [&](auto& report) { told += report.ending == MarchEnding::Scouted; });
    constexpr int64_t camouflage = 5032, decoy = 5034;
    const struct {
        double share;  // of what the scout can lead
        int64_t buff;
        bool armyComes;
    } cases[] = {{0.4, 0, true}, {0.6, 0, false}, {0.4, camouflage, false}, {0.6, decoy, true}};
    client.command("cheat shield me 0");
    for (size_t i = 0; i < std::size(cases); ++i) {
        SCOPED_TRACE(i);
        const Uid scout = strangers.at(i);
        realm.perform("scout", [&](Realm&) {
            TroopCounts home = troopsOf(realm, me);
            for (auto& [id, count] : home) count = -count;
            home[401] += int64_t(cases[i].share * double(marchCapacityOf(realm, scout)));
            changeTroops(realm, me, home);
            for (const int64_t effect : {gBuffEffect::CAMOUFLAGE, gBuffEffect::LURE_ENEMY}) endBuffs(realm, effect);
            if (cases[i].buff) startBuff(realm, buffFrom(cases[i].buff, 0));
            finishStage(realm,
                        launchMarch(realm, {.lord = scout, .purpose = worldMapTipButtonType_zhencha, .goal = cityObjectOf(realm, me)}));
            return ErrCode{0};
        });
        const bool armyComes = std::ranges::any_of(marchesOf(realm, scout), [](const MarchRecord* march) {
            return march->purpose == worldMapTipButtonType_gongji || march->purpose == worldMapTipButtonType_jijie;
        });
        EXPECT_EQ(armyComes, cases[i].armyComes);
    }
    EXPECT_EQ(told, std::ssize(cases));
}
