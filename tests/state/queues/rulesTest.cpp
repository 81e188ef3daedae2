#include <fmt/format.h>

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/technologyDef.h"
#include "base/constants/wholeDefine.h"
#include "state/army/armyCtrl.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/city/cityCtrl.h"
#include "state/masteries/specializationRead.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "state/ruleBook.h"

using namespace gQueueTypeDef;

TEST_F(RuleBook, OfWorkUnderWay) {
    client->command("cheat city 100 60");
    client->command("cheat warframes 0");
    client->command("cheat mastery 201 9");
    client->command("cheat troops 405 500");
    client->command("cheat wound 900 408");
    client->command("cheat blessing 0");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::METEOR_CRYSTAL, gIDDef::GOLD})
        client->realm().give(id, 1'000'000'000);
    for (const ItemId item : {301101, 852501}) client->realm().give(item, 900);
    constexpr ItemId minutes = 510102, building = 510601, healing = 510201, research = 510301, training = 510401, forging = 511001;
    for (const ItemId item : {minutes, building, healing, research, training, forging}) client->realm().give(item, 5);
    constexpr int mode = OPERATE_MODE::NORMAL;
    auto& army = VeskDGetCtrl<armyCtrl>();
    auto& queues = VeskDGetCtrl<queueCtrl>();
    VeskDGetCtrl<cityCtrl>().sendReqMasteryUpgrade(specializationRead::getMasteryID(BUILDID::FARM), mode);
    VeskDGetCtrl<technologyCtrl>().research(170001, UPGRADE_CONDITION::RESOURCES_ENOUGH);
    army.trainArmyReq(BUILDID::STABLES, 510, 1000, mode);
    army.trainArmyReq(BUILDID::FORTRESS, 801, 1000, mode);
    army.promoteArmyReq(405, 500, mode);
    army.cureWoundedArmyReq({{408, 900}}, mode);
    VeskDGetCtrl<armorSystemCtrl>().reqArmorSystemForging({10001, 50, mode});
    client->frames(2);
    const auto finish = [&](int64_t type) { return [&, type] { queues.speedUpQueueReq(type, SPEEDUP_TYPE::GOLD); }; };
    const auto giveUp = [&](int64_t type) { return [&, type] { queues.cancelQueueReq(type); }; };
    const auto demolish = [](int64_t bid) {
        return [=] { VeskDGetCtrl<cityCtrl>().demolishBuildReq(VeskDGetCtrl<cityCtrl>().getBuildCell(bid, 1)->index); };
    };
    const auto shorten = [&](int64_t type, ItemId item) {
        return [&, type, item] { queues.speedUpQueueReq(type, SPEEDUP_TYPE::TOOLS, {{item, 1}}); };
    };
    check({
        {"a mastery's",
         "",
         finish(build_mastery),
         {"-1363 Gold; after 1: That is finished already.", "1362 Gold: You don't have enough gold."}},
        {"a research's",
         "",
         finish(war_tech_research),
         {"-6000 Gold; after 1: That is finished already.", "5999 Gold: You don't have enough gold."}},
        {"a training's",
         "",
         finish(stables_queue),
         {"-778 Gold; after 1: That is finished already.", "777 Gold: You don't have enough gold."}},
        {"that of traps",
         "",
         finish(frotress_queue),
         {"-87 Gold; after 1: That is finished already.", "86 Gold: You don't have enough gold."}},
        {"a promotion's",
         "",
         finish(prompt_army),
         {"-426 Gold; after 1: That is finished already.", "425 Gold: You don't have enough gold."}},
        {"the healing's",
         "",
         finish(hostpital_queue),
         {"-61 Gold; after 1: That is finished already.", "60 Gold: You don't have enough gold."}},
        {"that of warframes",
         "",
         finish(armor_forging),
         {"-46 Gold, +50 Lion Warframe; after 1: That is finished already.", "45 Gold: You don't have enough gold."}},
        {"a mastery given up",
         "",
         giveUp(build_mastery),
         {"+410000 Food, +410000 Wood, +13 Construction Drawing; after 1: That is finished already."}},
        {"a demolition of a farm whose mastery rises", "", demolish(BUILDID::FARM), {"A mastery is being raised now."}},
        {"that of a sawmill", "", demolish(BUILDID::SAWMILL), {"free; after 1: This building is busy now."}},
        {"a research given up",
         "",
         giveUp(war_tech_research),
         {"+900000 Food, +900000 Wood, +180000 Iron, +36500 Mithril, +1 War Badge; after 1: That is finished already."}},
        {"a training given up",
         "",
         giveUp(stables_queue),
         {"+550000 Food, +550000 Wood, +110000 Iron, +22500 Mithril; after 1: That is finished already."}},
        {"traps given up", "", giveUp(frotress_queue), {"+30000 Food, +30000 Wood; after 1: That is finished already."}},
        {"a promotion given up",
         "",
         giveUp(prompt_army),
         {"+355000 Food, +355000 Wood, +71250 Iron, +16250 Mithril; after 1: That is finished already."}},
        {"healing given up",
         "",
         giveUp(hostpital_queue),
         {"+121500 Food, +121500 Wood, +24750 Iron, +4500 Mithril; after 1: That is finished already."}},
        {"warframes given up", "", giveUp(armor_forging), {"+30000 Food, +30000 Wood, +6250 Iron; after 1: That is finished already."}},
        {"a craft beside the warframes",
         "technology 170046 0",
         [] { VeskDGetCtrl<technologyCtrl>().research(170046, UPGRADE_CONDITION::RESOURCES_ENOUGH); },
         {"Other work has to end first."}},
        {"a star of the statue beside them",
         "",
         [] {
             const int64_t index = VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::STAR_BRAVE_STATUE)->index;
             VeskDGetCtrl<cityCtrl>().upgradeBuildStarReq(index, mode, BUILDID::STAR_BRAVE_STATUE);
         },
         {"Other work has to end first."}},
        {"a star of the castle beside them",
         "give 311001 900; give 311101 900",
         [] { VeskDGetCtrl<cityCtrl>().upgradeBuildStarReq(1050, mode, BUILDID::CASTLE); },
         {"-108000000 Food, -108000000 Wood, -115 Amber, -38 Star Stone; after 1: This building is busy now.",
          "107999999 Food: You don't have enough resources.", "107999999 Wood: You don't have enough resources.",
          "114 Amber: You are missing some of the items needed.", "37 Star Stone: You are missing some of the items needed."}},
        {"farming beside the crafts",
         "technology 21001 5",
         [] { VeskDGetCtrl<technologyCtrl>().research(21001, UPGRADE_CONDITION::RESOURCES_ENOUGH); },
         {"-7400 Food, -7400 Wood; after 1: Other work has to end first.", "7399 Food: You don't have enough resources.",
          "7399 Wood: You don't have enough resources."}},
        {"more wounded",
         "wound 10 408",
         [&] {
             army.cureWoundedArmyReq({{408, 10}}, mode);
         },
         {"Other work has to end first."}},
        {"more wounded at once",
         "wound 10 408",
         [&] {
             army.cureWoundedArmyReq({{408, 10}}, OPERATE_MODE::IMMEDIATELY);
         },
         {"-1 Gold, -2700 Food, -2700 Wood, -550 Iron, -100 Mithril; after 1: That can't be done now.",
          "0 Gold: You don't have enough gold.", "2699 Food: -3 Gold, -2699 Food, -2700 Wood, -550 Iron, -100 Mithril",
          "2699 Wood: -3 Gold, -2700 Food, -2699 Wood, -550 Iron, -100 Mithril",
          "549 Iron: -3 Gold, -2700 Food, -2700 Wood, -549 Iron, -100 Mithril",
          "99 Mithril: -3 Gold, -2700 Food, -2700 Wood, -550 Iron, -99 Mithril"}},
        {"minutes for any work",
         "",
         shorten(stables_queue, minutes),
         {"-1 Speed-up: 5 minutes; after 10: You don't have enough of it.", "0 Speed-up: 5 minutes: You don't have enough of it."}},
        {"for research", "", shorten(war_tech_research, building), {"That can't be done now."}},
        {"minutes of training for a promotion",
         "",
         shorten(prompt_army, training),
         {"-1 Training Speed-up: 5 minutes; after 7: You don't have enough of it.",
          "0 Training Speed-up: 5 minutes: You don't have enough of it."}},
        {"for traps", "", shorten(frotress_queue, training), {"That can't be done now."}},
        {"minutes of healing",
         "",
         shorten(hostpital_queue, healing),
         {"-1 Healing Speed-up: 5 minutes; after 5: That is finished already.",
          "0 Healing Speed-up: 5 minutes: You don't have enough of it."}},
        {"an hour of forging",
         "",
         shorten(armor_forging, forging),
         {"+50 Lion Warframe, -1 Warframe Speed-up: 1 hour; after 1: That is finished already.",
          "0 Warframe Speed-up: 1 hour: You don't have enough of it."}},
        {"a training's on a battlefield", "mapMode atlantis", finish(stables_queue), {"You don't meet the requirements yet."}},
        {"a research's there",
         "mapMode atlantis",
         finish(war_tech_research),
         {"-6000 Gold; after 1: That is finished already.", "5999 Gold: You don't have enough gold."}},
    });
}

TEST_F(RuleBook, OfBuildersAtWork) {
    client->command("cheat city 90");
    client->command("cheat blessing 0");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::CRYSTAL, gIDDef::GOLD})
        client->realm().give(id, 1'000'000'000);
    constexpr ItemId badge = 301101, betterBadge = 301901, amber = 311001, minutes = 510601;
    for (const ItemId item : {badge, betterBadge, amber, minutes}) client->realm().give(item, 900);
    VeskDGetCtrl<cityCtrl>().upgradeBuildReq(1050, OPERATE_MODE::NORMAL, BUILDID::CASTLE);
    VeskDGetCtrl<cityCtrl>().upgradeBuildStarReq(1050, OPERATE_MODE::NORMAL, BUILDID::CASTLE);
    client->frames(2);
    auto& queues = VeskDGetCtrl<queueCtrl>();
    const int64_t left = queues.queryQueue(free_build_queue)->remaining(), free = queueCtrl::getFreeTime(free_build_queue);
    const std::string soon = fmt::format("clock {}", left - free - 1), now = fmt::format("clock {}", left - free);
    const auto finish = [&](int64_t type, int kind) { return [&, type, kind] { queues.speedUpQueueReq(type, kind, {{minutes, 10}}); }; };
    const auto giveUp = [&](int64_t type) { return [&, type] { queues.cancelQueueReq(type); }; };
    check({
        {"the level for gold",
         "",
         finish(free_build_queue, SPEEDUP_TYPE::GOLD),
         {"-9932 Gold, +300000 Experience; after 1: That is finished already.", "9931 Gold: You don't have enough gold.",
          "no more than that: You don't have enough gold."}},
        {"the star for gold",
         "",
         finish(build_star_queue, SPEEDUP_TYPE::GOLD),
         {"-150 Gold; after 1: That is finished already.", "149 Gold: You don't have enough gold."}},
        {"the star by speed-ups",
         "",
         finish(build_star_queue, SPEEDUP_TYPE::TOOLS),
         {"-10 Building Speed-up: 5 minutes ... -2 Building Speed-up: 5 minutes; after 2: That is finished already.",
          "9 Building Speed-up: 5 minutes: You don't have enough of it."}},
        {"the level given up",
         "",
         giveUp(free_build_queue),
         {"+46000000 Food, +46000000 Wood, +9000000 Iron, +1850000 Mithril, +185000 Crystal, +1 Great War Badge; after 1: That is finished "
          "already."}},
        {"the star given up", "", giveUp(build_star_queue), {"+9000000 Food, +9000000 Wood, +3 Amber; after 1: That is finished already."}},
        {"the last minutes",
         now,
         finish(free_build_queue, SPEEDUP_TYPE::FREE),
         {"+330 Gold, +300000 Experience; after 1: That is finished already."}},
        {"a second more", soon, finish(free_build_queue, SPEEDUP_TYPE::FREE), {"It is too early to finish it for free."}},
        {"the last minutes for gold",
         now,
         finish(free_build_queue, SPEEDUP_TYPE::GOLD),
         {"+330 Gold, +300000 Experience; after 1: That is finished already."}},
        {"a second more for gold",
         soon,
         finish(free_build_queue, SPEEDUP_TYPE::GOLD),
         {"+329 Gold, +300000 Experience; after 1: That is finished already."}},
    });
}
