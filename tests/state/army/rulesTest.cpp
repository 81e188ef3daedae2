#include <cmath>

#include "base/constants/armyDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/army/garrisons.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/resurrectionCtrl.h"
#include "state/battle/fights.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/kingdom/deeds.h"
#include "state/queues/queueCtrl.h"
#include "state/realm/existing.h"
#include "state/ruleBook.h"

using namespace OPERATE_MODE;

TEST_F(RuleBook, OfTraining) {
    client->command("cheat city 22");
    for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL}) client->realm().give(id, 10'000'000);
    also["soldiers"] = [] { return VeskDGetCtrl<armyCtrl>().getInnerCityNormalArmy(); };
    also["traps"] = [] { return VeskDGetCtrl<armyCtrl>().getTrapTotalCount(); };
    const auto train = [](int64_t bid, ItemId id, int64_t count, int mode) {
        return [=] { VeskDGetCtrl<armyCtrl>().trainArmyReq(bid, id, count, mode); };
    };
    const auto promote = [](ItemId id, int64_t count, int mode) {
        return [=] { VeskDGetCtrl<armyCtrl>().promoteArmyReq(id, count, mode); };
    };
    constexpr ItemId footman = 401, guard = 408, trap = 801;
    check({
        {"infantry",
         "",
         train(BUILDID::CHARIOT_PLANT, guard, 100, NORMAL),
         {"-54000 Food, -54000 Wood, -11000 Iron, -2000 Mithril; after 1: Other work has to end first.",
          "53999 Food: You don't have enough resources.", "53999 Wood: You don't have enough resources.",
          "10999 Iron: You don't have enough resources.", "1999 Mithril: You don't have enough resources.",
          "building 118 21: You don't meet the requirements yet."},
         "building 118 21"},
        {"the same at once",
         "",
         train(BUILDID::CHARIOT_PLANT, guard, 100, IMMEDIATELY),
         {"+100 soldiers, -81 Gold, -54000 Food, -54000 Wood, -11000 Iron, -2000 Mithril", "80 Gold: You don't have enough gold.",
          "53999 Food: +100 soldiers, -83 Gold, -53999 Food, -54000 Wood, -11000 Iron, -2000 Mithril",
          "53999 Wood: +100 soldiers, -83 Gold, -54000 Food, -53999 Wood, -11000 Iron, -2000 Mithril",
          "10999 Iron: +100 soldiers, -83 Gold, -54000 Food, -54000 Wood, -10999 Iron, -2000 Mithril",
          "1999 Mithril: +100 soldiers, -83 Gold, -54000 Food, -54000 Wood, -11000 Iron, -1999 Mithril"}},
        {"as many as there is room for",
         "",
         train(BUILDID::CHARIOT_PLANT, footman, 1060, NORMAL),
         {"-42400 Food, -42400 Wood; after 1: Other work has to end first.", "42399 Food: You don't have enough resources.",
          "42399 Wood: You don't have enough resources."}},
        {"with gold for the food",
         "give 1002 -10000000",
         train(BUILDID::CHARIOT_PLANT, guard, 100, GOLD_REPLACE),
         {"-130 Gold, -20000 Food, -54000 Wood, -11000 Iron, -2000 Mithril; after 1: Other work has to end first.",
          "129 Gold: You don't have enough gold.", "19999 Food: -130 Gold, -19999 Food, -54000 Wood, -11000 Iron, -2000 Mithril",
          "53999 Wood: -132 Gold, -20000 Food, -53999 Wood, -11000 Iron, -2000 Mithril",
          "10999 Iron: -132 Gold, -20000 Food, -54000 Wood, -10999 Iron, -2000 Mithril",
          "1999 Mithril: -132 Gold, -20000 Food, -54000 Wood, -11000 Iron, -1999 Mithril"}},
        {"more than that", "", train(BUILDID::CHARIOT_PLANT, footman, 1061, NORMAL), {"That can't be done now."}},
        {"with a boost",
         "give 406201 1",
         [=] {
             VeskDGetCtrl<backpackCtrl>().reqUseItem(406201, 1);
             train(BUILDID::CHARIOT_PLANT, footman, 2060, IMMEDIATELY)();
         },
         {"+2060 soldiers, -225 Gold, -82400 Food, -82400 Wood, -1 Training Drums ×1; after 1: That can't be done now.",
          "224 Gold: You don't have enough gold.", "82399 Food: +2060 soldiers, -227 Gold, -82399 Food, -82400 Wood, -1 Training Drums ×1",
          "82399 Wood: +2060 soldiers, -227 Gold, -82400 Food, -82399 Wood, -1 Training Drums ×1",
          "0 Training Drums ×1: That can't be done now."}},
        {"horsemen in the infantry's camp", "", train(BUILDID::CHARIOT_PLANT, 501, 1, NORMAL), {"You don't meet the requirements yet."}},
        {"traps",
         "",
         train(BUILDID::FORTRESS, trap, 170, IMMEDIATELY),
         {"+170 traps, -25 Gold, -10200 Food, -10200 Wood", "24 Gold: You don't have enough gold.",
          "10199 Food: +170 traps, -27 Gold, -10199 Food, -10200 Wood", "10199 Wood: +170 traps, -27 Gold, -10200 Food, -10199 Wood"}},
        {"a promotion",
         "troops 406 50",
         promote(406, 50, NORMAL),
         {"-50 soldiers, -14000 Food, -14000 Wood, -3000 Iron, -1000 Mithril; after 1: That can't be done now.",
          "13999 Food: You don't have enough resources.", "13999 Wood: You don't have enough resources.",
          "2999 Iron: You don't have enough resources.", "999 Mithril: You don't have enough resources.",
          "troops 406 49: That can't be done now."},
         "troops 406 49"},
        {"one at once",
         "troops 406 50",
         promote(406, 20, IMMEDIATELY),
         {"-8 Gold, -5600 Food, -5600 Wood, -1200 Iron, -400 Mithril; after 2: That can't be done now.",
          "7 Gold: You don't have enough gold.", "5599 Food: -10 Gold, -5599 Food, -5600 Wood, -1200 Iron, -400 Mithril",
          "5599 Wood: -10 Gold, -5600 Food, -5599 Wood, -1200 Iron, -400 Mithril",
          "1199 Iron: -10 Gold, -5600 Food, -5600 Wood, -1199 Iron, -400 Mithril",
          "399 Mithril: -10 Gold, -5600 Food, -5600 Wood, -1200 Iron, -399 Mithril"}},
        {"a second one beside it",
         "troops 406 50; troops 506 50",
         [=, id = ItemId(306)]() mutable { promote(id += 100, 20, NORMAL)(); },
         {"-20 soldiers, -5600 Food, -5600 Wood, -1200 Iron, -400 Mithril; after 1: Other work has to end first.",
          "5599 Food: You don't have enough resources.", "5599 Wood: You don't have enough resources.",
          "1199 Iron: You don't have enough resources.", "399 Mithril: You don't have enough resources."}},
        {"elite soldiers",
         "building 302 8; give 1020 1000",
         train(BUILDID::ELITE_PALACE, 907, 10, GOLD_REPLACE),
         {"-23000 Food, -23000 Wood, -200 Elite Points; after 1: Other work has to end first.",
          "22999 Food: -2 Gold, -22999 Food, -23000 Wood, -200 Elite Points",
          "22999 Wood: -2 Gold, -23000 Food, -22999 Wood, -200 Elite Points", "199 Elite Points: You don't have enough resources."}},
        {"their promotion",
         "building 302 8; troops 906 10; give 1020 1000",
         promote(906, 10, GOLD_REPLACE),
         {"-10 soldiers, -8000 Food, -8000 Wood, -100 Elite Points; after 1: That can't be done now.",
          "7999 Food: -10 soldiers, -2 Gold, -7999 Food, -8000 Wood, -100 Elite Points",
          "7999 Wood: -10 soldiers, -2 Gold, -8000 Food, -7999 Wood, -100 Elite Points",
          "99 Elite Points: You don't have enough resources."}},
        {"some at once meanwhile",
         "troops 406 50; troops 506 50",
         [=] { promote(506, 50, NORMAL)(), promote(406, 20, IMMEDIATELY)(); },
         {"-50 soldiers, -8 Gold, -19600 Food, -19600 Wood, -4200 Iron, -1400 Mithril; after 1: That can't be done now.",
          "7 Gold: You don't have enough gold.", "19599 Food: -50 soldiers, -10 Gold, -19599 Food, -19600 Wood, -4200 Iron, -1400 Mithril",
          "19599 Wood: -50 soldiers, -10 Gold, -19600 Food, -19599 Wood, -4200 Iron, -1400 Mithril",
          "4199 Iron: -50 soldiers, -10 Gold, -19600 Food, -19600 Wood, -4199 Iron, -1400 Mithril",
          "1399 Mithril: -50 soldiers, -10 Gold, -19600 Food, -19600 Wood, -4200 Iron, -1399 Mithril"}},
        {"that of the last soldier",
         "troops 406 1",
         promote(406, 1, NORMAL),
         {"-1 soldiers, -280 Food, -280 Wood, -60 Iron, -20 Mithril; after 1: That can't be done now.",
          "279 Food: You don't have enough resources.", "279 Wood: You don't have enough resources.",
          "59 Iron: You don't have enough resources.", "19 Mithril: You don't have enough resources."}},
        {"a promotion of the best", "troops 408 50", promote(guard, 20, IMMEDIATELY), {"You don't meet the requirements yet."}},
        {"a dismissal",
         "troops 401 25",
         [] { VeskDGetCtrl<armyCtrl>().fireArmyReq(401, 10, ARMY_OPTYPE::NORMAL_ARMY); },
         {"-10 soldiers; after 2: That can't be done now."}},
        {"one of wounded",
         "wound 25 401",
         [] { VeskDGetCtrl<armyCtrl>().fireArmyReq(401, 10, ARMY_OPTYPE::WOUNDED_ARMY); },
         {"free; after 2: That can't be done now."}},
    });
    train(BUILDID::CHARIOT_PLANT, footman, 100, NORMAL)();
    prepare("building 302 8; give 1020 1000; building 116 21");
    train(BUILDID::ELITE_PALACE, 907, 10, NORMAL)();
    auto& town = VeskDGetCtrl<cityCtrl>();
    town.upgradeBuildReq(town.getBuildCell(BUILDID::STABLES).value_or(BuildCell{}).index, NORMAL, BUILDID::STABLES);
    client->frames(2);
    const auto finish = [](int64_t queue) { return [=] { VeskDGetCtrl<queueCtrl>().speedUpQueueReq(queue, SPEEDUP_TYPE::GOLD); }; };
    const auto collect = [] { VeskDGetCtrl<armyCtrl>().getTrainArmyReq(BUILDID::CHARIOT_PLANT); };
    check({
        {"trained soldiers", "clock 3600", collect, {"+100 soldiers; after 1: That is finished already."}},
        {"horsemen in a camp that is being raised", "", train(BUILDID::STABLES, 501, 1, NORMAL), {"This building is busy now."}},
        {"others before they leave the camp",
         "clock 3600",
         train(BUILDID::CHARIOT_PLANT, footman, 1, NORMAL),
         {"Other work has to end first."}},
        {"their training finished for gold",
         "",
         finish(gQueueTypeDef::chariot_plant_queue),
         {"-11 Gold; after 1: That is finished already.", "10 Gold: You don't have enough gold.",
          "mapMode pyramid: You don't meet the requirements yet."},
         "mapMode pyramid"},
        {"that of the elite",
         "",
         finish(gQueueTypeDef::elite_queue),
         {"-20 Gold; after 1: That is finished already.", "19 Gold: You don't have enough gold.",
          "mapMode pyramid: You don't meet the requirements yet."},
         "mapMode pyramid"},
        {"their training given up",
         "",
         [] { VeskDGetCtrl<queueCtrl>().cancelQueueReq(gQueueTypeDef::chariot_plant_queue); },
         {"+2000 Food, +2000 Wood; after 1: That is finished already."}},
    });
    const auto boostsOfTwoPacks = [&] {
        client->realm().give(406202, 2);
        VeskDGetCtrl<backpackCtrl>().reqUseItem(406202, 2), client->frames(2);
        return VeskDGetCtrl<armyCtrl>().getSingleAddInfo()->itemCount;
    };
    const auto mayPromote = [] { return VeskDGetCtrl<armyCtrl>().isCanPromote(406); };
    checkFigures({
        {"soldiers who count as trained",
         [=] { return deedCount(Realm::seen(), Realm::seen().uid(), gDeed::TRAIN, footman); },
         {{"", 0}, {"clock 3600", 100}}},
        {"boosts of two packs of three", boostsOfTwoPacks, {{"", 6}}},
        {"some can be promoted", mayPromote, {{"troops 406 0", 0}, {"troops 406 1", 1}}},
        {"kinds of goods that a promotion takes", [=] { return std::ssize(armyLogic::getPromptResCanBuy(footman, guard, 1)); }, {{"", 4}}},
    });
}

TEST_F(RuleBook, OfWhatSoldiersCanDo) {
    prepare("city 22; building 302 8");
    constexpr ItemId guard = 408, trap = 803;
    constexpr std::string_view learned = "college; mastery 118 4; mastery 119 4; mastery 206 4; vip 5 3600";
    const auto hundredths = [](auto tell) { return [=] { return std::llround(100 * tell()); }; };
    const auto secondsFor = [=](int64_t bid, ItemId id) {
        return hundredths([=] { return armyLogic::getTrainResCast(bid, id)._costTime; });
    };
    const auto attribute = [=](ItemId id, std::string_view name) {
        return hundredths([=] { return armyLogic::getArmyAttrAndSp(id, name); });
    };
    const auto withRations = [&, eats = attribute(guard, ARMY_ATTR::COSTFOOD)] {
        client->realm().give(501801, 1);
        VeskDGetCtrl<backpackCtrl>().reqUseItem(501801, 1);
        client->frames(2);
        return eats();
    };
    const auto powerWith = [](Army::Counts troops) { return [=] { return std::llround(10 * armyltCtrl::powerOf(troops)); }; };
    const auto strength = [=](double armyLogic::Strength::*part) {
        return hundredths([=] { return armyLogic::getArmyShowADH(guard).*part; });
    };
    checkFigures({
        {"time to train a guard", secondsFor(BUILDID::CHARIOT_PLANT, guard), {{"", 1771}, {learned, 1441}}},
        {"time to build a trap", secondsFor(BUILDID::FORTRESS, trap), {{"", 720}, {learned, 501}}},
        {"time to heal a guard", hundredths([] { return armyLogic::getArmyCureTime(guard); }), {{"", 147}, {learned, 92}}},
        {"seconds to promote a hundred", [] { return armyLogic::getPromptTime(401, guard, 100); }, {{"", 1531}, {learned, 1246}}},
        {"traps that find room",
         [] { return armyLogic::getMaxTrapBuildCount(trap); },
         {{"", 340}, {"troops 801 14000; troops 401 1000", 0}, {"college; troops 801 14000", 0}}},
        {"a guard's attack", strength(&armyLogic::Strength::attack), {{"", 27573}, {learned, 42452}}},
        {"his defence", strength(&armyLogic::Strength::defence), {{"", 36158}, {learned, 50836}}},
        {"his life", strength(&armyLogic::Strength::life), {{"", 110191}, {learned, 161468}}},
        {"what he carries", attribute(guard, ARMY_ATTR::FREE_WEIGHT), {{"", 2200}, {learned, 3050}}},
        {"what he eats", attribute(guard, ARMY_ATTR::COSTFOOD), {{"", 114}, {learned, 114}}},
        {"what he eats of rations", withRations, {{"troops 408 1", 43}}},
        {"tenths of the power of three footmen and a guard", powerWith({{401, 3}, {guard, 1}}), {{"", 50}}},
        {"food for ten in an hour, in hundredths",
         hundredths([] { return VeskDGetCtrl<armyCtrl>().getTotalArmyCostFood(); }),
         {{"troops 408 10; troops 801 9", 1144}}},
        {"what skills add to his attack", [] { return armyltCtrl::getSpecialityAddition(408)[ARMY_ATTR::ATTACK]; }, {{"", 25}}},
        {"infantry of level 12 in the city",
         [] { return VeskDGetCtrl<armyCtrl>().getArmyCountByLv(1, 12); },
         {{"troops 411 2; troops 412 5; troops 512 7", 5}}},
        {"level of the first archers", [] { return armyLogic::getArmyLV(601); }, {{"", 1}}},
        {"kinds of soldiers", [] { return std::ssize(VeskDGetCtrl<armyCtrl>().getArmyIDList()); }, {{"", 57}}},
        {"the power of a footman", attribute(401, ARMY_ATTR::POWER), {{"", 50}}},
        {"a trap's attack", attribute(trap, ARMY_ATTR::ATTACK), {{"", 26800}, {learned, 34840}}},
    });
    const auto whileOneIsBuilt = [](int64_t bid, armyLogic::Capacity (*tell)()) {
        return [=] {
            change([=](Realm& realm) { existing(findIn(realm.player<City>().cells, bid, &BuildCell::bid)).state = BUILD_STATE::BUILDING; });
            return tell().total;
        };
    };
    const auto inACamp = [] { return armyLogic::getMaxTrainCount(BUILDID::CHARIOT_PLANT); };
    checkFigures({
        {"beds while a hospital is built",
         whileOneIsBuilt(BUILDID::HOSTPITAL, armyLogic::getHostpitalMaxCapacity),
         {{"", 23400}, {"college", 46800}}},
        {"soldiers in a camp while a tent is built", whileOneIsBuilt(BUILDID::MILITARY_TENT, inACamp), {{"", 940}}},
        {"what research adds to the beds", [] { return armyLogic::getHostpitalMaxCapacity().add; }, {{"", 0}, {"college", 31200}}},
        {"what it adds to the room for traps", [] { return armyLogic::getTotalTrapCapacity().add; }, {{"", 0}, {"college", 2910}}},
    });
}

TEST_F(RuleBook, OfTwoRevivals) {
    prepare("city 22; troops 407 100; kill 50 407; revival tree; revival springs; kill 40 407; give 301301 10; give 301801 10");
    auto& tree = VeskDGetCtrl<resurrectionCtrl>();
    auto& springs = VeskDGetCtrl<lifeWaterCtrl>();
    also["soldiers"] = [] { return VeskDGetCtrl<armyCtrl>().getInnerCityNormalArmy(); };
    also["for the tree"] = [&] { return tree.getUnResurrectionArmyCount(); };
    also["for the springs"] = [&] { return springs.getUnResurrectionArmyCount(); };
    check({
        {"two by the tree: first of those who wait only there",
         "",
         [&] { tree.reqResurrection(), tree.reqResurrection(); },
         {"-2 for the springs, -42 for the tree, +42 soldiers, -2 Seed of the Tree of Revival ... -42 for the springs, -42 for the tree, "
          "+42 soldiers, -2 Seed of the Tree of Revival; after 2: You don't meet the requirements yet.",
          "1 Seed of the Tree of Revival: You don't have enough of it."}},
        {"one by the springs",
         "",
         [&] { springs.reqResurrection(); },
         {"-21 for the springs, -21 for the tree, +21 soldiers, -1 Water of the Spring of Revival ... -8 for the springs, -8 for the tree, "
          "+8 soldiers, -1 Water of the Spring of Revival; after 3: You don't meet the requirements yet.",
          "0 Water of the Spring of Revival: You don't have enough of it.",
          "clock 86399: -21 for the springs, -21 for the tree, +21 soldiers, -1 Water of the Spring of Revival",
          "clock 86400: You don't meet the requirements yet."},
         "clock 86399; clock 86400"},
    });
    const auto openAfterAHundredFell = [&] {
        change([](Realm& realm) {
            fight(realm, {"test"},
                  {.attackers = {{.owner = realm.uid(), .troops = {{407, 100}}}}, .defenders = {{.troops = {{413, 9999}}}}});
        });
        return springs.getOpenLefttime() > 0;
    };
    checkFigures({{"the springs open when one of ten dies in a battle",
                   openAfterAHundredFell,
                   {{"revival springs 0; troops 407 1000", 1}, {"revival springs 0; troops 407 1001", 0}}}});
}

TEST_F(RuleBook, OfHealing) {
    client->command("cheat city 22");
    for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL}) client->realm().give(id, 10'000'000);
    also["soldiers"] = [] { return VeskDGetCtrl<armyCtrl>().getInnerCityNormalArmy(); };
    const auto heal = [](int mode) { return [=] { VeskDGetCtrl<armyCtrl>().cureWoundedArmyReq({{401, 40}, {408, 20}}, mode); }; };
    check({
        {"the wounded",
         "wound 100 401; wound 100 408",
         heal(NORMAL),
         {"-6200 Food, -6200 Wood, -1100 Iron, -200 Mithril; after 1: Other work has to end first.",
          "6199 Food: You don't have enough resources.", "6199 Wood: You don't have enough resources.",
          "1099 Iron: You don't have enough resources.", "199 Mithril: You don't have enough resources."}},
        {"the same at once",
         "wound 100 401; wound 100 408",
         heal(IMMEDIATELY),
         {"+60 soldiers, -2 Gold, -6200 Food, -6200 Wood, -1100 Iron, -200 Mithril; after 2: That can't be done now.",
          "1 Gold: You don't have enough gold.", "6199 Food: +60 soldiers, -4 Gold, -6199 Food, -6200 Wood, -1100 Iron, -200 Mithril",
          "6199 Wood: +60 soldiers, -4 Gold, -6200 Food, -6199 Wood, -1100 Iron, -200 Mithril",
          "1099 Iron: +60 soldiers, -4 Gold, -6200 Food, -6200 Wood, -1099 Iron, -200 Mithril",
          "199 Mithril: +60 soldiers, -4 Gold, -6200 Food, -6200 Wood, -1100 Iron, -199 Mithril"}},
        {"some at once meanwhile",
         "wound 100 401; wound 100 408",
         [=] { heal(NORMAL)(), heal(IMMEDIATELY)(); },
         {"+60 soldiers, -2 Gold, -12400 Food, -12400 Wood, -2200 Iron, -400 Mithril; after 1: That can't be done now.",
          "1 Gold: You don't have enough gold.", "12399 Food: +60 soldiers, -4 Gold, -12399 Food, -12400 Wood, -2200 Iron, -400 Mithril",
          "12399 Wood: +60 soldiers, -4 Gold, -12400 Food, -12399 Wood, -2200 Iron, -400 Mithril",
          "2199 Iron: +60 soldiers, -4 Gold, -12400 Food, -12400 Wood, -2199 Iron, -400 Mithril",
          "399 Mithril: +60 soldiers, -4 Gold, -12400 Food, -12400 Wood, -2200 Iron, -399 Mithril"}},
        {"half of it with legend crystals",
         "city 130 60; technology 170046 1; mapMode legendLord; give 1639 1000; wound 100 401; wound 100 408",
         heal(NORMAL),
         {"-3100 Food, -3100 Wood, -550 Iron, -100 Mithril, -26 Legend Crystals; after 1: Other work has to end first.",
          "3099 Food: You don't have enough resources.", "3099 Wood: You don't have enough resources.",
          "549 Iron: You don't have enough resources.", "99 Mithril: You don't have enough resources.",
          "25 Legend Crystals: -3100 Food, -3100 Wood, -550 Iron, -120 Mithril, -25 Legend Crystals",
          "give 1639 -990: -3100 Food, -4872 Wood, -1100 Iron, -200 Mithril, -10 Legend Crystals",
          "building 301 31: -3100 Food, -3100 Wood, -550 Iron, -100 Mithril, -26 Legend Crystals",
          "building 301 30: -6200 Food, -6200 Wood, -1100 Iron, -200 Mithril"},
         "give 1639 -990; building 301 31; building 301 30"},
        {"in the radiance war",
         "mapMode radiance; give 511101 100; wound 100 401; wound 100 408",
         heal(IMMEDIATELY),
         {"+60 soldiers, -1 Stone from the Quarry of Radiance; after 2: That can't be done now.",
          "0 Stone from the Quarry of Radiance: You don't have enough of it."}},
        {"in a war",
         "mapMode pyramid; wound 100 401; wound 100 408",
         heal(IMMEDIATELY),
         {"+60 soldiers, -2 Gold; after 1: Other work has to end first.", "1 Gold: You don't have enough gold."}},
        {"nobody",
         "wound 100 401",
         [] {
             VeskDGetCtrl<armyCtrl>().cureWoundedArmyReq({{401, 0}}, NORMAL);
         },
         {"That can't be done now."}},
        {"a treatment in a war, given up",
         "mapMode nebula; wound 100 401; wound 100 408",
         [=] {
             heal(NORMAL)();
             VeskDGetCtrl<queueCtrl>().cancelQueueReq(gQueueTypeDef::nebula_war_hostpital_queue);
             heal(IMMEDIATELY)();
         },
         {"+60 soldiers, -2 Gold; after 2: That can't be done now.", "1 Gold: You don't have enough gold."}},
    });
    const auto after = [&](int mode, auto tell) { return [&, heal = heal(mode), tell] { return heal(), client->frames(2), tell(); }; };
    checkFigures({
        {"seconds until a war's doctors heal at once again",
         after(IMMEDIATELY, [] { return VeskDGetCtrl<armyCtrl>().getHostpitalPyramidWarCDQueueTime(); }),
         {{"mapMode pyramid; wound 100 401; wound 100 408", 600}}},
        {"wounded under treatment",
         after(NORMAL, [] { return VeskDGetCtrl<armyCtrl>().getCuringArmyCount(gQueueTypeDef::hostpital_queue).value_or(0); }),
         {{"wound 100 401; wound 100 408", 60}}},
    });
}

TEST_F(RuleBook, OfWarframes) {
    client->command("cheat city 130 60");
    client->command("cheat warframes 0");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::METEOR_CRYSTAL, gIDDef::GOLD})
        client->realm().give(id, 10'000'000);
    auto& armour = VeskDGetCtrl<armorSystemCtrl>();
    const auto forge = [&](int64_t count, int mode) { return [=, &armour] { armour.reqArmorSystemForging({10004, count, mode}); }; };
    const auto wear = [&](int64_t count) { return [=, &armour] { armour.reqArmorSystemWearArmor({count, 10004}); }; };
    check({
        {"a chariot's warframes",
         "",
         forge(10, NORMAL),
         {"-14000 Food, -14000 Wood, -3000 Iron, -10 Meteor Crystals; after 1: Other work has to end first.",
          "13999 Food: You don't have enough resources.", "13999 Wood: You don't have enough resources.",
          "2999 Iron: You don't have enough resources.", "9 Meteor Crystals: You don't have enough resources.",
          "technology 170049 0: You don't meet the requirements yet.", "building 101 130 55: You don't meet the requirements yet."},
         "technology 170049 0; building 101 130 55"},
        {"as many as the statue forges",
         "",
         forge(600, GOLD_REPLACE),
         {"-840000 Food, -840000 Wood, -180000 Iron, -600 Meteor Crystals; after 1: Other work has to end first.",
          "839999 Food: -2 Gold, -839999 Food, -840000 Wood, -180000 Iron, -600 Meteor Crystals",
          "839999 Wood: -2 Gold, -840000 Food, -839999 Wood, -180000 Iron, -600 Meteor Crystals",
          "179999 Iron: -2 Gold, -840000 Food, -840000 Wood, -179999 Iron, -600 Meteor Crystals",
          "599 Meteor Crystals: You don't have enough resources."}},
        {"more than that", "", forge(601, NORMAL), {"That can't be done now."}},
        {"a single one",
         "",
         forge(1, NORMAL),
         {"-1400 Food, -1400 Wood, -300 Iron, -1 Meteor Crystals; after 1: Other work has to end first.",
          "1399 Food: You don't have enough resources.", "1399 Wood: You don't have enough resources.",
          "299 Iron: You don't have enough resources.", "0 Meteor Crystals: You don't have enough resources.",
          "mapMode pyramid: You don't meet the requirements yet.",
          "building 101 130 56: -1400 Food, -1400 Wood, -300 Iron, -1 Meteor Crystals"},
         "mapMode pyramid; building 101 130 56"},
        {"one at once", "", forge(1, IMMEDIATELY), {"That can't be done now."}},
        {"a soldier who wears one",
         "",
         [] { VeskDGetCtrl<armyCtrl>().trainArmyReq(BUILDID::CHARIOT_PLANT, 413, 1, NORMAL); },
         {"You don't meet the requirements yet."}},
        {"a warframe for each",
         "warframes 20; troops 712 50",
         wear(10),
         {"-10 Mountain Warframe; after 2: You don't have enough of it.", "9 Mountain Warframe: You don't have enough of it.",
          "technology 170049 0: You don't meet the requirements yet.", "troops 712 9: That can't be done now."},
         "technology 170049 0; troops 712 9"},
        {"a warframe for the last soldier",
         "warframes 1; troops 712 1",
         wear(1),
         {"-1 Mountain Warframe; after 1: You don't have enough of it.", "0 Mountain Warframe: You don't have enough of it."}},
        {"as many as he can put on at once",
         "warframes 6000; troops 712 6000",
         wear(5000),
         {"-5000 Mountain Warframe; after 1: You don't have enough of it.", "4999 Mountain Warframe: You don't have enough of it."}},
        {"more than those", "warframes 6000; troops 712 6000", wear(5001), {"That can't be done now."}},
        {"warframes for all",
         "warframes 20; troops 712 50; troops 412 10",
         [&] { armour.reqOneKeyWearArmor(); },
         {"-10 Lion Warframe, -20 Mountain Warframe; after 1: You don't have enough of it.",
          "9 Lion Warframe: -9 Lion Warframe, -20 Mountain Warframe", "19 Mountain Warframe: -10 Lion Warframe, -19 Mountain Warframe",
          "technology 170049 0: -10 Lion Warframe"},
         "technology 170049 0"},
        {"an exchange",
         "bag 100",
         [&] {
             armour.reqArmorExchange({6, 1});
         },
         {"-5 War Badge, +1 Training Drums ×3; after 10: You have reached the limit for this item.",
          "4 War Badge: You don't have enough of it."}},
        {"several at once",
         "bag 100",
         [&] {
             armour.reqArmorExchange({5, 2});
         },
         {"-16 10 Meteor Crystals, +2 100 Meteor Crystals; after 2: You have reached the limit for this item.",
          "15 10 Meteor Crystals: You don't have enough of it."}},
    });
    const auto secondsOfWork = [=, this] {
        forge(10, NORMAL)(), client->frames(2);
        return VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::armor_forging)->remaining();
    };
    checkFigures({{"seconds to forge ten", secondsOfWork, {{"", 240}}},
                  {"kinds of soldiers in a camp who wear them",
                   [] { return std::ssize(VeskDGetCtrl<armyCtrl>().getWarframeInfo(BUILDID::CHARIOT_PLANT)); },
                   {{"", 1}}}});
}

TEST_F(RuleBook, OfLineUps) {
    client->command("cheat city 30 17");
    const std::vector<int64_t> heroes = VeskDGetCtrl<heroCtrl>().getHeroInCastleNotDefend();
    const auto presetOf = [&](ItemId id, int64_t count, int slot = 1) {
        return [=] { VeskDGetCtrl<armyCtrl>().setArmyCompile({{id, count}}, slot, {{.heroID = heroes.at(0)}}, {}); };
    };
    const auto preset = [&](int64_t count, int slot) { return presetOf(401, count, slot); };
    const auto defend = [&](int slot, HeroList line, ArmsInfo arms = {}) {
        return [=] { VeskDGetCtrl<armyCtrl>().setDefendCompileInfo(slot, arms, line); };
    };
    const auto serve = [&](int pos) {
        return [=] { VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessSetHero({1, 1, pos, heroes.at(0)}); };
    };
    check({
        {"a defence", "", defend(4, {{.heroID = heroes.at(0)}, {.heroID = heroes.at(1)}}), {"free"}},
        {"a fifth one", "", defend(5, {{.heroID = heroes.at(0)}}), {"That can't be done now."}},
        {"one without a number", "", defend(0, {{.heroID = heroes.at(0)}}), {"That can't be done now."}},
        {"one hero twice", "", defend(1, {{.heroID = heroes.at(0)}, {.heroID = heroes.at(0)}}), {"That can't be done now."}},
        {"a hero in each place",
         "",
         defend(1, {{heroes.at(0)}, {heroes.at(1)}, {heroes.at(2)}, {heroes.at(3)}, {heroes.at(4)}}),
         {"free", "building 101 29: That can't be done now."},
         "building 101 29"},
        {"one who isn't his", "", defend(1, {{heroes.at(0)}, {1}}), {"That can't be done now."}},
        {"an artifact", "", defend(1, {{heroes.at(0)}}, {20002}), {"free"}},
        {"two of them", "", defend(1, {{heroes.at(0)}}, {20002, 20003}), {"That can't be done now."}},
        {"the defence in use", "", [] { VeskDGetCtrl<armyCtrl>().activeDefendCompile(4); }, {"free"}},
        {"a fifth one in use", "", [] { VeskDGetCtrl<armyCtrl>().activeDefendCompile(5); }, {"That can't be done now."}},
        {"a preset's name",
         "",
         [] { VeskDGetCtrl<armyCtrl>().setArmyCompileName(4, "Guard"); },
         {"free; after 1: That can't be done now."}},
        {"that of a fifth one", "", [] { VeskDGetCtrl<armyCtrl>().setArmyCompileName(5, "Guard"); }, {"That can't be done now."}},
        {"that of the first one",
         "",
         [] { VeskDGetCtrl<armyCtrl>().setArmyCompileName(1, "At"); },
         {"free; after 1: That can't be done now."}},
        {"a preset", "", preset(104'290, 4), {"free"}},
        {"one of nobody", "", preset(0, 1), {"That can't be done now."}},
        {"one of a single soldier", "", preset(1, 1), {"free"}},
        {"one of traps", "", presetOf(801, 1), {"That can't be done now."}},
        {"one of who doesn't exist", "", presetOf(499, 1), {"That can't be done now."}},
        {"one too large", "", preset(104'291, 1), {"One march can't take so many soldiers."}},
        {"a fifth preset", "", preset(100, 5), {"That can't be done now.", "privilege 3: free"}, "privilege 3"},
        {"a privileged lord's seventh", "privilege 3", preset(100, 7), {"That can't be done now."}},
        {"a hero's service", "", serve(1), {"free", "building 122 30 16: You don't meet the requirements yet."}, "building 122 30 16"},
        {"one at the last place", "", serve(3), {"free"}},
        {"one at no place", "", serve(4), {"That can't be done now."}},
        {"one before the first", "", serve(0), {"That can't be done now."}},
        {"its end",
         "",
         [&] {
             serve(1)(), VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessCancelHero({1, 1, 1, heroes.at(0)});
         },
         {"free"}},
        {"that of another",
         "",
         [&] {
             serve(1)(), VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessCancelHero({1, 1, 1, heroes.at(1)});
         },
         {"That can't be done now."}},
        {"that at another place",
         "",
         [&] {
             serve(1)(), VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessCancelHero({1, 1, 2, heroes.at(0)});
         },
         {"That can't be done now."}},
    });
    const auto keepTooMany = [&] {
        preset(104'291, 1)(), client->frames(2);
        return std::ssize(Realm::seen().player<Army>().presets);
    };
    const auto killedByARally = [&] {
        VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessSetHero({1, gMilitaryCampType::ORDER_CAMP, 3, heroes.at(0)});
        client->frames(2);
        const Realm& realm = Realm::seen();
        const battle::Battle rally{.attackers = {musterForce(realm, realm.uid(), {{401, 1'000'000}})},
                                   .defenders = {{.troops = {{401, 3'000'000}}}}};
        return foresee(realm, {"test", 0, true}, rally).attackers.front().killed;
    };
    checkFigures({{"presets after one that is too large", keepTooMany, {{"", 0}}},
                  {"what he gives to a rally",
                   [&] {
                       return buffOfHero(Realm::seen(), Realm::running().uid(), {1, 1, 2, heroes.at(0)});
                   },
                   {{"", 46}, {"heroes 60", 56}}},
                  {"enemies who fall to his rally", killedByARally, {{"", 15'883}}}});
}
