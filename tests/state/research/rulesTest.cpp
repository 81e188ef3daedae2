#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/technologyDef.h"
#include "base/constants/wholeDefine.h"
#include "state/city/cityCtrl.h"
#include "state/research/offerCtrls.h"
#include "state/research/researchRules.h"
#include "state/research/technologyCtrl.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfResearch) {
    client->command("cheat city 12");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::GOLD}) client->realm().give(id, 10'000'000);
    auto& college = VeskDGetCtrl<technologyCtrl>();
    constexpr int goods = UPGRADE_CONDITION::RESOURCES_ENOUGH, gold = UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH;
    const auto research = [&](int64_t tid, int pay) { return [=, &college] { college.research(tid, pay); }; };
    const auto atOnce = [&](int64_t tid) { return [=, &college] { college.instantResearch(tid); }; };
    const auto inLine = [&](int64_t tid, int pay) { return [=, &college] { college.addWaitQueue(tid, pay); }; };
    check({
        {"farming",
         "technology 21001 5",
         research(21001, goods),
         {"-7400 Food, -7400 Wood; after 1: Other work has to end first.", "7399 Food: You don't have enough resources.",
          "7399 Wood: You don't have enough resources.", "building 113 5: You don't meet the requirements yet.",
          "building 113 4: You don't meet the requirements yet.", "building 113 7: -7400 Food, -7400 Wood"},
         "building 113 5; building 113 4; building 113 7"},
        {"with gold for what is missing",
         "technology 21001 5; give 1002 -10019900",
         research(21001, gold),
         {"-30 Gold, -100 Food, -7400 Wood; after 1: Other work has to end first.", "29 Gold: You don't have enough gold.",
          "99 Food: -30 Gold, -99 Food, -7400 Wood", "7399 Wood: -32 Gold, -100 Food, -7399 Wood"}},
        {"without gold", "technology 21001 5; give 1002 -10019900", research(21001, goods), {"You don't have enough resources."}},
        {"what needs farming",
         "technology 21001 3",
         research(21003, goods),
         {"-480 Food, -480 Wood; after 1: Other work has to end first.", "479 Food: You don't have enough resources.",
          "479 Wood: You don't have enough resources.", "technology 21001 2: You don't meet the requirements yet."},
         "technology 21001 2"},
        {"all levels at once",
         "",
         atOnce(21001),
         {"-150 Food, -150 Wood ... -427 Gold, -47000 Food, -47000 Wood, -9500 Iron; after 10: There is no higher level.",
          "149 Food: -2 Gold, -149 Food, -150 Wood", "149 Wood: -2 Gold, -150 Food, -149 Wood"}},
        {"one with gold for goods and time",
         "technology 21001 6; give 1002 -10019900",
         atOnce(21001),
         {"-171 Gold, -100 Food, -14000 Wood ... -603 Gold, -47000 Wood, -9500 Iron; after 4: There is no higher level.",
          "170 Gold: You don't have enough gold.", "99 Food: -171 Gold, -99 Food, -14000 Wood",
          "13999 Wood: -173 Gold, -100 Food, -13999 Wood"}},
        {"a second research behind no other", "privilege 4", inLine(21002, goods), {"That is finished already."}},
    });
    research(21001, goods)();
    client->frames(2);
    client->command("cheat privilege 4");
    check({
        {"a second research behind the first",
         "technology 21002 3",
         inLine(21002, goods),
         {"-1900 Food, -1900 Wood; after 1: Other work has to end first.", "1899 Food: You don't have enough resources.",
          "1899 Wood: You don't have enough resources.", "building 113 4: -1900 Food, -1900 Wood"},
         "building 113 4"},
        {"the same with gold",
         "technology 21002 3; give 1002 -10019900",
         inLine(21002, gold),
         {"-9 Gold, -1900 Wood; after 1: Other work has to end first.", "8 Gold: You don't have enough gold.",
          "1899 Wood: -11 Gold, -1899 Wood"}},
        {"a second research beside the first", "", research(21002, goods), {"Other work has to end first."}},
        {"the same research", "", inLine(21001, goods), {"Other work has to end first."}},
        {"the first given up",
         "",
         [&] { college.cancleTechnology(gQueueTypeDef::technology_upgrade_queue); },
         {"+75 Food, +75 Wood; after 1: That is finished already."}},
        {"nothing that waits given up",
         "",
         [&] { college.delWaitQueue(gQueueTypeDef::technology_upgrade_queue); },
         {"That is finished already."}},
    });
    inLine(21002, goods)();
    client->frames(2);
    check({{"what waits given up",
            "",
            [&] { college.delWaitQueue(gQueueTypeDef::technology_upgrade_queue); },
            {"+150 Food, +150 Wood; after 1: That is finished already."}}});

    prepare("clock 864000; technology 21001 0; building 113 9");
    auto& town = VeskDGetCtrl<cityCtrl>();
    town.upgradeBuildReq(town.getBuildCell(BUILDID::COLLEGE)->index, OPERATE_MODE::NORMAL, BUILDID::COLLEGE);
    client->frames(2);
    check({{"farming while the college rises", "", research(21001, goods), {"This building is busy now."}}});
}

TEST_F(RuleBook, OfWhatResearchTakes) {
    const auto bill = [] { return billFor(Realm::seen(), *technologyltCtrl::level(21001, 6)); };
    checkFigures({
        {"seconds",
         [=] { return bill().seconds; },
         {{"", 1650}, {"city 12", 1563}, {"technology 22002 3", 1557}, {"city 12; technology 22002 3", 1479}}},
        {"food",
         [=] { return bill().lines.front().due; },
         {{"city 12", 7400}, {"city 12; technology 22010 1", 7289}, {"city 12; technology 22010 1; blessing 2", 6561}}},
        {"what the blessing leaves of 1001 for training",
         [] { return VeskDGetCtrl<luckyBlessCtrl>().getResult(1001); },
         {{"city 12; blessing 3", 901}}},
        {"whether the wise tutor comes",
         [] { return VeskDGetCtrl<wiseTutorCtrl>().isActOpen(); },
         {{"city 4", 0}, {"city 5", 1}, {"city 30", 1}, {"city 31", 0}}},
        {"gold for a research of 300 seconds at once", [] { return ResearchBill{.seconds = 300}.goldAtOnce(); }, {{"", 0}}},
        {"of 301 seconds", [] { return ResearchBill{.seconds = 301}.goldAtOnce(); }, {{"", 1}}},
        {"seconds of research that nobody waits for",
         [] { return VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime(); },
         {{"", 300}, {"alliance OAS; stronghold 7", 360}}},
        {"whether he helps", [] { return VeskDGetCtrl<wiseTutorCtrl>().isBuffEffect(); }, {{"city 29", 1}, {"city 30", 0}}},
        {"whether the college has taught all",
         [] { return VeskDGetCtrl<technologyCtrl>().isCollegeDone(); },
         {{"city 130 60; college", 1}, {"city 130 60; college; technology 21001 9", 0}}},
        {"whether some research waits for a higher college",
         [] { return VeskDGetCtrl<technologyCtrl>().isCollegeTooLow(); },
         {{"city 10", 1}, {"city 130 60", 0}}},
    });
}

TEST_F(RuleBook, OfWarResearch) {
    client->command("cheat city 100 60");
    client->command("cheat bag 900");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::GOLD})
        client->realm().give(id, 1'000'000'000);
    const auto research = [](int64_t tid) {
        return [=] { VeskDGetCtrl<technologyCtrl>().research(tid, UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH); };
    };
    check({
        {"a craft",
         "",
         research(170046),
         {"free; after 1: Other work has to end first.", "building 304 1 56: You don't meet the requirements yet.",
          "building 304 1 57: free"},
         "building 304 1 56; building 304 1 57"},
        {"war research",
         "",
         research(170001),
         {"-1800000 Food, -1800000 Wood, -360000 Iron, -73000 Mithril, -1 War Badge; after 1: Other work has to end first.",
          "1799999 Food: -2 Gold, -1799999 Food, -1800000 Wood, -360000 Iron, -73000 Mithril, -1 War Badge",
          "1799999 Wood: -2 Gold, -1800000 Food, -1799999 Wood, -360000 Iron, -73000 Mithril, -1 War Badge",
          "359999 Iron: -2 Gold, -1800000 Food, -1800000 Wood, -359999 Iron, -73000 Mithril, -1 War Badge",
          "72999 Mithril: -2 Gold, -1800000 Food, -1800000 Wood, -360000 Iron, -72999 Mithril, -1 War Badge",
          "0 War Badge: -30 Gold, -1800000 Food, -1800000 Wood, -360000 Iron, -73000 Mithril",
          "building 301 31: You don't meet the requirements yet.",
          "building 301 32: -1800000 Food, -1800000 Wood, -360000 Iron, -73000 Mithril, -1 War Badge"},
         "building 301 31; building 301 32"},
    });
}
