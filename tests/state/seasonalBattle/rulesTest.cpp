#include <fmt/format.h>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "state/army/armyCtrl.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/queues/queueCtrl.h"
#include "state/ruleBook.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "state/seasonalBattle/battleErrands.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/battleScores.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/seasonalWar/standings.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
Realm& realm() { return Realm::running(); }
Uid me() { return realm().uid(); }
}  // namespace

TEST_F(RuleBook, OfTheSeasonalBattlefield) {
    prepare("city 120; army; season battle; warClass manager");
    auto& season = VeskDGetCtrl<atlantisActivityCtrl>();
    auto& war = VeskDGetCtrl<atlantisWarCtrl>();
    const auto enter = [&] { season.reqEnterBattlefield(); };
    const auto quit = [&] { season.reqQuitBattlefield(); };
    const auto quitAndEnter = [&] {
        quit();
        client->frames(2);
        enter();
    };
    const auto call = [&](int x) { return [&, x] { war.reqNotifyFocusPos(x, 200, seasonalBattleMap); }; };
    const auto comrade = [](bool isFoe) {
        for (const Uid lord : lordsIn(realm(), seasonalBattleMap, {0, 0}, {399, 399}))
            if (lord != me() && (battleCampOf(realm(), lord) != battleCampOf(realm(), me())) == isFoe) return lord;
        return Uid(0);
    };
    const auto cast = [&](int64_t effect, bool atFoe) { return [&, effect, atFoe] { war.reqUseBossSkill(effect, comrade(atFoe)); }; };
    const auto judge = [&] { war.reqUsePostSkill(); };
    const auto heal = [](int mode) { VeskDGetCtrl<armyCtrl>().cureWoundedArmyReq({{408, 100}}, mode); };
    const auto treatAndSpeedUp = [&](int kind, int stage) {
        return [&, kind, stage] {
            heal(OPERATE_MODE::NORMAL);
            client->frames(2);
            if (stage) client->command(fmt::format("cheat seasonalStage {}", stage));
            VeskDGetCtrl<queueCtrl>().speedUpQueueReq(gQueueTypeDef::atlantis_war_hostpital_queue, kind, {{510104, 1}});
        };
    };
    constexpr int64_t damage = gBuffEffect::APPOINT_DAMAGE_BOOST, lock = gBuffEffect::RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE;
    check({
        {"entering the battlefield",
         "",
         enter,
         {"free; after 1: You are in another battle.", "city 60: Your castle's level is too low for this war.",
          "warClass 0: Lords of rank R0 may not fight.", "mapMode remains: You are in another battle.", "seasonalStage 6: free",
          "seasonalStage 7: The battle is over. Nobody attacks any more.", "season closed: There is no battle now."},
         "city 60; warClass 0; mapMode remains; seasonalStage 6; seasonalStage 7; season closed"},
        {"leaving it",
         "seasonalEnter",
         quit,
         {"free; after 1: That works on the battlefield only.", "mapMode home: That works on the battlefield only.",
          "atlantisBoost me 5014 1 300: A rally of yours or an enemy's skill keeps you here for now."},
         "mapMode home; atlantisBoost me 5014 1 300"},
        {"coming back", "seasonalEnter", quitAndEnter, {"You can come back half an hour after leaving."}},
        {"coming back in its last half hour",
         "seasonalStage 6; clock 1800; seasonalEnter",
         quitAndEnter,
         {"This battle ends before you could come back to it."}},
        {"calling the camp",
         "seasonalEnter",
         call(200),
         {"free; after 1: You called your team a moment ago.",
          "warClass 3: Your rank in the war team doesn't allow that. Before each battle the strongest lords get the highest ranks.",
          "mapMode home: That works on the battlefield only.", "clock 30: free"},
         "warClass 3; mapMode home; clock 30"},
        {"calling it off the map", "seasonalEnter", call(400), {"That can't be done now."}},
        {"a skill that strengthens a comrade",
         fmt::format("clock 60; seasonalEnter; seasonalSkill {} 2", damage),
         cast(damage, false),
         {"free; after 2: This skill has no charge left.", "mapMode home: That works on the battlefield only."},
         "mapMode home"},
        {"the same on a foe",
         fmt::format("clock 60; seasonalEnter; seasonalSkill {} 2", damage),
         cast(damage, true),
         {"This skill doesn't work on that castle."}},
        {"the judge's skill on one comrade",
         "clock 60; seasonalEnter; seasonalSkill 5003",
         cast(gBuffEffect::ATLANTIS_WAR_JUDGE, false),
         {"That can't be done now."}},
        {"a skill that binds a foe",
         fmt::format("clock 60; seasonalEnter; seasonalSkill {}", lock),
         cast(lock, true),
         {"free; after 1: This skill has no charge left."}},
        {"the last title's ranking", "", [&] { war.reqTitleRankData(gAtlantisTitleType::judger, 1); }, {"free"}},
        {"the players'", "", [&] { war.reqPlayerRankData(1); }, {"free"}},
        {"that of no title", "", [&] { war.reqTitleRankData(gAtlantisTitleType::judger + 1, 1); }, {"That can't be done now."}},
        {"the season's", "", [&] { season.reqKindomRank(1); }, {"free"}},
        {"the judge's skill",
         "seasonalEnter; seasonalSkill 5003 3",
         judge,
         {"free; after 3: This skill has no charge left.",
          "warClass 3: Your rank in the war team doesn't allow that. Before each battle the strongest lords get the highest ranks.",
          "mapMode home: That works on the battlefield only."},
         "warClass 3; mapMode home"},
        {"healing there at once",
         "give 1001 100; seasonalEnter; wound 100 408",
         [=] { heal(OPERATE_MODE::IMMEDIATELY); },
         {"-7 Gold; after 1: That can't be done now.", "6 Gold: You don't have enough gold.",
          "seasonalStage 7: The battle is over. Your wounded are healthy again, for nothing, when the battlefield closes."},
         "seasonalStage 7"},
        {"an hour less of a treatment",
         "give 510104 1; seasonalEnter; wound 100 408",
         treatAndSpeedUp(SPEEDUP_TYPE::TOOLS, 0),
         {"-1 Speed-up: 1 hour; after 1: That is finished already.", "0 Speed-up: 1 hour: You don't have enough of it."}},
        {"the same once it is over",
         "give 510104 1; seasonalEnter; wound 100 408",
         treatAndSpeedUp(SPEEDUP_TYPE::TOOLS, 7),
         {"The battle is over. Your wounded are healthy again, for nothing, when the battlefield closes."}},
        {"ending it for gold then",
         "give 1001 100; seasonalEnter; wound 100 408",
         treatAndSpeedUp(SPEEDUP_TYPE::GOLD, 7),
         {"The battle is over. Your wounded are healthy again, for nothing, when the battlefield closes."}},
    });
    const auto untilReturn = [&] {
        quit();
        client->frames(2);
        return season.getReturnTime().value_or(0) - realm().now();
    };
    const auto untilEnd = [&] { return war.getWarData()->warEndTime - realm().now(); };
    const auto strength = [](int64_t effect, auto use) {
        return [=] {
            use();
            return int64_t(effectOf(realm(), me(), effect));
        };
    };
    const auto after = [this](auto use, int64_t seconds) {
        return [=, this] {
            use();
            client->frames(2);
            client->command(fmt::format("clock {}", seconds));
        };
    };
    const auto strengthen = [&] { war.reqUseBossSkill(damage, me()); };
    const auto kill = [] {
        change([](Realm& realm) {
            realm.kingdom<SeasonalBattle>().camps[size_t(battleCampOf(realm, me()) - 1)].kills[gBossType::atlantisWarWlyn] = 3;
        });
    };
    const auto verdictOfAnother = [] { change([](Realm& realm) { grantJudge(realm, battleCampOf(realm, me())); }); };
    const auto occupyPalace = [](Uid lord) {
        change([=](Realm& realm) {
            const auto palace = objectAt(realm, seasonalBattleMap, atlantisMap::tileOf(*atlantisMap::findBuild(atlantisMap::palace)));
            sendBestTroops(realm, lord, {.purpose = worldMapDefine::worldMapTipButtonType_zhanling, .goal = palace.value().id});
        });
    };
    const auto fightForPalace = [&](const auto& before) {
        return [&, before] {
            const std::vector<Uid> lords = lordsIn(realm(), seasonalBattleMap, {0, 0}, {399, 399});
            occupyPalace(*std::ranges::find_if(lords, [](Uid lord) {
                return battleCampOf(realm(), lord) != battleCampOf(realm(), me()) && mayInWar(realm(), lord, WarPrivilege::Occupy);
            }));
            client->command("cheat finishMarches");
            before();
            client->frames(2);
            occupyPalace(me());
            client->command("cheat finishMarches mine");
            return battleDeedsOf(realm(), me()).soldiers;
        };
    };
    const char* atWar = "seasonalStage 6; clock 60; seasonalEnter; seasonalSkill 5003";
    const auto shared = [&, after](int64_t seconds) {
        return [=] {
            after([] { VeskDGetCtrl<atlantisActivityCtrl>().reqSkillUse(1); }, seconds)();
            return VeskDGetCtrl<mapBuffCtrl>()
                .getMaxBuff(seasonalBattleMap, gBuffEffect::TROOP_ATTACK_BOOST)
                .value_or(mapBuffCtrl::MaxBuff{})
                .plus;
        };
    };
    const auto shownOfCamp = [&, after](int64_t seconds) {
        return [=, &war] {
            after([&] { war.reqUsePostSkill(); }, seconds)();
            return std::ssize(war.getAtlentisWarData());
        };
    };
    const char* withSkills = "seasonalEnter; seasonalSkill 5002; seasonalSkill 5003";
    constexpr int64_t inFight = gBuffEffect::DAMAGE_BOOST, atPalace = gBuffEffect::ATLANTIS_WAR_PALACE_TROOP_ATTACK_BOOST;
    checkFigures({
        {"the tile where the third camp arrives",
         [] { return atlantisMap::campTile(3).x * 1000 + atlantisMap::campTile(3).y; },
         {{"", 252230}}},
        {"seconds until who has left may return", untilReturn, {{"seasonalEnter", 1800}}},
        {"until the battle ends", untilEnd, {{"", 7200}, {"clock 60", 7140}, {"seasonalStage 6", 4200}}},
        {"until its last fight does, and then until its results",
         [&] { return season.getNextEndTime() - realm().now(); },
         {{"", 6600}, {"clock 60", 6540}, {"clock 6600", 600}}},
        {"until places are awarded",
         [&] { return war.getMarshalTime(); },
         {{"seasonalStage 6", 1200}, {"seasonalStage 6; clock 2399", 1}, {"seasonalStage 6; clock 2400", 1200}}},
        {"until a skill goes, and the judge's comes again",
         [&] { return war.getPlayerBuffList().front().endTime - realm().now(); },
         {{"seasonalSkill 5002", 6600},
          {"seasonalSkill 5003", 6600},
          {"seasonalStage 6; seasonalSkill 5002", 3600},
          {"seasonalSkill 5003; seasonalStage 6", 1200}}},
        {"damage by the skill that strengthens", strength(inFight, after(strengthen, 299)), {{withSkills, 200}}},
        {"five minutes later", strength(inFight, after(strengthen, 300)), {{withSkills, 0}}},
        {"by a second one, used at once",
         strength(inFight, after([&] { strengthen(), strengthen(); }, 599)),
         {{"seasonalEnter; seasonalSkill 5002 2", 200}}},
        {"attack at the palace by the judge's skill", strength(atPalace, after(judge, 299)), {{withSkills, 300}}},
        {"five minutes later", strength(atPalace, after(judge, 300)), {{withSkills, 0}}},
        {"five minutes after that of a leader whom the realm plays",
         strength(atPalace, after(verdictOfAnother, 300)),
         {{"seasonalEnter", 0}}},
        {"by that of a leader whom the realm plays",
         strength(atPalace, verdictOfAnother),
         {{"seasonalEnter", 300}, {"seasonalEnter; warClass admin", 0}}},
        {"foes who fall at the palace", fightForPalace([] {}), {{atWar, 384}}},
        {"after a verdict", fightForPalace(judge), {{atWar, 534}}},
        {"attack by a skill for his whole camp", shared(1799), {{"seasonalEnter; warSkill 1 101", 100}}},
        {"half an hour later", shared(1800), {{"seasonalEnter; warSkill 1 101", 0}}},
        {"with his own boosts, which it doesn't double",
         strength(gBuffEffect::TROOP_ATTACK_BOOST, after([&] { season.reqSkillUse(1); }, 1799)),
         {{"seasonalEnter; warSkill 1 101", 200}}},
        {"boosts of his camp that are shown after a verdict", shownOfCamp(299), {{withSkills, 1}}},
        {"five minutes later", shownOfCamp(300), {{withSkills, 0}}},
        {"attack by three dragons that fell", strength(gBuffEffect::TROOP_ATTACK_BOOST, kill), {{"seasonalEnter", 120}}},
    });
}

TEST_F(RuleBook, OfSeasonalPoints) {
    prepare("city 120; season battle; seasonalEnter");
    constexpr int dragon = gBossType::atlantisWarWlyn, crab = gBossType::atlantisWarSd;
    const auto scored = [](auto deed, auto part) {
        return [=] {
            change([&](Realm& realm) { deed(changeBattleDeeds(realm, me())); });
            return int64_t(part(battleScoreOf(realm(), me())));
        };
    };
    const auto total = [](const BattleScore& score) { return score.total(); };
    const auto fallen = [=](int64_t soldiers) { return scored([=](BattleDeeds& deeds) { deeds.soldiers = soldiers; }, total); };
    const auto hurt = [=](int64_t ofDragon, int64_t ofCrab, auto part) {
        return scored([=](BattleDeeds& deeds) { deeds.damage = {{dragon, ofDragon}, {crab, ofCrab}}; }, part);
    };
    const auto ofTitle = [](int title) { return [=](const BattleScore& score) { return score.of(title); }; };
    const auto ranked = [](int title) {
        return [=] { return seasonRankingOf(realm(), me(), {SeasonRankQuery::List::Titles, 1, 1, title}).selfInfo->score; };
    };
    const auto kills = [=](int64_t lives) {
        return [=] {
            const int camp = battleCampOf(realm(), me());
            const auto fallen = [&] {
                return valueIn(seasonalBattle(realm()).camps[size_t(camp - 1)].kills, int(gBossType::atlantisWarWlyn));
            };
            const int before = fallen();
            change([&](Realm& realm) { hitBoss(realm, me(), dragon, lives * lifeOfSeasonalBoss(dragon)); });
            return int64_t(fallen() - before);
        };
    };
    const auto attack = [&] {
        change([](Realm& realm) {
            const AtlantisBuild* boss = atlantisMap::bossOf(battleCampOf(realm, me()), dragon);
            const auto goal = objectAt(realm, seasonalBattleMap, atlantisMap::tileOf(*boss));
            sendBestTroops(realm, me(), {.purpose = worldMapDefine::worldMapTipButtonType_gongji, .goal = goal.value().id});
        });
        client->command("cheat finishMarches");
        return battleScoreOf(realm(), me()).killDragon;
    };
    checkFigures({
        {"points for an army's attack on the dragon",
         attack,
         {{"seasonalStage 2; army", 513},
          {"seasonalStage 2; army; atlantisBoost me 5007 200 600", 616},
          {"seasonalStage 2; army; atlantisBoost team 1 100 600", 545}}},
        {"points for 399 soldiers", fallen(399), {{"", 1}}},
        {"points for 400", fallen(400), {{"", 2}}},
        {"points for the dragon and the crab", hurt(1'000'000, 599'999, total), {{"", 7}}},
        {"those for the dragon", hurt(1'000'000, 599'999, [](const BattleScore& score) { return score.killDragon; }), {{"", 5}}},
        {"the warrior's title", hurt(1'000'000, 600'000, ofTitle(gAtlantisTitleType::warrior)), {{"", 8}}},
        {"the killer's title", hurt(1'000'000, 600'000, ofTitle(gAtlantisTitleType::killer)), {{"", 0}}},
        {"dragons that fall to three lives' damage", kills(3), {{"seasonalStage 2", 3}, {"", 0}}},
        {"all points of the season", ranked(0), {{"warPoints 1000 200 30 4", 1230}}},
        {"for killing", ranked(gAtlantisTitleType::killer), {{"warPoints 1000 200 30 4", 1000}}},
        {"for bosses", ranked(gAtlantisTitleType::warrior), {{"warPoints 1000 200 30 4", 200}}},
        {"for places", ranked(gAtlantisTitleType::shadow), {{"warPoints 1000 200 30 4", 30}}},
        {"for speeding up", ranked(gAtlantisTitleType::judger), {{"warPoints 1000 200 30 4", 4}}},
    });
}
