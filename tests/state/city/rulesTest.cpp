#include <fmt/format.h>

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/activities.h"
#include "state/army/armyCtrl.h"
#include "state/army/resurrectionCtrl.h"
#include "state/battle/fights.h"
#include "state/city/buffCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/city/legendMCtrl.h"
#include "state/city/npcTipClient.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/city/walls.h"
#include "state/city/wallsCtrl.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/masteries/specializationRead.h"
#include "state/queues/queueCtrl.h"
#include "state/ruleBook.h"

namespace {
cityCtrl& town() { return VeskDGetCtrl<cityCtrl>(); }
}  // namespace

TEST_F(RuleBook, OfBuilding) {
    for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON}) client->realm().give(id, 100'000'000);
    const auto build = [&](int64_t bid, int mode) { return [=] { town().addBuildReq(buildLogic::freeSite(bid).value_or(0), mode, bid); }; };
    const auto raise = [&](int64_t bid, int mode) {
        return [=] {
            const int64_t iid = town().getBuildMaxLv(bid).iid;
            town().upgradeBuildReq(town().getBuildCell(bid, iid).value_or(BuildCell{}).index, mode, bid);
        };
    };
    const auto star = [&](int64_t bid, int mode) {
        return [=] { town().upgradeBuildStarReq(town().getBuildCell(bid).value_or(BuildCell{}).index, mode, bid); };
    };
    using namespace OPERATE_MODE;
    also["hours with a second builder"] = [] { return VeskDGetCtrl<queueCtrl>().getBuilderStay() / 3600; };
    const ItemId contract = backpackltCtrl::itemsWithEffect(gItemEffectDef::ADD_BUILD_QUEUE).front();
    check({
        {"a market",
         "building 101 5",
         build(BUILDID::MARKET, NORMAL),
         {"-45 Food, -45 Wood; after 1: You can't have more of this building.", "44 Food: You don't have enough resources.",
          "44 Wood: You don't have enough resources.", "building 101 4: You don't meet the requirements yet."},
         "building 101 4"},
        {"farms at once",
         "building 101 10",
         build(BUILDID::FARM, IMMEDIATELY),
         {"-20 Food, -45 Wood, +1 Experience; after 7: You can't have more of this building.",
          "19 Food: -2 Gold, -19 Food, -45 Wood, +1 Experience", "44 Wood: -2 Gold, -20 Food, -44 Wood, +1 Experience"}},
        {"depots for nothing",
         "building 101 10",
         build(BUILDID::DEPOT, FREE),
         {"-45 Food, -45 Wood, +1 Experience; after 1: You can't have more of this building.", "44 Food: You don't have enough resources.",
          "44 Wood: You don't have enough resources."}},
        {"a castle's next level",
         "city 10",
         raise(BUILDID::CASTLE, NORMAL),
         {"-87750 Food, -87750 Wood, -17550 Iron; after 1: This building is busy now.", "87749 Food: You don't have enough resources.",
          "87749 Wood: You don't have enough resources.", "17549 Iron: You don't have enough resources.",
          "building 102 9: You don't meet the requirements yet."},
         "building 102 9"},
        {"the same at once",
         "city 10",
         raise(BUILDID::CASTLE, IMMEDIATELY),
         {"-618 Gold, -87750 Food, -87750 Wood, -17550 Iron, +975 Experience; after 1: You don't meet the requirements yet.",
          "617 Gold: You don't have enough gold.", "87749 Food: -620 Gold, -87749 Food, -87750 Wood, -17550 Iron, +975 Experience",
          "87749 Wood: -620 Gold, -87750 Food, -87749 Wood, -17550 Iron, +975 Experience",
          "17549 Iron: -620 Gold, -87750 Food, -87750 Wood, -17549 Iron, +975 Experience",
          "no more than that: You don't have enough gold."}},
        {"the same for nothing", "city 10", raise(BUILDID::CASTLE, FREE), {"It is too early to finish it for free."}},
        {"with gold for the food",
         "city 10; give 1002 -100000000",
         raise(BUILDID::CASTLE, GOLD_REPLACE),
         {"-245 Gold, -20000 Food, -87750 Wood, -17550 Iron; after 1: This building is busy now.", "244 Gold: You don't have enough gold.",
          "19999 Food: -245 Gold, -19999 Food, -87750 Wood, -17550 Iron", "87749 Wood: -247 Gold, -20000 Food, -87749 Wood, -17550 Iron",
          "17549 Iron: -247 Gold, -20000 Food, -87750 Wood, -17549 Iron"}},
        {"a turret above the castle",
         "building 101 6",
         raise(BUILDID::TURRET, IMMEDIATELY),
         {"That can't be done now.", "building 101 7: -81 Food, -81 Wood, +3 Experience"},
         "building 101 7"},
        {"what is short enough to cost no time",
         "city 6; building 111 5; vip 1",
         raise(BUILDID::EMBASSY, FREE),
         {"-2520 Food, -2520 Wood, +52 Experience; after 1: You don't meet the requirements yet.",
          "2519 Food: You don't have enough resources.", "2519 Wood: You don't have enough resources.",
          "vip 0: It is too early to finish it for free."},
         "vip 0"},
        {"the same at once",
         "city 6; building 111 5; vip 1",
         raise(BUILDID::EMBASSY, IMMEDIATELY),
         {"-2520 Food, -2520 Wood, +52 Experience; after 1: You don't meet the requirements yet.",
          "2519 Food: -2 Gold, -2519 Food, -2520 Wood, +52 Experience", "2519 Wood: -2 Gold, -2520 Food, -2519 Wood, +52 Experience",
          "vip 0: -4 Gold, -2520 Food, -2520 Wood, +52 Experience"},
         "vip 0"},
        {"one with gold for a badge",
         "city 35; give 301101 1",
         raise(BUILDID::CASTLE, GOLD_REPLACE),
         {"-42107 Gold, -18900000 Food, -18900000 Wood, -3780000 Iron, -1 War Badge; after 1: This building is busy now.",
          "42106 Gold: You don't have enough gold.",
          "18899999 Food: -42109 Gold, -18899999 Food, -18900000 Wood, -3780000 Iron, -1 War Badge",
          "18899999 Wood: -42109 Gold, -18900000 Food, -18899999 Wood, -3780000 Iron, -1 War Badge",
          "3779999 Iron: -42109 Gold, -18900000 Food, -18900000 Wood, -3779999 Iron, -1 War Badge",
          "0 War Badge: -42137 Gold, -18900000 Food, -18900000 Wood, -3780000 Iron"}},
        {"the highest", "city 130", raise(BUILDID::CASTLE, IMMEDIATELY), {"There is no higher level."}},
        {"a nebula palace's",
         "city 130; building 305 1; nebulaTower 2; give 203801 2; give 1027 200000",
         raise(BUILDID::NEBULA_PALACE, NORMAL),
         {"-72000000 Food, -72000000 Wood, -180000 Crystal, -2 Nebula Blueprint; after 1: This building is busy now.",
          "71999999 Food: You don't have enough resources.", "71999999 Wood: You don't have enough resources.",
          "179999 Crystal: You don't have enough resources.", "1 Nebula Blueprint: You are missing some of the items needed.",
          "nebulaTower 1: You don't meet the requirements yet."},
         "nebulaTower 1"},
        {"a castle's star",
         "city 90; give 311001 30",
         star(BUILDID::CASTLE, NORMAL),
         {"-18000000 Food, -18000000 Wood, -7 Amber; after 1: This building is busy now.",
          "17999999 Food: You don't have enough resources.", "17999999 Wood: You don't have enough resources.",
          "6 Amber: You are missing some of the items needed.", "building 101 89: That can't be done now."},
         "building 101 89"},
        {"three stars with time",
         "city 90 1; building 101 90 2; give 311001 90",
         [star, next = 0]() mutable {
             constexpr int64_t buildings[] = {BUILDID::EMBASSY, BUILDID::RANGE, BUILDID::STABLES};
             star(buildings[next++ % 3], NORMAL)();
         },
         {"-6480000 Food, -6480000 Wood, -9 Amber ... -7380000 Food, -7380000 Wood, -9 Amber; after 2: Other work has to end first.",
          "6479999 Food: You don't have enough resources.", "6479999 Wood: You don't have enough resources.",
          "8 Amber: You are missing some of the items needed.", "building 101 90 1: That can't be done now."},
         "building 101 90 1"},
        {"a statue's",
         "city 100 56; building 304 1 0; give 311001 30",
         star(BUILDID::STAR_BRAVE_STATUE, IMMEDIATELY),
         {"-150 Gold, -18000000 Food, -18000000 Wood, -7 Amber ... -175 Gold, -18900000 Food, -18900000 Wood, -9 Amber; after 2: That "
          "can't be done now.",
          "149 Gold: You don't have enough gold.", "17999999 Food: -152 Gold, -17999999 Food, -18000000 Wood, -7 Amber",
          "17999999 Wood: -152 Gold, -18000000 Food, -17999999 Wood, -7 Amber", "6 Amber: You are missing some of the items needed.",
          "building 101 100 55: That can't be done now."},
         "building 101 100 55"},
        {"a star beyond the last", "city 130 100", star(BUILDID::CASTLE, IMMEDIATELY), {"This can't take any more stars."}},
        {"a demolition", "city 10", [] { town().demolishBuildReq(1107); }, {"free; after 1: This building is busy now."}},
        {"a castle's", "city 10", [] { town().demolishBuildReq(1050); }, {"This building can't be demolished."}},
        {"the second builder",
         "",
         [] { town().openChargeQueueReq(1); },
         {"+48 hours with a second builder, -250 Gold", "249 Gold: You don't have enough gold."}},
        {"three times as long",
         "",
         [] { town().openChargeQueueReq(3); },
         {"+144 hours with a second builder, -750 Gold", "749 Gold: You don't have enough gold."}},
        {"a contract with him",
         fmt::format("give {} 3", contract),
         [=] { VeskDGetCtrl<backpackCtrl>().reqUseItem(contract, 2); },
         {"+16 hours with a second builder, -2 Builder Contract; after 2: You don't have enough of it.",
          "1 Builder Contract: You don't have enough of it."}},
        {"more ground",
         "building 101 5",
         [] { town().openGroundReq(1221); },
         {"-5000 Food, -5000 Wood; after 1: That can't be done now.", "4999 Food: You don't have enough resources.",
          "4999 Wood: You don't have enough resources.", "building 101 4: You don't meet the requirements yet."},
         "building 101 4"},
    });

    prepare("city 29; building 105 20; give 1005 10000000");
    town().upgradeBuildReq(1050, NORMAL, BUILDID::CASTLE);
    town().openChargeQueueReq(1);
    client->frames(2);
    const int64_t stays = VeskDGetCtrl<queueCtrl>().getBuilderStay(),
                  needed = buildLogic::isCanUpgrade(BUILDID::DEPOT, 0).requirement->_costtime;
    const std::string longEnough = fmt::format("clock {}", stays - needed);
    const auto works = [=, this](int64_t bid, int64_t iid) {
        return [=, this] {
            town().upgradeBuildReq(town().getBuildCell(BUILDID::FARM, 2)->index, NORMAL, BUILDID::FARM);
            client->frames(2);
            return buildLogic::getQueueType(bid, iid).has_value();
        };
    };
    checkFigures({{"whether a second market may be built", [] { return buildLogic::isCanBuild(BUILDID::MARKET).ok; }, {{"", 0}}},
                  {"builders without work", [] { return buildLogic::getIdleBuildQueue().has_value(); }, {{"", 1}, {"clock 172801", 0}}},
                  {"whether somebody raises the second farm", works(BUILDID::FARM, 2), {{"building 201 5", 1}}},
                  {"the first one", works(BUILDID::FARM, 1), {{"building 201 5", 0}}},
                  {"the wall", works(BUILDID::WALLS, 2), {{"building 201 5", 0}}}});
    const auto busy = [](int64_t bid) { return std::ssize(buildLogic::isCanUpgrade(bid, 0).requirement->_buildQueueList); };
    checkFigures(
        {{"builders who have to end first", [=] { return busy(BUILDID::DEPOT); }, {{longEnough, 0}, {longEnough + "; clock 1", 1}}}});
    check({{"a level by the second builder",
            longEnough,
            raise(BUILDID::DEPOT, NORMAL),
            {"-667500 Food, -667500 Wood, -135000 Iron, -27000 Mithril; after 1: This building is busy now.",
             "667499 Food: You don't have enough resources.", "667499 Wood: You don't have enough resources.",
             "134999 Iron: You don't have enough resources.", "26999 Mithril: You don't have enough resources.",
             "clock 1: That can't be done now."},
            "clock 1"},
           {"with gold once he stays too short",
            longEnough + "; clock 1",
            raise(BUILDID::DEPOT, GOLD_REPLACE),
            {"That can't be done now."}}});

    prepare("city 90 1; building 101 90 2; give 311001 30");
    const int64_t hospital = town().getBuildCellList(BUILDID::HOSTPITAL).front().index;
    town().upgradeBuildStarReq(hospital, NORMAL, BUILDID::HOSTPITAL);
    client->frames(2);
    check(
        {{"a hospital's demolition while its star rises", "", [=] { town().demolishBuildReq(hospital); }, {"This building is busy now."}}});
}

TEST_F(RuleBook, OfPlacesInTheFields) {
    prepare("city 10; give 505101 2");
    const auto change = [](int64_t from, int64_t to) { return [=] { town().exchangeBuildReq(from, to); }; };
    constexpr int64_t farm = 1107, sawmill = 1102, other = 1103, closed = 1130, inner = 1061;
    town().demolishBuildReq(other);
    client->frames(2);
    check({
        {"two buildings' places",
         "",
         change(farm, sawmill),
         {"-1 Builders' Crane; after 2: You don't have enough of it.", "0 Builders' Crane: You don't have enough of it."}},
        {"that of a building at work", "", change(farm, other), {"This building is busy now."}},
        {"from that one", "", change(other, farm), {"This building is busy now."}},
        {"an empty one",
         "clock 7200",
         change(farm, other),
         {"-1 Builders' Crane; after 1: There is no building here.", "0 Builders' Crane: You don't have enough of it."}},
        {"the same one", "", change(farm, farm), {"That can't be done now."}},
        {"one inside the walls", "", change(farm, inner), {"That can't be done now."}},
        {"one on closed ground", "", change(farm, closed), {"That can't be done now."}},
        {"from there", "", change(closed, farm), {"That can't be done now."}},
    });
}

TEST_F(RuleBook, OfFields) {
    client->realm().give(gIDDef::GOLD, 100'000);
    client->command("cheat city 12");
    check({
        {"a harvest",
         "clock 3600",
         [] { town().collectResReq(BUILDID::FARM, 1); },
         {"+18600 Food; after 1: You don't have enough resources."}},
        {"a harvest into full stores",
         "clock 3600; give 1002 2000000000",
         [] { town().collectResReq(BUILDID::FARM, 1); },
         {"Your stores can't hold more of this resource."}},
        {"a boost for gold",
         "",
         [] { town().speedUpResReq(BUILDID::FARM, 1, BUILD_EXCHANGE_MODE::GOLD); },
         {"-40 Gold; after 1: A boost of this kind is already active.", "39 Gold: You don't have enough gold."}},
        {"one for mithril",
         "city 30",
         [] { town().speedUpResReq(BUILDID::STEEL, 1, BUILD_EXCHANGE_MODE::GOLD); },
         {"-60 Gold; after 1: A boost of this kind is already active.", "59 Gold: You don't have enough gold."}},
        {"a boost by an item",
         "bag 2",
         [] {
             const int64_t effect = buildLogic::getOutputEffect(BUILDID::FARM);
             town().speedUpResReq(BUILDID::FARM, 1, BUILD_EXCHANGE_MODE::TOOLS, VeskDGetCtrl<buffCtrl>().getBuffItemArray(effect).at(0));
         },
         {"-1 Farm Boost; after 1: A boost of this kind is already active.", "0 Farm Boost: You don't have enough of it."}},
        {"thanks for a farm",
         "",
         [] { VeskDGetCtrl<npcTipClient>().reqTipReward(BUILDID::FARM, 12); },
         {"+1200 Food, +1200 Wood; after 1: You have taken this reward already."}},
        {"for one that doesn't stand",
         "",
         [] { VeskDGetCtrl<npcTipClient>().reqTipReward(BUILDID::FARM, 13); },
         {"You have taken this reward already."}},
    });
}

TEST_F(RuleBook, OfBoosts) {
    client->command("cheat city 16");
    client->command("cheat army");
    client->command("cheat bag 3");
    const auto use = [](int64_t effect) {
        return [=] { VeskDGetCtrl<backpackCtrl>().reqUseItem(VeskDGetCtrl<buffCtrl>().getBuffItemArray(effect).at(0), 1); };
    };
    using namespace gBuffEffect;
    check({
        {"a peace shield",
         "mapCity me 300 300; mapCity 200003 305 300; shield 200003 0",
         use(PEACE_SHIELD),
         {"-1 Peace Shield: 8 hours; after 4: You don't have enough of it.", "0 Peace Shield: 8 hours: You don't have enough of it.",
          "city 5: Nobody attacks or scouts you before castle level 6.",
          "march me attack 305 300: Your troops are on their way to attack. Raise the shield after the battle, or recall them first."},
         "city 5; march me attack 305 300"},
        {"a veil against scouts beside it",
         "",
         use(ANTI_SCOUT),
         {"Your city is protected for that long anyway.", "city 5: Nobody attacks or scouts you before castle level 6."},
         "city 5"},
        {"a day's veil under a shield that lasts nine tenths of that",
         "clock 864000; shield me 77760",
         use(ANTI_SCOUT),
         {"Your city is protected for that long anyway.", "clock 1: -1 Desert Mist: 1 day"},
         "clock 1"},
        {"camouflage, and then its opposite",
         "clock 864000",
         [=, time = 0]() mutable { use(time++ ? LURE_ENEMY : CAMOUFLAGE)(); },
         {"-1 Phantom Army: 1 day; after 1: The scouts are deceived already into seeing the opposite. Wait until that ends.",
          "0 Phantom Army: 1 day: You don't have enough of it."}},
        {"less hunger",
         "",
         use(FOOD_CONSUME_REDUCE),
         {"-1 Lean Rations: 1 day; after 3: You don't have enough of it.", "0 Lean Rations: 1 day: You don't have enough of it.",
          "army 0: You have no soldiers to feed. Train some first."},
         "army 0"},
        {"more mithril",
         "",
         use(MITHRIL_OUTPUT_BOOST),
         {"-1 Mithril Boost; after 3: You don't have enough of it.", "0 Mithril Boost: You don't have enough of it."}},
        {"faster building",
         "",
         use(BUILD_SPEED_BOOST),
         {"-1 Builders' Charm +10%: 8 hours; after 3: You don't have enough of it.",
          "0 Builders' Charm +10%: 8 hours: You don't have enough of it.",
          "city 130 120: All is built. There is nothing left to speed up."},
         "city 130 120"},
        {"a veil that is taken off",
         "clock 864000",
         [=, time = 0]() mutable {
             if (time++ % 2) VeskDGetCtrl<buffCtrl>().closeAntiScoutBuff();
             else use(ANTI_SCOUT)();
         },
         {"-1 Desert Mist: 1 day ... free; after 6: You don't have enough of it.", "0 Desert Mist: 1 day: You don't have enough of it."}},
        {"no veil", "", [] { VeskDGetCtrl<buffCtrl>().closeAntiScoutBuff(); }, {"That can't be done now."}},
    });
    const auto peace = [] {
        const auto shield = VeskDGetCtrl<buffCtrl>().queryCityBuff(PEACE_SHIELD);
        return shield ? shield->remaining() : 0;
    };
    const auto peaceOfTwo = [=, this] {
        VeskDGetCtrl<backpackCtrl>().reqUseItem(VeskDGetCtrl<buffCtrl>().getBuffItemArray(PEACE_SHIELD).at(0), 2);
        client->frames(2);
        return peace();
    };
    checkFigures({{"seconds of a newcomer's peace", peace, {{"", 259199}, {"clock 259198", 1}, {"clock 259199", 0}}},
                  {"seconds of peace by two shields of eight hours", peaceOfTwo, {{"clock 864000", 57600}}}});
}

TEST_F(RuleBook, OfTheWorkshop) {
    client->command("cheat city 12");
    client->command("cheat vip 8");
    client->realm().give(gIDDef::GOLD, 10'000);
    constexpr ItemId white = 200101, green = 200102;
    const auto refine = [](ItemId material) { return [=] { VeskDGetCtrl<stuffWorkshopCtrl>().sendRefinery(material); }; };
    const auto openSlot = [slot = 2]() mutable { VeskDGetCtrl<stuffWorkshopCtrl>().sendOpenPos(++slot); };
    check({
        {"more places",
         "",
         openSlot,
         {"-100 Gold ... -1500 Gold; after 5: That can't be done now.", "99 Gold: You don't have enough gold.",
          "city 9: You don't meet the requirements yet.", "city 10: -100 Gold"},
         "city 9; city 10"},
        {"more places with a lower VIP",
         "vip 7",
         openSlot,
         {"-100 Gold ... -800 Gold; after 4: You don't meet the requirements yet.", "99 Gold: You don't have enough gold."}},
        {"a white material",
         "",
         refine(white),
         {"free; after 2: Other work has to end first.", "city 9: You don't meet the requirements yet."},
         "city 9"},
        {"a green one",
         "vip 13",
         refine(green),
         {"free; after 2: Other work has to end first.", "vip 12: You don't meet the requirements yet."},
         "vip 12"},
    });
    refine(white)();
    refine(white)();
    client->frames(2);
    constexpr ItemId otherWhite = 200201;
    const auto collect = [] { VeskDGetCtrl<stuffWorkshopCtrl>().sendGetStuff(); };
    const auto give = [](int position) { return [=] { VeskDGetCtrl<stuffWorkshopCtrl>().sendCancelRefinery(position); }; };
    check({
        {"what is done", "clock 3600", collect, {"+1 Raw Leather; after 1: That is finished already."}},
        {"both", "clock 7200", collect, {"+2 Raw Leather; after 1: That is finished already."}},
        {"what has begun", "", give(1), {"That can't be done now."}},
        {"what waits", "", give(2), {"free; after 1: That is finished already."}},
        {"a third one beside a finished one", "clock 3600", refine(white), {"Other work has to end first."}},
        {"their end for gold",
         "",
         [] { VeskDGetCtrl<queueCtrl>().speedUpQueueReq(gQueueTypeDef::stuff_workshop, SPEEDUP_TYPE::GOLD); },
         {"-28 Gold; after 2: That is finished already.", "27 Gold: You don't have enough gold."}},
    });
    VeskDGetCtrl<stuffWorkshopCtrl>().sendOpenPos(3);
    refine(otherWhite)();
    give(3)();
    client->frames(2);
    check({{"what is left when the last of three is called back",
            "clock 10800",
            collect,
            {"+2 Raw Leather; after 1: That is finished already."}}});
}

TEST_F(RuleBook, OfMasteries) {
    client->command("cheat city 20");
    for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, ItemId(852501)}) client->realm().give(id, 10'000'000);
    const int64_t farming = specializationRead::getMasteryID(BUILDID::FARM);
    for (const ItemId tool : {853101, 853102, 853103}) client->realm().give(tool, 20);
    const auto draw = [](int64_t seconds, std::map<ItemId, int64_t> tools) {
        return [=] { town().sendReqMasteryDrawStart(seconds, tools); };
    };
    check({
        {"a first level",
         "",
         [=] { town().sendReqMasteryUnlock(farming); },
         {"free; after 1: This mastery is unlocked already.", "city 14: Raise your castle's level first.",
          "building 201 14: You don't meet the requirements yet.", "building 201 15: free"},
         "city 14; building 201 14; building 201 15"},
        {"the next ones at once",
         "mastery 201 1",
         [=] { town().sendReqMasteryUpgrade(farming, OPERATE_MODE::IMMEDIATELY); },
         {"-101 Gold, -42000 Food, -42000 Wood, -3 Construction Drawing ... -517 Gold, -270000 Food, -270000 Wood, -14 Construction "
          "Drawing; after 6: You don't meet the requirements yet.",
          "100 Gold: You don't have enough gold.", "41999 Food: -103 Gold, -41999 Food, -42000 Wood, -3 Construction Drawing",
          "41999 Wood: -103 Gold, -42000 Food, -41999 Wood, -3 Construction Drawing",
          "2 Construction Drawing: You are missing some of the items needed.", "mastery 201 0: You don't meet the requirements yet."},
         "mastery 201 0"},
        {"one with time",
         "mastery 201 3",
         [=] { town().sendReqMasteryUpgrade(farming, OPERATE_MODE::NORMAL); },
         {"-88000 Food, -88000 Wood, -6 Construction Drawing; after 1: A mastery is being raised now.",
          "87999 Food: You don't have enough resources.", "87999 Wood: You don't have enough resources.",
          "5 Construction Drawing: You are missing some of the items needed.", "building 201 17: You don't meet the requirements yet.",
          "building 201 18: -88000 Food, -88000 Wood, -6 Construction Drawing"},
         "building 201 17; building 201 18"},
        {"the last one",
         "city 130; mastery 201 19",
         [=] { town().sendReqMasteryUpgrade(farming, OPERATE_MODE::IMMEDIATELY); },
         {"-130850 Gold, -10020000 Food, -10020000 Wood, -102 Construction Drawing; after 1: There is no higher level.",
          "130849 Gold: You don't have enough gold.",
          "10019999 Food: -130850 Gold, -10019999 Food, -10020000 Wood, -102 Construction Drawing",
          "10019999 Wood: -130850 Gold, -10020000 Food, -10019999 Wood, -102 Construction Drawing",
          "101 Construction Drawing: You are missing some of the items needed."}},
        {"stars",
         "city 20; mastery 201 3",
         [=] { town().sendReqMasteryStars(farming, farming * 10 + 1); },
         {"free; after 3: There aren't enough stars.", "building 201 16: You don't meet the requirements yet."},
         "building 201 16"},
        {"the sawyers' star", "mastery 202 1", [] { town().sendReqMasteryStars(2, 21); }, {"free; after 1: There aren't enough stars."}},
        {"a star for what another one teaches",
         "mastery 202 3",
         [=] { town().sendReqMasteryStars(farming, 21); },
         {"That can't be done now."}},
        {"all stars back",
         "mastery 201 5",
         [=] {
             for (int star = 0; star < 3; ++star) town().sendReqMasteryStars(farming, farming * 10 + 1);
             town().sendReqMasteryReset(farming);
         },
         {"-150 Gold", "149 Gold: You don't have enough gold."}},
        {"no star back", "mastery 201 3", [=] { town().sendReqMasteryReset(farming); }, {"There aren't enough stars."}},
        {"drawings",
         "",
         draw(7200, {}),
         {"free; after 1: Other work has to end first.", "city 14: Raise your castle's level first.", "city 15: free"},
         "city 14; city 15"},
        {"drawings with tools",
         "",
         draw(86400, {{853101, 1}, {853103, 1}}),
         {"-1 Reed Pen, -1 Draughtsman's Lens; after 1: Other work has to end first.", "0 Reed Pen: You don't have enough of it.",
          "0 Draughtsman's Lens: You don't have enough of it."}},
        {"with one that would add none", "", draw(7200, {{853101, 1}}), {"free; after 1: Other work has to end first."}},
        {"with what is no tool", "", draw(86400, {{852501, 1}}), {"That tool can't be used for drawing."}},
        {"for as long as nobody draws", "", draw(1000, {}), {"That can't be done now."}},
        {"with too many tools", "", draw(86400, {{853101, 1}, {853103, 2}}), {"That tool can't be used for drawing."}},
    });
    const auto drawn = [=, this](int64_t seconds, std::map<ItemId, int64_t> tools) {
        return [=, this] {
            for (int star = 0; star < 2; ++star) town().sendReqMasteryStars(14, 141);
            draw(seconds, tools)();
            client->frames(2);
            return town().getDrawingData().value().reward.front().count;
        };
    };
    checkFigures({{"drawings of a day", drawn(86400, {}), {{"", 84}, {"mastery 30008 2", 90}}},
                  {"with two tools", drawn(86400, {{853101, 2}}), {{"", 100}}},
                  {"seconds for a mastery's fourth level",
                   [] { return buildLogic::isCanMasteryUpgrade(BUILDID::FARM, 4).requirement->_costtime; },
                   {{"", 4700}}}});
    client->command("cheat drawn");
    draw(14400, {{853103, 1}})();
    client->frames(2);
    const auto receive = [] { town().sendReqMasteryDrawReceive(); };
    check({
        {"finished drawings", "clock 14400", receive, {"+18 Construction Drawing; after 1: The drawings aren't done yet."}},
        {"unfinished ones", "clock 14000", receive, {"The drawings aren't done yet."}},
        {"drawings given up",
         "",
         [] { VeskDGetCtrl<queueCtrl>().cancelQueueReq(gQueueTypeDef::construction_drawing); },
         {"free; after 1: That is finished already."}},
    });
}

TEST_F(RuleBook, OfTheFountain) {
    client->command("cheat city 16");
    client->command("cheat activity 9001616 close");
    client->realm().give(gIDDef::GOLD, 100'000);
    readsOnlyPrices = true;
    const auto wish = [](ItemId resource) { return [=] { VeskDGetCtrl<treviFountainCtrl>().multiple(resource); }; };
    check({
        {"a wish for steel", "city 30; freeWishes 1", wish(gIDDef::STEEL), {"free ... -40 Gold; after 21: That can't be done now."}},
        {"one for mithril",
         "freeWishes 0",
         wish(gIDDef::MITHRIL),
         {"-2 Gold ... -50 Gold", "1 Gold: You don't have enough gold.", "building 101 14: Raise your castle's level first.",
          "building 101 15: -2 Gold"},
         "building 101 14; building 101 15"},
        {"one for crystals", "", wish(gIDDef::CRYSTAL), {"Raise your castle's level first."}},
        {"ten without the privilege",
         "",
         [] { VeskDGetCtrl<treviFountainCtrl>().privilegeMultiple(gIDDef::FOOD); },
         {"You don't have permission to do that."}},
        {"ten for food",
         "privilege 12; freeWishes 0",
         [] { VeskDGetCtrl<treviFountainCtrl>().privilegeMultiple(gIDDef::FOOD); },
         {"-110 Gold ... -1910 Gold; after 10: That can't be done now.", "109 Gold: You don't have enough gold."}},
        {"ten with free ones and coins",
         "privilege 12; freeWishes 3; give 1010 5",
         [] { VeskDGetCtrl<treviFountainCtrl>().privilegeMultiple(gIDDef::FOOD); },
         {"-6 Gold, -5 Free Wishes ... -1750 Gold; after 10: That can't be done now.", "5 Gold: You don't have enough gold.",
          "4 Free Wishes: -12 Gold, -4 Free Wishes", "give 1010 15: -7 Free Wishes"},
         "give 1010 15"},
    });
    const auto gives = [] { return VeskDGetCtrl<treviFountainCtrl>().getTreviFountainData().multipleResource.at(gIDDef::FOOD).resTotal; };
    const auto festivals = [this] {
        int64_t days = 0;
        for (int day = 0; day < 14; ++day) {
            const auto food = VeskDGetCtrl<treviFountainCtrl>().getTreviFountainData().multipleResource.at(gIDDef::FOOD);
            days = 10 * days + (food.actTotal > 0);
            client->command("clock 86400");
        }
        return days;
    };
    checkFigures({{"days of two weeks on which wishes bring more", festivals, {{"", 110000011}}},
                  {"food for a wish", gives, {{"", 11000}, {"activity 9001616 open", 16500}}}});
}

TEST_F(RuleBook, OfDigsForTreasures) {
    client->command("cheat city 16");
    for (const char* treasure : {"1", "2", "3"}) client->command("cheat treasure " + std::string(treasure));
    constexpr ItemId hour = 510701, hourOfWork = 510104;
    for (const ItemId id : {hour, hourOfWork}) client->realm().give(id, 3);
    auto& treasures = VeskDGetCtrl<endlessTreasureCtrl>();
    const auto shorten = [](int kind, std::vector<ItemStack> items) {
        return [=] { VeskDGetCtrl<queueCtrl>().speedUpQueueReq(gQueueTypeDef::endless_treasure_queue, kind, items); };
    };
    const auto take = [&](int choice) { return [&, choice] { treasures.reqReward(1, choice); }; };
    check({
        {"a dig", "", [&] { treasures.reqDig(1); }, {"free; after 1: You don't meet the requirements yet."}},
        {"one behind no other", "", [&] { treasures.reqJoin(2); }, {"That is finished already."}},
        {"a treasure thrown away", "", [&] { treasures.reqRemove(1); }, {"free; after 1: You don't meet the requirements yet."}},
        {"a reward without a dig", "", take(1), {"You don't meet the requirements yet."}},
    });
    treasures.reqDig(1);
    client->frames(2);
    check({
        {"a second dig", "", [&] { treasures.reqDig(2); }, {"Other work has to end first."}},
        {"one that waits", "", [&, slot = 1]() mutable { treasures.reqJoin(++slot); }, {"free; after 1: Other work has to end first."}},
        {"the first choice", "clock 3600", take(1), {"+20000 Food, +20000 Wood, +4000 Iron; after 1: You have taken this reward already."}},
        {"the last one",
         "clock 3600",
         take(3),
         {"+10 Gold, +1 Wishing Coin, +1 Digging Speed-up: 1 hour; after 1: You have taken this reward already."}},
        {"a fourth one", "clock 3600", take(4), {"That can't be done now."}},
        {"none of them", "clock 3600", take(0), {"That can't be done now."}},
        {"one too early", "clock 3000", take(1), {"You don't meet the requirements yet."}},
        {"a dig that is given up", "", [&] { treasures.reqStopDig(1); }, {"free; after 1: You don't meet the requirements yet."}},
        {"its end for gold", "", shorten(SPEEDUP_TYPE::GOLD, {}), {"Gold can't finish this."}},
        {"its own speed-up",
         "",
         shorten(SPEEDUP_TYPE::TOOLS, {{hour, 1}}),
         {"-1 Digging Speed-up: 1 hour; after 1: That is finished already.", "0 Digging Speed-up: 1 hour: You don't have enough of it."}},
        {"one for any work", "", shorten(SPEEDUP_TYPE::TOOLS, {{hourOfWork, 1}}), {"That can't be done now."}},
    });
}

TEST_F(RuleBook, OfTheWall) {
    client->command("cheat city 10");
    client->realm().give(gIDDef::GOLD, 10'000);
    constexpr ItemId mortar = 502101;
    client->realm().give(mortar, 3);
    check({
        {"a fire's end",
         "wallFire",
         [] { VeskDGetCtrl<wallsCtrl>().wallsFire(); },
         {"-50 Gold; after 1: That is finished already.", "49 Gold: You don't have enough gold."}},
        {"a repair", "wallDefence 100", [] { VeskDGetCtrl<wallsCtrl>().addDefence(); }, {"free; after 1: Other work has to end first."}},
        {"mortar",
         "wallDefence 100",
         [&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(mortar, 1); },
         {"-1 Wall Repair Kit; after 1: The wall is whole. There is nothing to repair.",
          "0 Wall Repair Kit: You don't have enough of it."}},
        {"one of a whole wall", "", [] { VeskDGetCtrl<wallsCtrl>().addDefence(); }, {"You don't meet the requirements yet."}},
        {"two kits", "wallDefence 100", [&] { VeskDGetCtrl<backpackCtrl>().reqUseItem(mortar, 2); }, {"That can't be done now."}},
    });
    const auto defence = [] { return VeskDGetCtrl<wallsCtrl>().getCurDefence(); };
    checkFigures({
        {"what half an hour's fire leaves of a wall",
         defence,
         {{"wallDefence 101; wallFire; clock 1800", 1}, {"wallDefence 100; wallFire; clock 1800", 3600}, {"wallDefence 0", 3600}}},
        {"hundredths of a second for each point",
         [] { return std::llround(100 * cityWallConfig::getIntervalOfDefence()); },
         {{"", 1800}, {"mapMode pyramid", 500}, {"mapMode trial", 1}}},
    });
}

TEST_F(RuleBook, OfTheFallen) {
    client->command("cheat city 20");
    client->command("cheat army");
    for (const ItemId id : {treeItem, springsItem}) client->realm().give(id, 100);
    also["soldiers"] = [] { return VeskDGetCtrl<armyCtrl>().getTotalArmyCount(); };
    check({
        {"one revival",
         "kill 100; revival tree",
         [] { VeskDGetCtrl<resurrectionCtrl>().reqResurrection(); },
         {"+36 soldiers, -1 Seed of the Tree of Revival ... +8 soldiers, -1 Seed of the Tree of Revival; after 23: You don't meet the "
          "requirements yet.",
          "0 Seed of the Tree of Revival: You don't have enough of it.", "revival tree 0: You don't meet the requirements yet."},
         "revival tree 0"},
        {"a quick one",
         "kill 100; revival springs",
         [] { VeskDGetCtrl<lifeWaterCtrl>().reqQuickResurrection(); },
         {"+360 soldiers, -10 Water of the Spring of Revival ... +80 soldiers, -3 Water of the Spring of Revival; after 3: You don't meet "
          "the requirements yet.",
          "9 Water of the Spring of Revival: You don't have enough of it.", "revival springs 0: You don't meet the requirements yet."},
         "revival springs 0"},
        {"of 111 soldiers, whom five bring back",
         "troops 401 200; kill 111 401; revival springs",
         [] { VeskDGetCtrl<lifeWaterCtrl>().reqQuickResurrection(); },
         {"+111 soldiers, -5 Water of the Spring of Revival; after 1: You don't meet the requirements yet.",
          "4 Water of the Spring of Revival: You don't have enough of it."}},
    });
    const auto next = [] { return VeskDGetCtrl<resurrectionCtrl>().getNextResurrectionArmyCount(); };
    const auto told = [] { return VeskDGetCtrl<lifeWaterCtrl>().getQuickResurrectionInfo(); };
    checkFigures({
        {"soldiers whom one brings back by its share", next, {{"kill 100; revival tree", 16}}},
        {"soldiers that a quick one revives beside its share", [=] { return told().basecount; }, {{"kill 100; revival springs", 200}}},
        {"per cent of that share", [=] { return std::llround(100 * told().rate); }, {{"kill 100; revival springs", 20}}},
    });
}

TEST_F(RuleBook, OfWhatTheCityGives) {
    const auto choice = [](bool isForNow) {
        return [=] {
            const auto list = buildLogic::getCanBuildList(BUILD_TYPE::INNER);
            return std::ranges::count_if(list, [=](const auto& each) { return each.iscanbuild || !isForNow; });
        };
    };
    const auto castle = [] { return Realm::seen().player<City>().levelOf(BUILDID::CASTLE); };
    const auto warLevel = [=] {
        return std::llround(100 * (buildLogic::isBuildWarLv(castle()).level + buildLogic::isBuildWarLv(castle()).progress));
    };
    const auto food = [](const buildLogic::Check& check) { return check.requirement->_retCostRes.front().rescount; };
    const auto isLeft = [](bool (City::*left)() const) { return [=] { return (Realm::seen().player<City>().*left)(); }; };
    checkFigures({
        {"buildings to choose from", choice(false), {{"", 13}, {"building 112 1", 12}}},
        {"those that can be built", choice(true), {{"", 0}, {"building 101 4", 7}}},
        {"seconds for a castle's next level",
         [] { return buildLogic::isCanUpgrade(BUILDID::CASTLE, 0).requirement->_costtime; },
         {{"city 10", 15300}, {"city 10; technology 22001 7", 13422}}},
        {"seconds for a farm's demolition",
         [] { return buildLogic::isCanDemolish(BUILDID::FARM, 1).requirement._demolishTime; },
         {{"city 10", 1620}}},
        {"seconds that nobody waits for",
         [] { return buildLogic::getFreeSpeedUpTime(); },
         {{"", 300}, {"vip 8; alliance OAS; stronghold 6", 840}}},
        {"seconds until all fields are full", buildLogic::getLongHarvestTime, {{"", 43199}, {"clock 3600", 39599}}},
        {"hundredths of a war level", warLevel, {{"city 12", 0}, {"city 30", 0}, {"city 47", 170}, {"city 50", 200}}},
        {"food for a castle's next level",
         [=] { return food(buildLogic::isCanUpgrade(BUILDID::CASTLE, 0)); },
         {{"city 10; blessing 0", 97500},
          {"city 10; blessing 1", 87750},
          {"city 30; blessing 1", 16200000},
          {"city 90; blessing 1", 82800000}}},
        {"food for its next star",
         [=] { return food(buildLogic::isCanUpgradeStar(BUILDID::CASTLE, 0)); },
         {{"city 90", 18000000}, {"city 90; blessing 4", 16200000}, {"city 90; technology 180001 10", 14400000}}},
        {"works that wait for a builder",
         [] { return std::ssize(buildLogic::worksWaiting()); },
         {{"", 3}, {"building 101 5", 16}, {"city 5", 1}}},
        {"the highest farm's level",
         [this] {
             client->realm()->player<City>().find(BUILDID::FARM, 2)->lv = 7;
             return town().getBuildMaxLv(BUILDID::FARM).lv;
         },
         {{"city 5", 7}}},
        {"the statue's stars",
         [] { return town().getBuildMaxStarLv(BUILDID::STAR_BRAVE_STATUE).lv; },
         {{"city 100 20; building 304 1 9", 9}}},
        {"achievements of the kingdom",
         [] { return std::ssize(VeskDGetCtrl<legendMCtrl>().isHaveKingdomAchieveData()); },
         {{"", 0}, {"achievement 5070", 1}}},
        {"levels are left", isLeft(&City::hasLevelsLeft), {{"city 129", 1}, {"city 130", 0}}},
        {"stars are left", isLeft(&City::hasStarsLeft), {{"city 130 99", 1}, {"city 130 120", 0}}},
        {"warframes in one order", buildLogic::getArmorMaxForgNum, {{"", 1}, {"city 100 60", 600}}},
        {"what a market keeps, per mille", [] { return std::llround(buildLogic::getMarketRate().total * 1000); }, {{"city 5", 260}}},
    });

    prepare("city 30; vip 8; technology 21001 5; technology 22009 3; technology 24016 3; technology 27001 2; gems 1 9; inlayGems 3 9");
    prepare("achievement 5070; mastery 201 3");
    for (int star = 0; star < 2; ++star) town().sendReqMasteryStars(1, 11);
    client->frames(2);
    const auto farm = [](double Output::*part) {
        return [=] { return std::llround(buildLogic::getResOutputHour(BUILDID::FARM, 30, 1).*part); };
    };
    checkFigures({
        {"a farm's food in an hour", farm(&Output::total), {{"", 322200}}},
        {"of that by research", farm(&Output::tech_count), {{"", 23400}}},
        {"by the VIP level", farm(&Output::vip_count), {{"", 21600}}},
        {"by gems", farm(&Output::wargem_count), {{"", 72000}}},
        {"by masteries and stars", farm(&Output::build_count), {{"", 7200}}},
        {"by events", farm(&Output::activity_count), {{"", 18000}}},
        {"soldiers in a march", [] { return buildLogic::getExpArmyCount().total; }, {{"", 112000}}},
        {"those who always fit", [] { return buildLogic::getExpArmyCount().unchangesize; }, {{"", 112000}}},
    });
}

TEST_F(RuleBook, OfTheTower) {
    const auto fallenOf = [](int64_t soldiers, ItemId kind = 408) {
        return [=] {
            const Realm& realm = Realm::running();
            const battle::Battle storm{.attackers = {{.troops = {{kind, soldiers}}}}};
            return battle::countOf(foresee(realm, {"city", realm.uid()}, storm).attackers.front().fallen);
        };
    };
    checkFigures({{"soldiers whom it hits", fallenOf(300), {{"city 20; building 103 10", 1}, {"city 20", 168}, {"city 1", 0}}},
                  {"of the weakest", fallenOf(300, 401), {{"city 7", 7}, {"city 6", 0}}},
                  {"of many more", fallenOf(2000), {{"city 20", 1}, {"city 30", 259}}}});
}
