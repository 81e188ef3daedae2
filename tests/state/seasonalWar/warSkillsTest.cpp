#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/army/hospitals.h"
#include "state/battle/battle.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalWar/warSkills.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace ATLANTIS_WAR_SKILL_TYPE;

namespace {
constexpr int64_t soldiers = 1000;
Realm& realm() { return Realm::running(); }
Uid player() { return realm().uid(); }
ItemId bestSoldier() { return bestTroopsOf(realm(), player(), 1).begin()->first; }

/// Those who get through the fight against as many soldiers.
double survivors() {
    battle::Battle fight{.attackers = {{.owner = player(), .troops = {{bestSoldier(), soldiers}}, .effects = effectsOf(realm(), player())}},
                         .defenders = {{.troops = {{bestSoldier(), soldiers}}}}};
    return double(battle::countOf(battle::decide(fight).of(player()).survivors));
}
double pace() {
    const MarchWay way = MarchWay::between(seasonalBattleMap, {10, 10}, {300, 10});
    return 1 / double(MarchBonus(realm(), player()).secondsFor(way, {{bestSoldier(), soldiers}}, 0));
}
double healingPace() { return 1 / healingTimeOf(hospitalOf(realm(), player()), {{bestSoldier(), soldiers}}); }
double rallyRoom() { return double(rallyRoomOf(realm(), player())); }
double inTheCity() { return double(battle::countOf(troopsOf(realm(), player()))); }
double onTheWay() {
    return -double(marchesThat(realm(), [](const MarchRecord& march) { return march.stage == MarchRecord::Stage::Out; }).size());
}

/// What the player feels of a skill of that type: it is more afterwards.
struct Case {
    int type;
    double (*felt)();
};
constexpr Case cases[] = {{AREA_TROOP_ATTACK_BOOST, survivors},
                          {AREA_TROOP_DEFENSE_BOOST, survivors},
                          {AREA_TROOP_HP_BOOST, survivors},
                          {AREA_TROOP_DAMAGE_BOOST, survivors},
                          {AREA_MARCH_SPEED_BOOST, pace},
                          {AREA_CURE_SOLDIER_SPEED_BOOST, healingPace},
                          {AREA_HALLOFWAR_ARMY_UP, rallyRoom},
                          {GET_MAX_LV_ARMY, inTheCity},
                          {IMMEDIATELY_CURE_MAX_LV_ARMY, inTheCity},
                          {QUEUE_IMMEDIATELY_ARRIVE, onTheWay},
                          {MASS_SLAVE_IMMEDIATELY_ARRIVE, onTheWay}};
}  // namespace

TEST(WarSkills, EachIsFeltAndThoseThatLastStandAmongTheCitysBoosts) {
    TestClient client;
    for (const char* cheat :
         {"cheat city 120", "cheat vip 8", "cheat army", "cheat season battle", "cheat warClass admin", "cheat seasonalStage 2"})
        client.command(cheat);
    const auto perform = [](const std::function<ErrCode()>& rule) { return realm().perform("test", [&](Realm&) { return rule(); }); };
    ASSERT_EQ(perform([] { return enterSeasonalBattle(realm(), player()); }), 0);
    client.wait(5);  // until he is there
    const auto march = [&](int purpose) {
        const int64_t boss = atlantisMap::bossOf(*VeskDGetCtrl<atlantisWarCtrl>().getSelfCamp(), gBossType::atlantisWarWlyn)->id;
        const auto goal = objectAt(realm(), seasonalBattleMap, atlantisMap::tileOf(*atlantisMap::findBuild(boss)));
        return perform([&] { return sendBestTroops(realm(), player(), {.purpose = purpose, .goal = goal.value().id}, 0.1); });
    };
    // His rally is joined by an ally who is there too.
    for (const Uid lord : lordsIn(realm(), seasonalBattleMap, {0, 0}, {399, 399}))
        if (lord != player() && battleCampOf(realm(), lord) == battleCampOf(realm(), player()))
            client.command("cheat alliance " + findAlliance(realm(), allianceIdOf(realm(), lord))->abbr + " 5");
    for (const AtlantisSkill& skill : atlantisSkills()) {
        SCOPED_TRACE(i18n(skill.name));
        const auto each = std::ranges::find(cases, skill.type, &Case::type);
        ASSERT_NE(each, std::end(cases));
        if (skill.type == IMMEDIATELY_CURE_MAX_LV_ARMY) client.command("cheat wound 100");
        if (skill.type == QUEUE_IMMEDIATELY_ARRIVE) ASSERT_EQ(march(worldMapDefine::worldMapTipButtonType_gongji), 0);
        if (skill.type == MASS_SLAVE_IMMEDIATELY_ARRIVE) {
            ASSERT_EQ(march(worldMapDefine::worldMapTipButtonType_jijie), 0);
            client.command("cheat joinRally 1");
        }
        client.command("cheat warSkill 1 " + std::to_string(skill.skillID));
        const double before = each->felt();
        ASSERT_EQ(perform([] { return useWarSkill(realm(), player(), 1); }), 0);
        EXPECT_GT(each->felt(), before);

        const std::string says = i18n(skill.describe);
        if (skill.value) EXPECT_NE(says.find(formatnumberthousands(skill.value)), says.npos) << says;
        if (!skill.time) continue;
        client.open("citybuffView");
        client.wait(0.5f);
        client.tap("key:buff_title_01");
        client.wait(0.5f);
        EXPECT_TRUE(client.sees("key:" + skill.name));
        client.command("back");
        perform([] { return changeWarSkills(realm(), player()).used.clear(), 0; });  // the next one stands first
    }
}
