#include "state/kingdom/effectsInForce.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "state/alliance/science/sciences.h"
#include "state/army/army.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/army/hospitals.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/developer/virtualBuff.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/periods.h"
#include "state/masteries/masteries.h"
#include "state/research/researchRules.h"
#include "state/research/technologies.h"
#include "state/research/technologyCtrl.h"
#include "state/research/technologyltCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/limits.h"

// Whatever changes what he has in bonuses, and its end, reaches those that go on by them: at its own time, also in an absence.

namespace {
std::vector<int64_t> timesOfChange;
const AfterChange<EffectsInForce> noteTheTime([](Realm& realm, int64_t) { timesOfChange.push_back(realm.now()); });

/// How a source of effects comes to give something else.
struct Begins {
    std::string_view file;              // where the source is written
    std::vector<const char*> commands;  // the last of them begins it
    int64_t lasts = 0;                  // 0: for ever
};
using span::hour;
const Begins cases[] = {
    {"science/donors.cpp", {"clock 120000"}, span::day},  // from Sunday to Tuesday
    {"city/buffCtrl.cpp", {"cheat shield me 3600"}, hour},
    {"player/vip.cpp", {"cheat vip 9 3600"}, hour},
    {"wars/intetiorCtrl.cpp", {"cheat trick 1"}, 4 * hour},
    {"wars/conquestWarCtrl.cpp", {"cheat conquestWon 3600"}, hour},
    {"wardrobe/dresses.cpp", {"cheat dress 9002102 3600"}, hour},
    {"beast/beasts.cpp", {"cheat beast bless 5 3600"}, hour},
    {"research/offerCtrls.cpp", {"cheat activity 9001368 close", "cheat activity 9001368 open 3600"}, hour},
    {"research/technologies.cpp", {"cheat technology 21001 5"}},
    {"warGems/warGems.cpp", {"cheat inlayGems 3 5"}},
    {"weapons/weapons.cpp", {"cheat weapons 5"}},
    {"heroes/equipmentCtrl.cpp", {"cheat ADD_EQUIPMENT 6000101 6"}},
    {"kingdom/talents.cpp", {"cheat lord 50"}},
    {"masteries/masteries.cpp",
     {"cheat tutorials", "cheat mastery 201 1", "tap build:30008", "tap OpMainMastery", "tap key:buildDes_name_201/Image_build",
      "tap Node_right/Button_7"}},
    {"city/construction.cpp", {"cheat building 304 1 5"}},
    {"developer/virtualBuff.cpp", {"open BattleAttrTestView", "tap infantryAtk/vecX", "type 5", "press return", "tap send"}},
    {"science/sciences.cpp", {"cheat allianceScience 7 3 0"}},
    {"science/prosperity.cpp", {"cheat prosperity 900"}},
    {"territory/buildings.cpp", {"cheat allianceBuilding 1 burn"}},
    {"strongholds/strongholds.cpp", {"cheat stronghold 2"}},
    {"rules/posts.cpp", {"cheat post 2"}},
    {"kingdom/allianceEffects.cpp", {"cheat alliance none"}},
    {"remains/remainsBoosts.cpp", {"cheat mapMode remains", "cheat remainsBoost me 1 100 3600"}, hour},
    {"seasonalBattle/battleBoosts.cpp",
     {"cheat mapMode home", "cheat city 120", "cheat season battle", "cheat seasonalEnter", "cheat atlantisBoost me 1 100 3600"},
     hour},
};

struct EffectsTest : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    EffectsTest() { play::leadTo("member"); }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(2);
    }
    void beAway(int64_t seconds) {
        client.command("logout");
        client.command("clock " + std::to_string(seconds));
        client.command("login");
    }
};
}  // namespace

TEST_F(EffectsTest, EachSourceIsHeardWhenItBeginsAndWhenItEnds) {
    std::map<std::string_view, std::function<Effects()>> sources;  // what it gives him now, by its file
    const auto add = [&](std::string_view file, std::function<Effects()> given) {
        EXPECT_TRUE(sources.emplace(file, std::move(given)).second) << file << " holds two: write the second in a file of its own";
    };
    for (const EffectSource& source : EffectSource::all())
        add(source.file, [&] {
            EffectSum sum({});
            source.give(realm, realm.uid(), sum);
            return sum.take();
        });
    for (const AllianceEffectSource& source : AllianceEffectSource::all())
        add(source.file, [&] {
            EffectSum sum({});
            source.give(realm, allianceIdOf(realm, realm.uid()), sum);
            return sum.take();
        });
    for (const auto& [file, commands, lasts] : cases) {
        SCOPED_TRACE(file);
        const auto source = std::ranges::find_if(sources, [&](const auto& each) { return each.first.ends_with(file); });
        ASSERT_NE(source, sources.end());
        const auto given = source->second;
        sources.erase(source);

        Effects before;
        for (const char* command : commands) {
            before = given();
            timesOfChange.clear();
            client.command(command);
            client.frames(2);
        }
        const Effects during = given();
        EXPECT_NE(during, before);
        ASSERT_FALSE(timesOfChange.empty());
        if (!lasts) continue;
        const int64_t ends = timesOfChange.back() + lasts;
        pass(lasts + 2 * hour);
        EXPECT_NE(given(), during);
        EXPECT_THAT(timesOfChange, testing::Contains(testing::AllOf(testing::Ge(ends - 1), testing::Le(ends))));
    }
    for (const auto& [file, given] : sources) ADD_FAILURE() << file << " has no case";
}

TEST_F(EffectsTest, AnOpenScreenTellsWhatABonusChanges) {
    using namespace gBuffEffect;
    struct Told {
        const char *screen, *text;
        int64_t effect;
        const char* before = "wait 0";
    };
    const Told screens[] = {
        {"soldiersCampView", "Text_trainTime", TRAIN_SPEED_BOOST},
        {"hospitalView", "Text_healTime", CURE_SOLDIER_SPEED_BOOST, "tap Button_Allselect"},
        {"buildInfoPanel", "Text_plusValue", FOOD_OUTPUT_BOOST},
        {"masteryDrawView", "Text_masteryBonus", drawingOutputEffect()},
    };
    client.command("cheat tutorials");
    client.command("cheat wound 400");
    for (const auto& [screen, text, effect, before] : screens) {
        client.open(screen);
        client.command(before);
        const std::string usual = client.text(text);
        realm.perform("boost", [effect](Realm& realm) {
            startBuff(realm, {{.effectType = effect, .effect = 500, .time = hour}, 0, gBuffSource::CITY});
            return gErrDef::Err_None;
        });
        client.wait(1);
        EXPECT_NE(client.text(text), usual) << screen;
        client.command("back");
    }
}

TEST_F(EffectsTest, AnAbsenceIsLivedByTheBonusesOfEachHour) {
    const auto inFields = [](auto of) {
        double sum = 0;
        for (const BuildCell& cell : VeskDGetCtrl<cityCtrl>().getBuildCellList(BUILDID::FARM)) sum += of(cell);
        return sum;
    };
    const auto grown = [](const BuildCell& cell) { return cell.curres; };
    const auto perHour = [](const BuildCell& cell) { return buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid).total; };
    const double usual = inFields(perHour);
    client.command("cheat trick 1");  // for four hours
    client.frames(2);
    const double less = inFields(perHour), before = inFields(grown);
    ASSERT_LT(less, usual);
    beAway(5 * hour);
    EXPECT_NEAR(inFields(grown) - before, 4 * less + usual, usual / 100);

    client.realm().give(gIDDef::FOOD, 1'000'000'000);
    pass(hour);
    const double unspared = upkeepOf(realm, realm.uid());
    const int64_t held = ownCount(gIDDef::FOOD);
    realm.perform("ration", [](Realm& realm) { return startBuff(realm, buffFrom(5018, gBuffSource::CITY)), gErrDef::Err_None; });
    const double spared = upkeepOf(realm, realm.uid());  // for a day
    ASSERT_LT(spared, unspared);
    beAway(2 * span::day);
    constexpr double mealsAnHour = 6;  // the first of them may be due
    EXPECT_NEAR(double(held - ownCount(gIDDef::FOOD)), 24 * (spared + unspared), unspared / mealsAnHour);
}

TEST_F(EffectsTest, ABonusIsWorthWhatItSays) {
    using namespace gBuffEffect;
    client.command("cheat city 30");
    const Uid me = realm.uid();
    constexpr ItemId infantry = 405, trap = 803;
    constexpr int64_t seconds = 1'000'000, science = 3;
    const MarchWay way = MarchWay::between(cityObjectOf(realm, me).mapId, {10, 10}, {400, 400});
    const auto walk = [&](int goal, bool leadsRally) {
        return double(MarchBonus(realm, me).secondsFor(way, {{infantry, 1}}, goal, leadsRally));
    };
    const auto trainingSpeed = [](int64_t bid, ItemId troop) {
        return 1000 * armyltCtrl::troop(troop)->trainingTime / armyLogic::getTrainResCast(bid, troop)._costTime;
    };
    const auto* technology = technologyltCtrl::level(technologyltCtrl::technologies().front().tid, 1);

    constexpr int half = 500;  // per mille
    const auto more = [](double usual) { return usual * 1.5; };
    const auto less = [](double usual) { return usual / 2; };
    const auto faster = [](double usual) { return usual / 1.5; };
    const auto plus = [](double usual) { return usual + half; };
    const struct {
        std::string_view what;
        int64_t effect;
        std::function<double()> number;
        double (*promised)(double usual);
    } rows[] = {
        {"building", BUILD_SPEED_BOOST, [] { return buildLogic::isCanUpgrade(BUILDID::CASTLE, 0).requirement->_costtime; }, faster},
        {"masteries", MASTERY_UPGRADE_SPEED_ADD, [] { return buildLogic::getMasteryUpgradeTime(seconds); }, faster},
        {"free building", INSTANT_BUILD_SPEED_BOOST, [] { return buildLogic::getFreeSpeedUpTime(); }, plus},
        // Speeds, to which buildings add theirs.
        {"training", TRAIN_SPEED_BOOST, [&] { return trainingSpeed(BUILDID::CHARIOT_PLANT, infantry); }, plus},
        {"traps", researchEffect::TRAP_SPEED_BOOST, [&] { return trainingSpeed(BUILDID::FORTRESS, trap); }, plus},
        {"research", RESEARCH_SPEED_BOOST, [&] { return 1000. * seconds / double(researchTime(realm, seconds)); }, plus},
        {"workshop", PRODUCE_MATERIAL_SPEED_BOOST, [] { return 1000 / VeskDGetCtrl<stuffWorkshopCtrl>().getDiscount(); }, plus},
        {"free research", INSTANT_RESEARCH_SPEED_BOOST, [] { return VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime(0); }, plus},
        {"cheap research", STUDY_RESOURCE_REDUCE, [&] { return billFor(realm, *technology).lines.front().due; }, less},
        {"alliance's research", AT_RESEARCH_SPEED_BOOST, [&] { return researchTimeOf(realm, me, science).now; }, faster},
        {"cheap training", TRAIN_COST_RESOURCE_REDUCE,
         [] { return armyLogic::getTrainResCast(BUILDID::CHARIOT_PLANT, infantry)._costRes.front().rescount; }, less},
        {"healing", CURE_SOLDIER_SPEED_BOOST, [] { return armyLogic::getArmyCureTime(infantry); }, faster},
        {"upkeep", FOOD_CONSUME_REDUCE, [&] { return upkeepOf(realm, me); }, less},
        {"load", SOLDIER_LOAD_BOOST, [] { return armyLogic::getArmyAttrAndSp(infantry, ARMY_ATTR::FREE_WEIGHT); }, more},
        {"attack", TROOP_ATTACK_BOOST, [] { return armyLogic::getArmyShowADH(infantry).attack; }, more},
        {"infantry's attack", INFANTRY_ATTACK_BOOST, [] { return armyLogic::getArmyShowADH(infantry).attack; }, more},
        {"traps' attack", TRAP_ATTACK_BOOST, [] { return armyLogic::getArmyShowADH(trap).attack; }, more},
        {"fields", RESOURCE_OUTPUT_BOOST, [] { return buildLogic::getResOutputHour(BUILDID::FARM, 10, 1).total; }, more},
        {"farms", FOOD_OUTPUT_BOOST, [] { return buildLogic::getResOutputHour(BUILDID::FARM, 10, 1).total; }, more},
        {"beds", WOUNDED_SOLDIER_LIMIT_BOOST, [&] { return bedsOf(realm, me).all(); }, more},
        {"stores", RESOURCE_PROTECT_BOOST, [&] { return protectedStockOf(realm, me); }, more},
        {"room for traps", researchEffect::TRAP_CAPACITY_BOOST, [] { return armyLogic::getTotalTrapCapacity().total; }, more},
        {"larger marches", MARCH_LIMIT_BOOST, [&] { return marchCapacityOf(realm, me); }, more},
        {"so many more", MARCH_TROOP_TOTAL_BOOST, [&] { return marchCapacityOf(realm, me); }, plus},
        {"larger rallies", HALLOFWAR_ARMY_UP_PERCENT, [&] { return rallyRoomOf(realm, me); }, more},
        {"so many more there", RALLY_TROOP_TOTAL_BOOST, [&] { return rallyRoomOf(realm, me); }, plus},
        {"embassy", REINFORCEMENTS_MAX_COUNT, [&] { return embassyRoomOf(realm, me); }, more},
        {"marches", MARCH_SPEED_BOOST, [&] { return walk(0, false); }, faster},
        {"hindered marches", MARCH_SPEED_REDUCE, [&] { return walk(0, false); }, more},
        {"hunters", MARCH_MONSTER_SPEED_BOOST, [&] { return walk(gMapObjTypeDef::mapObjTypeNpc, false); }, faster},
        {"rallies", MASS_ATTACK_SPEED_UP, [&] { return walk(0, true); }, faster},
    };
    const auto boost = [&](int source, const Effects& effects) {
        realm.perform("boost", [&](Realm& realm) {
            for (const auto& [effect, value] : effects)
                startBuff(realm, {{.effectType = effect, .effect = double(value), .time = hour}, 0, source});
            return gErrDef::Err_None;
        });
    };
    for (const auto& [what, effect, number, promised] : rows) {
        if (effect == 0) continue;  // not in this edition
        // Whatever else he has is taken off first.
        Effects others = effectsOf(realm, me);
        std::erase_if(others, [](const auto& other) { return other.second == 0; });
        for (auto& [other, value] : others) value = -value;
        boost(gBuffSource::TEST, others);
        const double usual = number();
        EXPECT_GT(usual, 0) << what;
        boost(gBuffSource::CITY, {{effect, half}});
        EXPECT_NEAR(number(), promised(usual), usual / 100) << what;
        realm.perform("boost", [effect](Realm& realm) { return endBuffs(realm, effect), gErrDef::Err_None; });
    }
}
