#include "state/worldMap/marches/marches.h"

#include <gtest/gtest.h>

#include <numeric>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "base/constants/allianceDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/heroDef.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/alliance/territory/buildings.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/army/hospitals.h"
#include "state/battle/fights.h"
#include "state/city/buffs.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/trade/resourceAid.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/marches/scouting.h"
#include "state/worldMap/marches/sealedGoods.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
struct Marching : testing::Test {
    using Stage = MarchRecord::Stage;
    static constexpr int attack = worldMapDefine::worldMapTipButtonType_gongji, gather = worldMapDefine::worldMapTipButtonType_caiji,
                         rally = worldMapDefine::worldMapTipButtonType_jijie, join = worldMapDefine::worldMapTipButtonType_xuanZhan,
                         reinforce = worldMapDefine::worldMapTipButtonType_shibingYuabzhu,
                         occupy = worldMapDefine::worldMapTipButtonType_zhanling;

    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("member").ok;
    const Uid me = realm.uid(), ally = nearest(true), stranger = nearest(false);
    const TroopCounts army = troopsOf(realm, me);

    Uid nearest(bool allied, size_t skipping = 0) const {
        for (const Uid lord : lordsNear(realm, me, 900))
            if (areAllies(realm, lord, me) == allied && castleLevelOf(realm, lord) >= 12 && !isShielded(realm, lord) && !skipping--)
                return lord;
        return 0;
    }
    template <class Change>
    void change(Change change) {
        ASSERT_EQ(realm.perform("test", [&](Realm&) { return change(), 0; }), 0);
    }
    MapObject put(std::string_view kind, int level = 1) {
        MapObject object = newMapObject(findMapObjectKind(kind)->type, findMapObjectKind(kind)->subType, level);
        change([&] { object = putObjectNear(realm, object, me).value(); });
        return object;
    }
    /// Beyond every alliance's land, where nobody pays a tax.
    void settleAbroad() {
        change([&] { moveCityNear(realm, me, homeKingdom, {300, 300}); });
    }
    ErrCode order(Uid lord, const MarchOrder& order) {
        return realm.perform("test", [&](Realm&) { return startMarch(realm, lord, order); });
    }
    int64_t send(Uid lord, const MarchOrder& order, double share = 1) {
        int64_t id = 0;
        EXPECT_EQ(realm.perform("test", [&](Realm&) { return sendBestTroops(realm, lord, order, share, &id); }), 0);
        return id;
    }
    ErrCode recall(Uid lord, int64_t id) {
        return realm.perform("test", [&](Realm&) { return recallMarch(realm, lord, id); });
    }
    const MarchRecord& march(int64_t id) const { return realm.read<MarchRecord>(id); }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
    /// What comes back for the request.
    template <class Message, class Ask>
    Message answerTo(Ask ask) {
        std::optional<Message> answer;
        const auto listener = engine::create<engine::Node>();
        VeskDAddMessage<Message>(listener.get(), [&](const Message& message) { answer = message; });
        ask(mapCtrl());
        client.wait(1);
        VeskDRemoveMessageByTarget(listener->id());
        return answer.value();
    }
    void finish(int64_t id) { pass(march(id).ends - realm.now()); }
};

TEST(MarchingWay, IsTenTimesSlowerInTheBlackLand) {
    const MarchWay way = MarchWay::between(homeKingdom, {564, 600}, {584, 600});  // ten tiles outside, ten inside
    EXPECT_DOUBLE_EQ(way.effort(), 110);
    EXPECT_NEAR(way.placeAfter(10. / 110).x, 574, 1e-9);
    EXPECT_NEAR(way.placeAfter(60. / 110).x, 579, 1e-9);
    EXPECT_NEAR(way.placeAfter(1).x, 584, 1e-9);
    const struct {
        MapPlace from, to;
        double effort;
    } ways[] = {
        {{100, 100}, {106, 108}, 10},
        {{584, 600}, {564, 600}, 10 + 100},
        {{562, 558}, {586, 590}, 20 + 200},
        {{562, 600}, {640, 600}, 25 + 530},
        {{562, 640}, {640, 562}, (26 + 520) * std::sqrt(2)},
        {{540, 580}, {580, 540}, 40 * std::sqrt(2)},
        {{573, 500}, {573, 700}, 200},
    };
    for (const auto& [from, to, effort] : ways)
        EXPECT_NEAR(MarchWay::between(homeKingdom, from, to).effort(), effort, 1e-9) << from.x << "," << from.y;
}

TEST_F(Marching, RefusesWhatIsNotAllowed) {
    const MapObject field = put("food"), strong = put("monster", 9), weak = put("monster"), boss = put("roc");
    const auto [troop, count] = *bestTroopsOf(realm, me, 1'000'000).begin();
    const MarchTroops one{{troop, 1}};
    constexpr int transport = worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu;
    constexpr ItemId rockfall = 803;
    const std::vector<ItemStack> food{{gIDDef::FOOD, 1}};
    const int64_t allied = cityObjectOf(realm, ally).id;
    const Uid shielded = nearest(false, 1);
    const std::vector<Uid> lords = lordsNear(realm, me, 900);
    const auto newcomer = std::ranges::find_if(lords, [&](Uid lord) { return castleLevelOf(realm, lord) < 6 && !isShielded(realm, lord); });
    ASSERT_NE(newcomer, lords.end());
    change([&] { setShield(realm, shielded, 600), gain(realm, me, {{gIDDef::STAMINA, -1000}}); });
    const std::pair<MarchOrder, ErrCode> cases[] = {
        {{.purpose = gather, .goal = field.id}, marchErrors::noTroops},
        {{.purpose = gather, .goal = field.id, .troops = {{troop, count + 1}}}, marchErrors::noTroops},
        {{.purpose = gather, .goal = field.id, .troops = {{troop, -5}}}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = gather, .goal = field.id, .troops = {{troop, 0}}}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = gather, .goal = field.id, .troops = {{rockfall, 1}}}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = gather, .goal = field.id, .troops = one, .resources = {{gIDDef::GOLD, 5}}}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = gather, .goal = field.id, .troops = one, .heroes = {{.heroID = 99}}}, marchErrors::heroAway},
        {{.purpose = gather, .goal = field.id + 1, .troops = one}, marchErrors::goalGone},
        {{.purpose = gather, .goal = -7, .troops = one}, marchErrors::goalGone},
        {{.purpose = attack, .goal = strong.id, .troops = one}, marchErrors::tooStrong},
        {{.purpose = attack, .goal = weak.id, .troops = one}, marchErrors::noStamina},
        {{.purpose = attack, .goal = boss.id, .troops = one}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = rally, .goal = boss.id, .troops = one, .terms = {.minutes = 7}}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = attack, .goal = allied, .troops = one}, marchErrors::isFriend},
        {{.purpose = attack, .goal = cityObjectOf(realm, shielded).id, .troops = one}, marchErrors::shielded},
        {{.purpose = attack, .goal = cityObjectOf(realm, *newcomer).id, .troops = one}, marchErrors::shielded},
        {{.purpose = reinforce, .goal = cityObjectOf(realm, stranger).id, .troops = one}, marchErrors::notAllied},
        {{.purpose = join, .rally = 77, .troops = one}, marchErrors::rallyGone},
        {{.purpose = transport, .goal = allied}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = transport, .goal = allied, .troops = one, .resources = food}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = transport, .goal = allied, .heroes = {{.heroID = 1718}}, .resources = food}, gErrDef::Err_ILLEGAL_PARAMS},
        {{.purpose = transport, .goal = allied, .arms = {1}, .resources = food}, gErrDef::Err_ILLEGAL_PARAMS},
    };
    for (const auto& [wish, refusal] : cases) EXPECT_EQ(order(me, wish), refusal) << "case " << &wish - &cases[0].first;
    EXPECT_EQ(troopsOf(realm, me), army);

    const MarchOrder raid{.purpose = attack, .goal = cityObjectOf(realm, stranger).id, .troops = one};
    for (int queue = 0; queue < marchQueuesOf(realm, me); ++queue) EXPECT_EQ(order(me, raid), 0);
    EXPECT_EQ(order(me, raid), marchErrors::noQueue);
}

TEST_F(Marching, WhoeverAndWhateverGoesAlongIsMissingOnTheWall) {
    using namespace gHeroState;
    constexpr int64_t antar = 1710, aliBaba = 1718, layla = 1501, shield = 20002;
    client.command("cheat city 16");
    VeskDGetCtrl<armyCtrl>().setDefendCompileInfo(1, {shield}, {{antar, layla}, {aliBaba}});
    client.frames(2);
    ASSERT_EQ(order(me, {.purpose = gather,
                         .goal = put("food").id,
                         .troops = bestTroopsOf(realm, me, 1),
                         .heroes = {{.heroID = aliBaba, .lieutenantID = layla}},
                         .arms = {shield}}),
              0);
    for (const int64_t away : {aliBaba, layla, shield}) EXPECT_EQ(heroStateOf(realm, me, away), HERO_STATE_BATTLE) << away;
    const DefencePreset left = defendersOf(realm, me);
    ASSERT_EQ(left.heroList.size(), 1u);
    EXPECT_EQ(left.heroList.front().heroID, antar);
    EXPECT_EQ(left.heroList.front().lieutenantID, 0);
    EXPECT_TRUE(left.armsID.empty());
    while (!marchesOf(realm, me).empty()) finish(marchesOf(realm, me).front()->id);
    for (const int64_t back : {antar, aliBaba, layla, shield}) EXPECT_EQ(heroStateOf(realm, me, back), HERO_STATE_DEFEND) << back;
}

TEST_F(Marching, AGathererWhoIsRecalledBringsWhatTheFieldHasLost) {
    settleAbroad();
    const MapObject field = put("wood", 8);
    const int64_t power = powerOf(realm, me);
    const int64_t id = send(me, {.purpose = gather, .goal = field.id}), wood = ownCount(gIDDef::WOOD);
    const HeroList heroes = march(id).heroes;
    EXPECT_EQ(powerOf(realm, me), power);
    EXPECT_EQ(recall(me, id), marchErrors::needsItem);
    finish(id);
    EXPECT_EQ(recall(stranger, id), gErrDef::ERR_NO_PERMISSION);
    const int64_t full = march(id).yield.front().count;
    pass((march(id).ends - realm.now()) / 2);
    ASSERT_EQ(recall(me, id), 0);
    const int64_t taken = field.amount - findObject(realm, field.id)->amount;
    EXPECT_NEAR(double(taken), double(full) / 2, double(full) / 100);
    EXPECT_EQ(findObject(realm, field.id)->holder, 0);
    EXPECT_EQ(ownCount(gIDDef::WOOD), wood);
    EXPECT_EQ(deedCount(realm, me, gDeed::GATHER), 0);
    EXPECT_FALSE(isAtHome(realm, me, heroes.at(0).heroID));
    finish(id);
    EXPECT_EQ(ownCount(gIDDef::WOOD), wood + taken);
    EXPECT_EQ(deedCount(realm, me, gDeed::GATHER), taken);
    EXPECT_EQ(troopsOf(realm, me), army);
    EXPECT_TRUE(isAtHome(realm, me, heroes.at(0).heroID));
}

TEST_F(Marching, WhoDrivesAGathererOffFindsAsMuchAsTheMarchScreenPromised) {
    settleAbroad();
    const MapObject field = put("gold", 5);
    const int64_t theirs = send(stranger, {.purpose = gather, .goal = field.id}, 0.2);
    finish(theirs);
    pass((march(theirs).ends - realm.now()) / 2);
    const MarchOrder raid{.purpose = attack, .goal = field.id, .troops = bestTroopsOf(realm, me, 10'000)};
    const auto promised = mapCtrl().getMarchFigures(raid, field);
    ASSERT_EQ(order(me, raid), 0);
    const int64_t ours = marchesOf(realm, me).front()->id;
    finish(ours);
    EXPECT_LT(promised.yield.count, field.amount);
    EXPECT_EQ(march(ours).yield.front().count, promised.yield.count);
    EXPECT_EQ(march(ours).ends - realm.now(), promised.work);
}

TEST_F(Marching, TheSameTroopsBringLessOfWhatIsHeavierAndMoreWithASkilledHero) {
    settleAbroad();
    constexpr int64_t aliBaba = 1718, layla = 1501, hers = 100;
    const MarchTroops troops{{bestTroopsOf(realm, me, 1).begin()->first, 100}};
    const HeroList heroes{{.heroID = aliBaba, .lieutenantID = layla}};
    client.command("cheat technology 24018 5");
    const int64_t plain = battle::loadOf(troops, {}), researched = effectOf(realm, me, gBuffEffect::SOLDIER_LOAD_BOOST);
    const int64_t load = MarchBonus(realm, me).loadOf(troops);
    EXPECT_GT(load, plain);
    EXPECT_EQ(MarchBonus(realm, me, heroes).loadOf(troops), plain * (1000 + researched + hers) / 1000);
    const MarchTroops fewer{{troops.begin()->first, 40}};  // who are left when others have fought them there
    for (const auto& [kind, resource, weight] :
         {std::tuple{"food", gIDDef::FOOD, 1}, {"iron", gIDDef::IRON, 6}, {"mithril", gIDDef::MITHRIL, 24}})
        for (const MarchTroops& left : {troops, fewer}) {
            const int64_t before = ownCount(resource);
            ASSERT_EQ(order(me, {.purpose = gather, .goal = put(kind, 8).id, .troops = troops}), 0) << kind;
            const int64_t id = marchesOf(realm, me).front()->id;
            finish(id);
            change([&] { changeMarch(realm, id).troops = left; });
            finish(id), finish(id);
            EXPECT_EQ(ownCount(resource) - before, MarchBonus(realm, me).loadOf(left) / weight) << kind;
        }
}

TEST_F(Marching, ABoostHastensThoseWhoGatherAndItsEndSlowsThemAgain) {
    settleAbroad();
    const MapObject field = put("food", 8);
    const int64_t id = send(me, {.purpose = gather, .goal = field.id});
    finish(id);
    const int64_t whole = march(id).ends - realm.now(), amount = march(id).yield.front().count;
    pass(whole / 2);
    const auto start = [&](int64_t seconds) {
        Buffs::Running song = buffFrom(5022, gBuffSource::CITY);
        song.time = seconds;
        startBuff(realm, song);
    };
    const int before = effectOf(realm, me, gBuffEffect::GATHER_SPEED_BOOST);
    change([&] { start(whole / 8); });
    const int after = effectOf(realm, me, gBuffEffect::GATHER_SPEED_BOOST);
    ASSERT_GT(after, before);
    const int64_t left = march(id).ends - realm.now();
    EXPECT_NEAR(double(left), double(whole - whole / 2) * (1000 + before) / (1000 + after), 0.02 * double(whole));
    pass(whole / 8);
    EXPECT_GT(march(id).ends - realm.now(), left - whole / 8 + whole / 50);
    finish(id);
    EXPECT_EQ(march(id).load.front().count, amount);
}

TEST_F(Marching, ResearchHastensThoseWhoDigForGoldAndNoBoostThatGoldBuys) {
    settleAbroad();
    const int64_t id = send(me, {.purpose = gather, .goal = put("gold", 8).id});
    finish(id);
    const int64_t ends = march(id).ends;
    change([&] { startBuff(realm, buffFrom(5022, gBuffSource::CITY)); });
    EXPECT_EQ(march(id).ends, ends) << "it would bring more gold than it costs";
    client.command("cheat technology 21011 10");
    EXPECT_LT(march(id).ends, ends);
}

/// Who fights loses as many as can be foreseen, and a few more if there are any; all may fall where nothing can. The march screen, its
/// question and automatic hunting ask the same.
TEST_F(Marching, EachNeedsBedsForThoseOfWhomManyMayFall) {
    settleAbroad();
    client.command("cheat monsterLevel 12");
    client.command("cheat beast trial 10");
    const int64_t hidden = cityObjectOf(realm, nearest(false, 1)).id;
    change([&] { realm.of<Buffs>(nearest(false, 1)).running.push_back(buffFrom(5013, gBuffSource::CITY)); });  // desert mist
    const int64_t room = hospitalRoomOf(realm, me);
    const MarchTroops troops{{army.begin()->first, 2000}};
    enum WhoMayFall { Nobody, Foreseen, AThird, All };
    const struct {
        const char* what;
        int purpose;
        int64_t goal;
        bool meetsEnemies;
        WhoMayFall mayFall;
    } cases[] = {
        {"hunts", attack, put("monster", 9).id, true, Foreseen},
        {"strikes the alliance's beast", rally, landBuildingOf(realm, allianceIdOf(realm, me), gAllianceBuilding::ALTAR)->id, true,
         Foreseen},
        {"attacks a lord", attack, cityObjectOf(realm, stranger).id, true, Foreseen},
        {"attacks a hidden city", attack, hidden, true, All},
        {"gathers where strangers come", gather, put("food", 8).id, false, All},
        {"takes a place that nobody guards, and stays", occupy, put("fortress").id, false, All},
        {"reinforces an ally", reinforce, cityObjectOf(realm, ally).id, false, AThird},
        {"explores", worldMapDefine::worldMapTipButtonType_tansuo, put("ruins").id, false, Nobody},
    };
    for (const auto& [what, purpose, goal, meetsEnemies, whoMayFall] : cases) {
        const MarchOrder order{.purpose = purpose, .goal = goal, .troops = troops};
        const Prospect prospect = prospectOf(realm, me, order);
        EXPECT_EQ(prospect.meetsEnemies, meetsEnemies) << what;
        EXPECT_EQ(prospect.losses > 0, whoMayFall == Foreseen) << what;
        EXPECT_EQ(prospect.beds.free, room) << what;
        const double most[] = {0, std::min(2000., 1.1 * double(prospect.losses)), 2000 * cityYieldsAt, 2000};
        EXPECT_NEAR(double(prospect.beds.mayFall), most[whoMayFall], 1) << what;
        for (const int64_t missing : {0, 1}) {
            if (prospect.beds.mayFall < missing) continue;
            change([&] { realm.of<Army>(me).wounded = {{army.begin()->first, room - prospect.beds.mayFall + missing}}; });
            EXPECT_EQ(prospectOf(realm, me, order).beds.areEnough(), !missing) << what;
        }
        change([&] { realm.of<Army>(me).wounded.clear(); });
    }
}

/// The red alarm, the beds that are kept, and whoever is sent there ask by one rule who comes, and whether soldiers can fall then.
TEST_F(Marching, OnlyAnAttackInWhichSoldiersCanFallKeepsBeds) {
    settleAbroad();
    const int64_t field = put("food", 8).id, home = cityObjectOf(realm, me).id, allied = cityObjectOf(realm, ally).id;
    finish(send(me, {.purpose = gather, .goal = field}, 0.2));
    finish(send(me, {.purpose = reinforce, .goal = allied}, 0.2));
    const int64_t room = hospitalRoomOf(realm, me), ruins = put("ruins").id;
    constexpr int64_t aDay = 24 * 3600;
    const struct {
        const char* what;
        Uid who;
        int purpose;
        int64_t goal;
        bool isThreat, canKill;
        int64_t shield = 0;  // of those who are attacked
    } cases[] = {
        {"attack his city", stranger, attack, home, true, true},
        {"gather to attack it", stranger, rally, home, true, true},
        {"look at it", stranger, worldMapDefine::worldMapTipButtonType_zhencha, home, true, false},
        {"are souls", 0, marchPurpose::souls, home, true, false},
        {"will find a shield", stranger, attack, home, true, false, aDay},
        {"will find one that has ended", stranger, attack, home, true, true, 1},
        {"reinforce him", ally, reinforce, home, false, false},
        {"attack those who gather", stranger, attack, field, true, true},
        {"want to gather there too", stranger, gather, field, false, false},
        {"attack an ally whom he helps", stranger, attack, allied, true, true},
        {"will find that ally's shield", stranger, attack, allied, true, false, aDay},
        {"help him too", nearest(true, 1), reinforce, allied, false, false},
    };
    for (const auto& [what, who, purpose, goal, isThreat, canKill, shield] : cases) {
        change([&] { setShield(realm, goal == allied ? ally : me, shield); });
        int64_t id = 0;
        change([&] {
            MarchRecord comes;
            comes.lord = who, comes.purpose = purpose, comes.goal = findObject(realm, goal).value(), comes.troops = {{401, 100}};
            if (!who) comes.origin = findObject(realm, ruins).value();
            id = launchMarch(realm, comes);
            changeMarch(realm, id).ends = realm.now() + span::minute;
        });
        EXPECT_EQ(WatchTower::judgeCouldWarning(id), isThreat) << what;
        EXPECT_EQ(bedsForAttacked(realm, me).mayFall > 0, canKill) << what;
        EXPECT_EQ(bedsLeftOf(realm, me) < room, canKill) << what;
        EXPECT_EQ(prospectOf(realm, me, {.purpose = attack, .goal = put("monster").id}).beds.free < room, canKill) << what;
        change([&] { fetchHome(realm, {&march(id)}), setShield(realm, ally, 0); });
    }
}

/// What one march needs is left to no other, nor to the city, unless it will be turned away.
TEST_F(Marching, NoBedIsPromisedTwice) {
    settleAbroad();
    const int64_t room = hospitalRoomOf(realm, me), home = cityObjectOf(realm, me).id;
    const int64_t raid = send(me, {.purpose = attack, .goal = cityObjectOf(realm, stranger).id}, 0.5);
    const int64_t left = bedsLeftOf(realm, me), way = march(raid).ends - realm.now();
    EXPECT_LT(left, room);
    for (const auto& [shield, free] : {std::pair(way, left), {way + 1, room}}) {
        change([&] { setShield(realm, stranger, shield); });
        EXPECT_EQ(bedsLeftOf(realm, me), free) << shield;
        EXPECT_EQ(bedsForAttacked(realm, me).free, free) << shield;
    }
    change([&] { changeMarch(realm, raid).wounded = {{army.begin()->first, 10}}; });
    EXPECT_EQ(hospitalRoomOf(realm, me), room - 10) << "whoever is carried home has one";
    change([&] { changeMarch(realm, raid).wounded.clear(); });
    change([&] { setShield(realm, stranger, 0), fetchHome(realm, {&march(raid)}); });

    // All who are attacked share them, wherever they are. Whoever leaves the city before needs none there.
    const int64_t field = put("food", 8).id, all = battle::countOf(army);
    finish(send(me, {.purpose = gather, .goal = field}, 0.5));
    const int64_t atWork = soldiersIn(marchesAt(realm, field)), atHome = all - atWork;
    const std::pair<int64_t, double> attacks[] = {
        {home, double(atHome) * cityYieldsAt}, {field, double(atWork)}, {home, double(atHome) * cityYieldsAt * (1 - cityYieldsAt)}};
    double mayFall = 0;
    for (const auto& [goal, more] : attacks) {
        send(stranger, {.purpose = attack, .goal = goal}, 0.2);
        EXPECT_NEAR(double(bedsForAttacked(realm, me).mayFall), mayFall += more, 2);
    }
}

/// An enemy finds in the city who is home again by then, whether they are still to be sent or already out.
TEST_F(Marching, WhoeverIsHomeWhenTheEnemyComesNeedsABed) {
    settleAbroad();
    const int64_t enemy = send(stranger, {.purpose = attack, .goal = cityObjectOf(realm, me).id}, 0.1);
    const Uid weak = nearest(false, 1);
    TroopCounts guards = troopsOf(realm, weak);
    for (auto& [id, count] : guards) count = -count;
    change([&] { changeTroops(realm, weak, guards); });
    const int64_t city = cityObjectOf(realm, weak).id;
    const int64_t storm = send(ally, {.purpose = rally, .goal = city, .terms = {.minutes = 10}}, 0.1);
    const struct {
        const char* what;
        MarchOrder order;
        bool comesHome = true;
    } cases[] = {
        {"hunts", {.purpose = attack, .goal = put("monster").id}},
        {"attacks a lord", {.purpose = attack, .goal = city}},
        {"calls to a rally", {.purpose = rally, .goal = city, .terms = {.minutes = 30}}},
        {"joins one", {.purpose = join, .rally = storm}},
        {"gathers", {.purpose = gather, .goal = put("food", 3).id}},
        {"occupies", {.purpose = occupy, .goal = put("fortress").id}, false},
        {"reinforces", {.purpose = reinforce, .goal = cityObjectOf(realm, ally).id}, false},
    };
    for (auto [what, order, comesHome] : cases) {
        order.troops = {{army.begin()->first, 1000}};
        const MapObject goal = findObject(realm, order.rally ? city : order.goal).value();
        const int64_t way = secondsTo(realm, me, {.troops = order.troops}, goal);
        const int64_t musters = order.purpose == rally ? order.terms.minutes * span::minute : 0;
        const int64_t arrival = order.rally ? arrivalOf(realm, march(storm)) : realm.now() + musters + way;
        const int64_t back = arrival + mapCtrl().getMarchFigures(order, goal).work + way;
        const auto takesBeds = [&](const auto& free) {
            const auto freeAt = [&](int64_t time) {
                change([&] { changeMarch(realm, enemy).ends = time; });
                return free();
            };
            constexpr int64_t byRounding = 3;
            return freeAt(back + byRounding) < freeAt(back - byRounding);
        };
        EXPECT_EQ(takesBeds([&] { return prospectOf(realm, me, order).beds.free; }), comesHome) << what;
        int64_t id = 0;
        change([&] { EXPECT_EQ(startMarch(realm, me, order, &id), 0) << what; });
        EXPECT_EQ(takesBeds([&] { return bedsLeftOf(realm, me); }), comesHome) << what;
        change([&] { fetchHome(realm, {&march(id)}); });
    }
}

/// An order that costs his shield is judged without it.
TEST_F(Marching, AShieldThatAnAttackEndsSavesNobody) {
    settleAbroad();
    send(stranger, {.purpose = attack, .goal = cityObjectOf(realm, me).id}, 0.1);
    change([&] { setShield(realm, me, span::day); });
    const int64_t room = hospitalRoomOf(realm, me);
    EXPECT_EQ(prospectOf(realm, me, {.purpose = attack, .goal = put("monster").id}).beds.free, room);
    EXPECT_LT(prospectOf(realm, me, {.purpose = attack, .goal = cityObjectOf(realm, stranger).id}).beds.free, room);
}

TEST_F(Marching, WhoeverIsSentToHelpIsToldWhetherHeWillFightOrComeTooLate) {
    settleAbroad();
    const MarchOrder help{.purpose = reinforce, .goal = cityObjectOf(realm, ally).id, .troops = {{army.begin()->first, 2000}}};
    const int64_t way = secondsTo(realm, me, help, cityObjectOf(realm, ally));
    const auto isAwaited = [&](bool isAttacked, bool isTooLate, double mayFall) {
        const Prospect prospect = prospectOf(realm, me, help);
        EXPECT_EQ(prospect.meetsEnemies, isAttacked);
        EXPECT_EQ(prospect.isTooLate, isTooLate);
        EXPECT_NEAR(double(prospect.beds.mayFall), mayFall, 1);
    };
    isAwaited(false, false, 2000 * cityYieldsAt);
    const auto arriveAt = [&](int64_t seconds) {
        const int64_t id = send(stranger, {.purpose = attack, .goal = help.goal}, 0.1);
        change([&] { changeMarch(realm, id).ends = realm.now() + seconds; });
    };
    arriveAt(way - 1);
    isAwaited(false, true, 2000 * cityYieldsAt);
    double standing = 1;
    for (int attacks = 1; attacks <= 3; ++attacks) {
        arriveAt(way);
        isAwaited(true, false, 2000 * (1 - (standing *= 1 - cityYieldsAt)));
    }

    // A building site is still there after the attack.
    const int64_t altar = landBuildingOf(realm, allianceIdOf(realm, me), gAllianceBuilding::ALTAR)->id;
    const int64_t raid = send(nearest(false, 1), {.purpose = attack, .goal = altar}, 0.1);
    for (const bool isSite : {false, true}) {
        if (isSite) change([&] { bringBuildingTo(realm, altar, gAllianceBuildingStatus::BUILDING); });
        change([&] { changeMarch(realm, raid).ends = realm.now() + 1; });
        const int purpose = isSite ? worldMapDefine::worldMapTipButtonType_jianzao : worldMapDefine::worldMapTipButtonType_xiefang;
        EXPECT_EQ(prospectOf(realm, me, {.purpose = purpose, .goal = altar, .troops = help.troops}).isTooLate, !isSite);
    }

    // Those who are under way by then need as many beds.
    const int64_t mayFall = prospectOf(realm, me, help).beds.mayFall;
    ASSERT_EQ(order(me, help), 0);
    EXPECT_EQ(bedsForAttacked(realm, me).mayFall, mayFall);
}

/// A rally still has its way to go when it has gathered.
TEST_F(Marching, NobodyFallsInACityThatIsStillSafeWhenTheAttackArrives) {
    const int64_t home = cityObjectOf(realm, me).id;
    const MarchRecord& raid = march(send(stranger, {.purpose = attack, .goal = home}, 0.2));
    const MarchRecord& storm = march(send(stranger, {.purpose = rally, .goal = home, .terms = {.minutes = 5}}, 0.2));
    const int64_t walks = raid.ends - realm.now(), gathers = storm.ends - realm.now();
    const struct {
        const char* what;
        const MarchRecord& attack;
        int64_t shield;
        bool isSafe;
    } cases[] = {
        {"no shield", raid, 0, false},
        {"one that ends as they arrive", raid, walks, false},
        {"one that outlasts their way", raid, walks + 1, true},
        {"one that only outlasts their gathering", storm, gathers + 1, false},
        {"one that outlasts both", storm, gathers + walks + span::minute, true},
    };
    for (const auto& [what, attack, shield, isSafe] : cases) {
        change([&] { setShield(realm, me, shield); });
        EXPECT_EQ(isAttack(realm, attack), !isSafe) << what;
    }
}

TEST_F(Marching, GuardsOfAStrongholdFallOnlyWhileItIsFoughtOver) {
    const auto isFoughtOver = [&](const StrongholdSetting& setting) {
        return stateOfStronghold(setting.level, realm.now()).status == gKingdomWarStatusType::inWar &&
               realm.kingdom<StrongholdHolds>().holds.at(setting.id).aid != allianceIdOf(realm, me);
    };
    const auto setting = std::ranges::find_if(strongholdSettings(), isFoughtOver);
    ASSERT_NE(setting, strongholdSettings().end());
    const int64_t place = realm.kingdom<StrongholdHolds>().holds.at(setting->id).object, midnight = nextTurn(Period::Day, realm.now());
    change([&] { moveCityNear(realm, me, homeKingdom, findObject(realm, place)->getTilePoint()); });
    finish(send(me, {.purpose = occupy, .goal = place}));
    const int64_t attacker = send(stranger, {.purpose = occupy, .goal = place});
    for (const int64_t early : {0, 1}) {
        change([&] { changeMarch(realm, attacker).ends = midnight - early; });
        EXPECT_EQ(bedsForAttacked(realm, me).mayFall > 0, early) << early;
    }
    change([&] { moveStageEnd(realm, changeMarch(realm, attacker), midnight + span::hour); });
    EXPECT_TRUE(WatchTower::judgeCouldWarning(attacker));
    realm.moveClock(midnight - realm.now());
    client.frames(2);
    EXPECT_FALSE(WatchTower::judgeCouldWarning(attacker)) << "it will be turned away";
    EXPECT_EQ(bedsForAttacked(realm, me).mayFall, 0);
}

TEST_F(Marching, NothingIsLostToAVanishedGoalAMovedCityOrARestart) {
    const MapObject prey = put("monster"), field = put("food", 8);
    const int64_t stamina = ownCount(gIDDef::STAMINA), hunt = send(me, {.purpose = attack, .goal = prey.id}, 0.1);
    change([&] { removeObject(realm, prey.id); });
    finish(hunt);
    EXPECT_EQ(march(hunt).ending, MarchEnding::GoalGone);
    finish(hunt);
    EXPECT_GE(ownCount(gIDDef::STAMINA), stamina);

    finish(send(me, {.purpose = gather, .goal = field.id}));
    change([&] { moveCityNear(realm, me, homeKingdom, {480, 480}); });
    EXPECT_EQ(troopsOf(realm, me), army);
    EXPECT_EQ(findObject(realm, field.id)->holder, 0);

    const int64_t id = send(me, {.purpose = gather, .goal = field.id}), arrives = march(id).ends;
    ASSERT_EQ(realm.start({.clockByHand = true}), Realm::Opening::Opened);
    realm.login(MyApp::account());
    ASSERT_TRUE(findMarch(realm, id));
    EXPECT_EQ(march(id).ends, arrives);
    pass(3 * 24 * 3600);
    EXPECT_FALSE(findMarch(realm, id));
    EXPECT_EQ(troopsOf(realm, me), army);
    EXPECT_GT(deedCount(realm, me, gDeed::GATHER), 0);
}

TEST_F(Marching, ASimulatedLordsSoldiersAreNotAtHomeAgainAtMidnightWhileTheyMarch) {
    const int64_t all = battle::countOf(troopsOf(realm, ally));
    pass(nextTurn(Period::Day, realm.now()) - realm.now() - 60);
    const int64_t power = powerOf(realm, ally);
    const int64_t help = send(ally, {.purpose = reinforce, .goal = cityObjectOf(realm, me).id});
    EXPECT_EQ(powerOf(realm, ally), power);
    pass(120);
    EXPECT_EQ(battle::countOf(troopsOf(realm, ally)) + battle::countOf(march(help).troops), all);
}

TEST_F(Marching, AnAlliancesMineServesEachMemberAndListsWhoIsThere) {
    MapObject mine = finishedBuilding(newAllianceResource(allianceIdOf(realm, me), firstAllianceResourceBid, 4));
    mine.amount = 30'000;
    change([&] { mine = putObjectNear(realm, mine, me).value(), moveCityNear(realm, ally, homeKingdom, {520, 520}); });
    const int64_t theirs = send(ally, {.purpose = gather, .goal = mine.id});
    finish(theirs);
    const int64_t mineOwn = send(me, {.purpose = gather, .goal = mine.id});  // who came first leaves him his share
    finish(mineOwn);
    ASSERT_EQ(marchesAt(realm, mine.id).size(), 2);
    const auto [speed, gathered] = mapCtrl().getSuperResCollInfo(4, mine.x, mine.y);
    EXPECT_NEAR(double(gathered), double(speed * (realm.now() - march(mineOwn).began)) / 3600, 2);

    const auto page =
        answerTo<MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE>([&](auto& map) { map.reqSuperResQueuesByIds(mine.x, mine.y, 4, {}); });
    EXPECT_EQ(page.allQueueIds, (std::vector{theirs, mineOwn}));

    const int64_t last = march(theirs).ends < march(mineOwn).ends ? mineOwn : theirs;
    EXPECT_EQ(answerTo<MESSAGE_ALLIANCE_BUILD_INFOLIST_DEL>([&](auto&) { pass(3600); }).data, last);
    EXPECT_EQ(deedCount(realm, me, gDeed::GATHER), mine.amount);
}

TEST_F(Marching, ScreensAreToldWhoStandsWhere) {
    MapObject place = put("fortress");
    place.classId = 77;
    change([&] { updateObject(realm, place); });
    const MapObject home = cityObjectOf(realm, me);
    const int64_t help = send(ally, {.purpose = reinforce, .goal = home.id}, 0.1);
    finish(help);
    const int64_t guard = send(me, {.purpose = occupy, .goal = place.id});
    finish(guard);

    const auto room = answerTo<MESSAGE_WORLD_MAP_ARMYHELP_REQDATA>([&](auto& map) { map.reqArmyHelpNum(me, 0); }).data.value();
    EXPECT_EQ(std::pair(room.curNum, room.maxNum), std::pair(battle::countOf(march(help).troops), embassyRoomOf(realm, me)));
    EXPECT_EQ(answerTo<MESSAGE_WORLD_MAP_ARMYHELP_REQDATA>([&](auto& map) { map.reqArmyHelpNum(stranger, 0); }).err,
              marchErrors::notAllied);
    EXPECT_EQ(answerTo<MESSAGE_REINFORCEMENTS_ADD>([](auto& map) { map.reqArmyHelpList(); }).data.at(0).uid, ally);
    const auto garrison = answerTo<MESSAGE_SERVER_WORLD_MAP_REQUEST_OBJECT_INFO>(
        [&](auto& map) { map.reqMapObjInfo(place.x, place.y, place.id, homeKingdom); });
    EXPECT_EQ(garrison.build.value().guards.at(0).id, guard);
    const auto owner =
        answerTo<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK>([&](auto& map) { map.getPlaceOwnerInfo(place.x, place.y); });
    EXPECT_EQ(owner.retdata.uid, me);
    const auto ownerOfSite =
        answerTo<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK>([&](auto& map) { map.reqPlaceOwnerInfo(homeKingdom, place.classId); });
    EXPECT_EQ(ownerOfSite.retdata.uid, me);
    const auto guards = answerTo<MESSAGE_WORLD_MAP_ARMYHELP_REQDATA>([&](auto& map) { map.reqArmyHelpNum(0, place.id); }).data.value();
    EXPECT_EQ(std::pair(guards.curNum, guards.maxNum),
              std::pair(battle::countOf(march(guard).troops), roomInPlace(realm, *findObject(realm, place.id))));
    const auto allies = answerTo<MESSAGE_SERVER_WORLD_RESOURCE_MAP_MEMBERS>([](auto& map) { map.reqAllianceMember({}); });
    EXPECT_EQ(allies.data.value().at(me), (Tile{home.x + 1, home.y + 1}));

    const int64_t gone = send(nearest(true, 1), {.purpose = reinforce, .goal = home.id}, 0.1);
    ASSERT_EQ(recall(me, gone), 0);
    answerTo<MESSAGE_REINFORCEMENTS_SUB>([&](auto& map) { map.reqBackAllQueue({gone, help, guard}); });
    EXPECT_EQ(std::pair(march(help).stage, march(guard).stage), std::pair(Stage::Back, Stage::Back));
}

TEST_F(Marching, WhoComesHomeFromAWarDoesNotStandOnTheCityThatTookHisTile) {
    const Tile home = tileOf(realm, me);
    change([&] {
        enterWarMap(realm, me, {gPlayerBattleGround::PYRAMID}, GAME_KINGDOM_ID_ASSIGN::PYRAMID.START, {70, 70});
        moveCity(realm, stranger, {homeKingdom, home});
        leaveWarMap(realm, me);
    });
    EXPECT_FALSE(cityObjectOf(realm, me).area().overlaps(cityObjectOf(realm, stranger).area()));
}

int64_t playersDead = 0;
const FightListener countPlayersDead([](Realm& realm, const Fought& fought) {
    for (const auto* side : {&fought.result.attackers, &fought.result.defenders})
        for (const battle::Outcome& outcome : *side)
            if (outcome.owner == realm.uid()) playersDead += battle::countOf(outcome.dead);
});

/// Whatever can befall marches, in any order.
struct MarchingAtRandom : Marching {
    Dice dice{7, "marches"};
    int started = 0;

    void sendSomewhere(Uid lord) {
        const CityPlace city = cityPlaceOf(realm, me);
        const MapObject goal = dice.pick(objectsIn(realm, city.mapId, TileArea{city.tile, city.tile}.grown(9)));
        const Marches rallies = marchesThat(realm, [](const MarchRecord& each) { return each.stage == Stage::Mustering; });
        std::vector<int> purposes(worldMapDefine::worldMapTipButtonType_zhanling);
        std::iota(purposes.begin(), purposes.end(), 1);
        dice.shuffle(purposes);
        for (const int purpose : purposes) {
            const MarchOrder wish{.purpose = purpose, .goal = goal.id, .rally = rallies.empty() ? 0 : rallies.front()->id};
            if (!sendBestTroops(realm, lord, wish, lord == me && dice.chance(0.3) ? 1 : 0.05)) return void(started += lord == me);
        }
    }
    void befall(const MarchRecord& march) {
        const int64_t id = march.id, goal = march.goal.id;
        const ItemId item = dice.pick(std::vector<ItemId>{500101, 500102, 500202});
        const int64_t what = dice.roll(1, 4);
        if (what == 1) recallMarch(realm, dice.chance(0.5) ? me : march.lord, id);
        else if (what == 2) gain(realm, march.lord, {{item, 1}}), useMarchItem(realm, march.lord, id, item);
        else if (what == 3) removeObject(realm, goal);
        else if (march.goal.holder) moveCityNear(realm, march.goal.holder, homeKingdom, {500, 500});
    }
    void act() {
        constexpr int64_t battlefield = GAME_KINGDOM_ID_ASSIGN::PYRAMID.START;
        const Marches all = marchesThat(realm, [](auto&) { return true; });
        const int64_t what = dice.roll(1, 40), aid = allianceIdOf(realm, me);
        if (what <= 12) gain(realm, me, {{gIDDef::STAMINA, 20}}), sendSomewhere(me);
        else if (what <= 24) sendSomewhere(nearest(dice.chance(0.5), size_t(dice.roll(0, 3))));
        else if (what <= 33 && !all.empty()) befall(*dice.pick(all));
        else if (what == 34) putObjectNear(realm, newMapObject(gMapObjTypeDef::mapObjTypeFortress), me);
        else if (what == 35) putObjectNear(realm, newAllianceResource(aid, firstAllianceResourceBid, 1), me);
        else if (what == 36) putObjectNear(realm, newMapObject(gMapObjTypeDef::mapObjTypeBoss, gBossType::boss), me);
        else if (what == 37 && dice.chance(0.3)) enterWarMap(realm, me, {gPlayerBattleGround::PYRAMID}, battlefield, {70, 70});
        else if (what == 38) clearMap(realm, battlefield), leaveWarMap(realm, me);
        else if (what == 39) leaveWarMap(realm, me);
    }
    /// So that nobody dies for want of a bed.
    void heal() {
        changeTroops(realm, me, std::exchange(realm.of<Army>(me).wounded, {}));
        for (auto& [war, wounded] : realm.of<WarHospitals>(me).wounded) changeTroops(realm, me, std::exchange(wounded, {}));
        changeTroops(realm, me, {{army.begin()->first, std::exchange(playersDead, 0)}});
    }
    void expectAllAccountedFor() const {
        int64_t soldiers = battle::countOf(troopsOf(realm, me));
        std::map<int64_t, int> heroesOut;
        for (const MarchRecord* own : marchesOf(realm, me)) {
            soldiers += battle::countOf(own->troops) + battle::countOf(own->wounded);
            for (const auto& hero : own->heroes) ++heroesOut[hero.heroID];
        }
        EXPECT_EQ(soldiers, battle::countOf(army));
        for (const Hero& hero : heroesOf(realm, me)) EXPECT_EQ(heroesOut[hero.id], !isAtHome(realm, me, hero.id));
        for (const MarchRecord* each : marchesThat(realm, [](auto&) { return true; })) {
            EXPECT_TRUE(!each->ends || each->ends >= realm.now());
            EXPECT_TRUE(!each->rally || findMarch(realm, each->rally));
            EXPECT_TRUE(each->stage != Stage::AtWork || findObject(realm, each->goal.id));
        }
        for (const MapObject& field : savedObjectsIn(realm, homeKingdom, {{450, 450}, {550, 550}}))
            EXPECT_TRUE(field.type != gMapObjTypeDef::mapObjTypeResource || marchesAt(realm, field.id).size() == (field.holder != 0));
    }
};

TEST_F(MarchingAtRandom, NoSoldierOrHeroIsLostOrDoubled) {
    playersDead = 0;
    for (int turn = 1; turn <= 1500 && !HasFailure(); ++turn) {
        SCOPED_TRACE(turn);
        change([&] { act(); });
        realm.moveClock(turn % 100 ? dice.roll(0, 40) : 5 * span::hour);
        if (turn % 250 == 1) {
            ASSERT_EQ(realm.start({.clockByHand = true}), Realm::Opening::Opened);
            realm.login(MyApp::account());
        }
        client.frames(1);
        change([&] { heal(); });
        expectAllAccountedFor();
    }
    EXPECT_GT(started, 60);
}

TEST_F(Marching, ASpeedUpShortensTheRestWithoutAJump) {
    constexpr ItemId half = 500202;
    const int64_t id = send(me, {.purpose = reinforce, .goal = cityObjectOf(realm, nearest(true, 3)).id});
    pass(5);
    const double now = double(realm.now());
    const MapPlace before = march(id).placeAt(now);
    const int64_t left = march(id).ends - realm.now();
    const auto use = [&](Uid lord) { return realm.perform("test", [&](Realm&) { return useMarchItem(realm, lord, id, half); }); };
    EXPECT_EQ(use(me), gErrDef::Err_ITEM_IS_NOT_ENOUGH);
    EXPECT_EQ(use(stranger), gErrDef::ERR_NO_PERMISSION);
    change([&] { gain(realm, me, {{half, 1}}); });
    ASSERT_EQ(use(me), 0);
    EXPECT_EQ(march(id).ends - realm.now(), left / 2);
    EXPECT_NEAR(march(id).placeAt(now).x, before.x, 1e-9);
    finish(id);
    EXPECT_EQ(march(id).stage, Stage::AtWork);
}

TEST_F(Marching, NobodyHastensToAShieldThatOutlastsTheWay) {
    constexpr ItemId half = 500202;
    const int64_t id = send(me, {.purpose = attack, .goal = cityObjectOf(realm, stranger).id});
    const int64_t way = march(id).ends - realm.now();
    for (const auto& [shield, refusal] : {std::pair(way, ErrCode{0}), {way + 1, marchErrors::shielded}}) {
        change([&] { setShield(realm, stranger, shield); });
        EXPECT_EQ(checkMarchItem(realm, me, march(id), half), refusal) << shield;
    }
}

TEST_F(Marching, NobodyJoinsARallyAgainstAShieldThatOutlastsItsWay) {
    const int64_t leader = send(ally, {.purpose = rally, .goal = cityObjectOf(realm, stranger).id});
    const int64_t way = arrivalOf(realm, march(leader)) - realm.now();
    for (const auto& [shield, refusal] : {std::pair(way, ErrCode{0}), {way + 1, marchErrors::shielded}}) {
        change([&] { setShield(realm, stranger, shield); });
        EXPECT_EQ(planMarch(realm, me, {.purpose = join, .rally = leader}).refusal, refusal) << shield;
    }
}

TEST_F(Marching, ARallyLeavesWithThoseWhoCameAndAllGoHome) {
    const Uid late = nearest(true, 1);
    change([&] { moveCityNear(realm, ally, homeKingdom, tileOf(realm, me)), moveCityNear(realm, late, homeKingdom, {100, 100}); });
    const TroopCounts alliesArmy = troopsOf(realm, ally), latesArmy = troopsOf(realm, late);
    const MapObject boss = put("scorpionKing");
    const int64_t leader = send(me, {.purpose = rally, .goal = boss.id, .terms = {.barredClasses = {2}}});
    const auto rider = std::ranges::find_if(alliesArmy, [](const auto& kind) { return kind.first % 1000 / 100 == 5; });
    EXPECT_EQ(order(ally, {.purpose = join, .rally = leader, .troops = {{rider->first, 1}}}), marchErrors::barred);
    EXPECT_EQ(order(stranger, {.purpose = join, .rally = leader}), marchErrors::notAllied);
    const int64_t member = send(ally, {.purpose = join, .rally = leader}, 0.2),
                  straggler = send(late, {.purpose = join, .rally = leader}, 0.1);
    EXPECT_EQ(order(ally, {.purpose = join, .rally = leader}), marchErrors::alreadyThere);
    EXPECT_EQ(recall(ally, leader), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(realm.perform("test", [&](Realm&) { return quitAlliance(realm, me); }), allianceErrors::troopsOut);

    finish(leader);
    EXPECT_EQ(march(member).stage, Stage::Carried);
    EXPECT_EQ(march(straggler).ending, MarchEnding::Late);
    finish(leader);
    EXPECT_FALSE(findObject(realm, boss.id));
    EXPECT_EQ(march(member).stage, Stage::Back);
    EXPECT_EQ(march(member).way.from, MapPlace::middleOf(boss.area()));
    EXPECT_FALSE(march(member).load.empty());
    const int64_t wounded = battle::countOf(march(leader).wounded);
    EXPECT_EQ(battle::countOf(realm.read<Army>(me).wounded), 0);
    pass(1200);
    EXPECT_EQ(battle::countOf(realm.read<Army>(me).wounded), wounded);
    EXPECT_EQ(battle::countOf(troopsOf(realm, me)) + wounded, battle::countOf(army));
    EXPECT_EQ(troopsOf(realm, late), latesArmy);
}

TEST_F(Marching, WhoeverIsCarriedHomeTakesOneBedOfThoseWhoFallMeanwhile) {
    settleAbroad();
    const Uid strong = std::ranges::max(lordsNear(realm, me, 900), {}, [&](Uid lord) {
        return areAllies(realm, lord, me) || isShielded(realm, lord) ? 0 : castleLevelOf(realm, lord);
    });
    const int64_t gatherers = send(me, {.purpose = gather, .goal = put("food", 8).id}, 0.1);
    change([&] { changeMarch(realm, gatherers).wounded = {{army.begin()->first, hospitalRoomOf(realm, me) - 100}}; });
    EXPECT_EQ(hospitalRoomOf(realm, me), 100);
    const int64_t raid = send(me, {.purpose = attack, .goal = cityObjectOf(realm, strong).id});
    finish(raid);
    EXPECT_EQ(march(raid).ending, MarchEnding::Defeat);
    EXPECT_EQ(battle::countOf(march(raid).wounded), 100);
}

TEST_F(Marching, ReinforcementsFitTheEmbassyFightAndLeaveWithTheAlliance) {
    const int64_t city = cityObjectOf(realm, me).id, help = send(ally, {.purpose = reinforce, .goal = city});
    const int64_t helpers = soldiersIn(helpersOf(realm, city));
    EXPECT_EQ(planMarch(realm, nearest(true, 1), {.purpose = reinforce, .goal = city}).room, embassyRoomOf(realm, me) - helpers);
    finish(help);
    client.open("reinforcementsView");
    client.wait(1);
    EXPECT_TRUE(client.sees("text:" + formatnumberthousands(helpers) + "/"));
    finish(send(stranger, {.purpose = attack, .goal = city}, 0.3));
    EXPECT_EQ(march(help).ending, MarchEnding::Held);
    const int64_t left = soldiersIn(marchesAt(realm, city));
    EXPECT_LT(left, helpers);
    client.wait(1);
    EXPECT_TRUE(client.sees("text:" + formatnumberthousands(left) + "/")) << "the screen counts whom the attack has left";
    change([&] { removeMember(realm, me); });
    EXPECT_EQ(march(help).stage, Stage::Back);
}

TEST_F(Marching, APlaceBelongsToItsLastVictor) {
    const MapObject place = put("fortress");
    const int64_t first = send(stranger, {.purpose = occupy, .goal = place.id}, 0.01);
    finish(first);
    EXPECT_EQ(findObject(realm, place.id)->holder, stranger);
    change([&] { setShield(realm, me, 600); });
    const int64_t second = send(me, {.purpose = occupy, .goal = place.id});
    EXPECT_FALSE(isShielded(realm, me));
    finish(second);
    EXPECT_EQ(march(first).stage, Stage::Back);
    EXPECT_EQ(recall(me, second), 0);
    EXPECT_EQ(findObject(realm, place.id)->aid, allianceIdOf(realm, me));
}

TEST_F(Marching, WhoDrivesOffAGathererTakesOverHisField) {
    settleAbroad();
    const MapObject field = put("wood", 8);
    const int64_t theirs = send(stranger, {.purpose = gather, .goal = field.id}, 0.05);
    finish(theirs);
    const int64_t mine = send(me, {.purpose = attack, .goal = field.id});
    finish(mine);
    EXPECT_EQ(march(theirs).ending, MarchEnding::Fell);
    EXPECT_EQ(march(mine).stage, Stage::AtWork);
    EXPECT_EQ(findObject(realm, field.id)->holder, me);
    const int64_t carriedOff = march(theirs).load.empty() ? 0 : march(theirs).load.front().count;
    EXPECT_EQ(findObject(realm, field.id)->amount + carriedOff, field.amount);
}

TEST_F(Marching, AVictorCarriesOffWhatTheCityLosesAndAShieldTurnsHimBack) {
    const int64_t city = cityObjectOf(realm, me).id, wood = ownCount(gIDDef::WOOD);
    const int64_t raid = send(stranger, {.purpose = attack, .goal = city});
    change([&] {
        TroopCounts all = troopsOf(realm, me);
        for (auto& [id, count] : all) count = -count;
        changeTroops(realm, me, all);
    });
    finish(raid);
    const auto plunder = std::ranges::find(march(raid).load, gIDDef::WOOD, &ItemStack::id);
    ASSERT_NE(plunder, march(raid).load.end());
    EXPECT_EQ(ownCount(gIDDef::WOOD) + plunder->count, wood);
    finish(raid);

    const int64_t second = send(stranger, {.purpose = attack, .goal = city});
    change([&] { setShield(realm, me, 3600); });
    finish(second);
    EXPECT_EQ(march(second).ending, MarchEnding::Shielded);
}

TEST_F(Marching, AVictorFindsAllThatIsNotProtectedAndOnlyThenTheAllianceReadsOfPlunder) {
    const Uid another = nearest(false, 1);
    const std::vector<ItemStack> wood{{gIDDef::WOOD, 60'000}};
    const struct {
        Uid raider, victim;
        std::vector<ItemStack> open;
    } raids[] = {{me, stranger, wood}, {another, me, {}}, {another, me, wood}};
    for (const auto& [raider, victim, open] : raids) {
        const auto linesOfPlunder = [&, aid = allianceIdOf(realm, victim)] {
            return std::ranges::count(allianceLogOf(realm, aid), gALogType::CITY_PLUNDER, &AllianceLog::tp);
        };
        const int64_t raid = send(raider, {.purpose = attack, .goal = cityObjectOf(realm, victim).id});
        change([&] {
            TroopCounts all = troopsOf(realm, victim);
            for (auto& [id, count] : all) count = -count;
            changeTroops(realm, victim, all);
            gain(realm, victim, unprotectedStockOf(realm, victim), -1);
            gain(realm, victim, {{gIDDef::WOOD, protectedStockOf(realm, victim) - countOf(realm, victim, gIDDef::WOOD)}});
            gain(realm, victim, open);
        });
        const auto before = linesOfPlunder();
        finish(raid);
        EXPECT_EQ(march(raid).load, open);
        EXPECT_EQ(linesOfPlunder() - before, !open.empty());
        change([&] { fetchHome(realm, {&march(raid)}); });
    }
}

TEST_F(Marching, ScoutsAreFasterThanCaravansAndDesertMistTurnsThemBack) {
    int64_t id = 0, caravan = 0;
    change([&] {
        moveCityNear(realm, stranger, homeKingdom, {tileOf(realm, me).x + 60, tileOf(realm, me).y});
        const MapObject city = cityObjectOf(realm, me);
        id = launchMarch(realm, {.lord = stranger, .purpose = worldMapDefine::worldMapTipButtonType_zhencha, .goal = city});
        caravan = launchMarch(realm, {.lord = stranger, .purpose = worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu, .goal = city});
    });
    const auto seconds = [&](int64_t each) { return double(march(each).ends - march(each).began); };
    EXPECT_NEAR(seconds(caravan) / seconds(id), double(gScoutMoveSpeed) / gResourceHelpMoveSpeed, 0.1);
    EXPECT_EQ(march(id).stage, Stage::Out);
    change([&] { startBuff(realm, buffFrom(5013, gBuffSource::CITY)); });
    EXPECT_EQ(march(id).stage, Stage::Back);
}

TEST_F(Marching, SealedGoodsStayWhereTheyAreAndAreSpentLast) {
    const auto food = [&](ItemId id, int64_t count) { change([&] { gain(realm, me, {{id, count}}); }); };
    food(gIDDef::FOOD_SAFE, 5000);
    EXPECT_EQ(sealedOf(realm, me, gIDDef::FOOD), 5000);
    food(gIDDef::FOOD, 4000 - countOf(realm, me, gIDDef::FOOD));
    EXPECT_EQ(sealedOf(realm, me, gIDDef::FOOD), 4000);
    food(gIDDef::FOOD, 100'000);
    EXPECT_EQ(sealedOf(realm, me, gIDDef::FOOD), 4000);
}

TEST_F(Marching, ResourcesArriveLessTheTax) {
    const int64_t iron = ownCount(gIDDef::IRON), alliesIron = countOf(realm, ally, gIDDef::IRON);
    MarchOrder caravan{.purpose = worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu, .goal = cityObjectOf(realm, ally).id};
    caravan.resources = {{gIDDef::IRON, marketLoadOf(realm, me) / 6 + 1}};
    EXPECT_EQ(order(me, caravan), marchErrors::tooHeavy);
    caravan.resources = {{gIDDef::IRON, 1000}};
    ASSERT_EQ(order(me, caravan), 0);
    const int64_t id = marchesOf(realm, me).front()->id;
    finish(id);
    EXPECT_EQ(deedCount(realm, me, gDeed::TRANSPORT), 1000) << "before it is home again";
    finish(id);
    EXPECT_EQ(ownCount(gIDDef::IRON), iron - 1000);
    EXPECT_GT(marketTaxOf(realm, me), 0);
    EXPECT_EQ(countOf(realm, ally, gIDDef::IRON), alliesIron + 1000 - marketTaxOf(realm, me));
}

TEST_F(Marching, OnlyWhatACaravanBringsIsNews) {
    int told = 0;
    const auto listener = engine::create<engine::Node>();
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_REPORT>(listener.get(), [&](auto& report) { told += report.ending == MarchEnding::Received; });
    MarchOrder caravan{.purpose = worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu, .goal = cityObjectOf(realm, me).id};
    caravan.resources = {{gIDDef::FOOD, 1000}};
    std::vector<ItemStack> share{{gIDDef::FOOD, leftToReceive(realm, me).at(gIDDef::FOOD)}};
    for (int i = 0; i < 2; ++i) {  // before the second comes he has had his share of the day
        change([&] { gain(realm, ally, caravan.resources); });
        ASSERT_EQ(order(ally, caravan), 0);
        const int64_t id = marchesOf(realm, ally).back()->id;
        finish(id), finish(id);
        change([&] { receiveAid(realm, me, share, 0); });
    }
    EXPECT_EQ(told, 1);
    VeskDRemoveMessageByTarget(listener->id());
}

TEST_F(Marching, TheFightForAPlaceIsCountedOnce) {
    using enum MarchEnding;
    for (const int64_t fallenBefore : {0, 3, 9})
        change([&] {
            reportMarch(realm, me, {.ending = Defeat, .losses = {.wounded = fallenBefore}});
            reportMarch(realm, me, {.ending = Victory, .losses = {.wounded = 5}});
            reportMarch(realm, me, {.ending = Taken, .losses = {.wounded = 5}, .other = stranger});
            const MarchNews news = realm.read<MarchNews>(me);
            EXPECT_EQ(news.report.ending, fallenBefore > 5 ? Defeat : Taken);
            EXPECT_EQ(news.report.losses.wounded + news.elsewhere.wounded, fallenBefore + 5);
            realm.drop<MarchNews>(me);
        });
}

TEST_F(Marching, TheWoundedOfAllWhoComeHomeAreTold) {
    change([&] {
        for (const int64_t wounded : {5, 0, 3}) reportMarch(realm, me, {.losses = {.wounded = wounded}, .isHome = true});
    });
    EXPECT_EQ(realm.read<MarchNews>(me).report.losses.wounded, 8);
}

TEST_F(Marching, ALordAttacksAloneOrInARallyOrLeavesIt) {
    const MarchTroops best = bestTroopsOf(realm, stranger, marchCapacityOf(realm, stranger));
    change([&] {
        for (const Uid lord : membersOf(realm, allianceIdOf(realm, stranger)))
            if (lord != stranger) moveCityNear(realm, lord, homeKingdom, tileOf(realm, stranger));
    });
    using Sent = std::vector<int>;
    const std::pair<double, Sent> cases[] = {{0.5, {attack}}, {1.7, {rally, join, join}}, {30, {}}};  // defenders for each of his
    for (const auto& [share, expected] : cases) {
        change([&] {
            TroopCounts defenders;
            for (const auto& [id, count] : troopsOf(realm, me)) defenders[id] = -count;
            for (const auto& [id, count] : best) defenders[id] += int64_t(share * double(count));
            changeTroops(realm, me, defenders);
            attackToWin(realm, stranger, cityObjectOf(realm, me), attack);
        });
        const Marches marches = marchesThat(realm, [](const MarchRecord&) { return true; });
        Sent sent;
        for (const MarchRecord* each : marches) sent.push_back(each->purpose);
        EXPECT_EQ(sent, expected) << share;
        change([&] {
            for (const MarchRecord* each : marches) finishStage(realm, each->id);
        });
        pass(60);
    }
}

TEST_F(Marching, ARallyHoldsSoManyMarchesAndItsLeaderRulesIt) {
    const MapObject boss = put("scorpionKing");
    change([&] {
        for (const Uid lord : membersOf(realm, allianceIdOf(realm, me)))
            if (lord != me) moveCityNear(realm, lord, homeKingdom, tileOf(realm, me));
    });
    const int64_t leader = send(me, {.purpose = rally, .goal = boss.id, .terms = {.forbidsSpeedUps = true}});
    const int places = rallySizeOf(realm, allianceIdOf(realm, me)) - 1;
    change([&] { EXPECT_EQ(callAlliesTo(realm, march(leader), places + 1), places); });
    EXPECT_EQ(planMarch(realm, ally, {.purpose = join, .rally = leader}).refusal, marchErrors::rallyFull);
    const Marches members = membersOfRally(realm, leader);
    const auto& [first, second] = std::pair(*members.at(0), *members.at(1));
    EXPECT_EQ(checkRecall(realm, second.lord, first), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(realm.perform("test", [&](Realm&) { return forbidSpeedUps(realm, first.lord, leader, false); }), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(checkMarchItem(realm, second.lord, first, 500201), marchErrors::noSpeedUp);
    EXPECT_EQ(checkMarchItem(realm, me, first, 500201), 0);
    EXPECT_EQ(checkMarchItem(realm, me, first, 311701), gErrDef::ERR_ITEM_INVALID) << "it is for the seasonal war";
    EXPECT_EQ(recall(me, first.id), 0);
    EXPECT_EQ(march(first.id).ending, MarchEnding::SentHome);
}

TEST_F(Marching, AlliesMostlyGatherARallyAndJoinThePlayersWithinAMinute) {
    client.command("habits rally joinRally reinforce");
    constexpr int looks = 120;
    int gathering = 0, withTerms = 0, openToHim = 0;
    for (int look = 0; look < looks; ++look) {
        pass(60);
        const Marches open = marchesThat(realm, [](auto& each) { return each.stage == Stage::Mustering; });
        gathering += !open.empty();
        openToHim += std::ranges::any_of(
            open, [&](const MarchRecord* each) { return !planMarch(realm, me, {.purpose = join, .rally = each->id}).refusal; });
        for (const MarchRecord* each : open)
            withTerms += each->terms.forbidsSpeedUps || each->terms.lowestLevel || !each->terms.barredClasses.empty();
    }
    EXPECT_GT(gathering, looks / 2);
    EXPECT_EQ(openToHim, gathering);
    EXPECT_GT(withTerms, looks / 4);
    const int64_t own = send(me, {.purpose = rally, .goal = put("scorpionKing").id});
    pass(60);
    EXPECT_FALSE(membersOfRally(realm, own).empty());
}

TEST_F(Marching, WhoeverIsOnHisWayAgainstANewAllyTurnsBack) {
    const std::string abbr = findAlliance(realm, allianceIdOf(realm, ally))->abbr;
    client.command("cheat alliance none");
    change([&] { moveCityNear(realm, ally, homeKingdom, tileOf(realm, me)); });
    const int64_t own = send(me, {.purpose = attack, .goal = cityObjectOf(realm, ally).id}, 0.1),
                  theirs = send(ally, {.purpose = attack, .goal = cityObjectOf(realm, me).id}, 0.1),
                  strangers = send(stranger, {.purpose = attack, .goal = cityObjectOf(realm, me).id}, 0.1),
                  gatherers = send(me, {.purpose = gather, .goal = put("food").id}, 0.1);
    client.command("cheat alliance " + abbr);
    for (const int64_t id : {own, theirs}) EXPECT_EQ(march(id).ending, MarchEnding::Allied);
    for (const int64_t id : {strangers, gatherers}) EXPECT_EQ(march(id).stage, Stage::Out);
}

TEST_F(Marching, WhoeverAttacksALordThatJoinsHisAllianceReadsSo) {
    const int64_t own = send(me, {.purpose = attack, .goal = cityObjectOf(realm, stranger).id}, 0.1);
    change([&] {
        if (allianceIdOf(realm, stranger)) removeMember(realm, stranger);
        addMember(realm, allianceIdOf(realm, me), stranger);
    });
    EXPECT_EQ(march(own).stage, Stage::Back);
    EXPECT_EQ(realm.read<MarchNews>(me).report.ending, MarchEnding::Allied);
}

TEST_F(Marching, WhoeverIsOnHisWayToHelpALordWhoLeavesTheAllianceTurnsBack) {
    const int64_t city = cityObjectOf(realm, ally).id, help = send(me, {.purpose = reinforce, .goal = city}, 0.1),
                  raid = send(stranger, {.purpose = attack, .goal = city}, 0.1);
    change([&] { removeMember(realm, ally); });
    EXPECT_EQ(march(help).ending, MarchEnding::SentHome);
    EXPECT_EQ(march(raid).stage, Stage::Out);
}

TEST_F(Marching, NearThePlayerSomethingNearlyAlwaysMoves) {
    client.command("habits hunt gather attack rally joinRally reinforce");
    constexpr int looks = 240;
    const Tile home = tileOf(realm, me);
    int moving = 0;
    std::set<int> purposes;
    for (int look = 0; look < looks; ++look) {
        pass(30);
        moving += !mapCtrl().getMovingMarches(homeKingdom, TileArea{home, home}.grown(20)).empty();
        for (const MarchRecord* each : marchesThat(realm, [](auto&) { return true; })) purposes.insert(each->purpose);
    }
    EXPECT_GT(moving, looks * 4 / 5);
    EXPECT_EQ(purposes, (std::set{attack, rally, join, reinforce, gather}));
}
}  // namespace
