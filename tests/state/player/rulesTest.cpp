#include "base/constants/gameIDDef.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/chat/chatCtrl.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/player/combinationCtrl.h"
#include "state/player/contactCtrl.h"
#include "state/player/lord.h"
#include "state/player/lordInfoCtrl.h"
#include "state/player/vip.h"
#include "state/ruleBook.h"
#include "state/worldMap/marches/errand.h"

TEST_F(RuleBook, OfTheLord) {
    auto& lord = VeskDGetCtrl<lordInfoCtrl>();
    also["Hours of VIP"] = [&] { return std::max<int64_t>(0, Realm::seen().player<Lord>().vipUntil - Realm::seen().now()) / 3600; };
    const auto use = [](ItemId id, int64_t count) { return [=] { VeskDGetCtrl<backpackCtrl>().reqUseItem(id, count); }; };
    check({
        {"the terms",
         "",
         [&] { lord.sendCheckUserAgreement(); },
         {"+50 Gold, +2 1,000 Food, +2 1,000 Wood, +3 Speed-up: 5 minutes ... free"}},
        {"a bound account",
         "",
         [&] { lord.sendGetBindAccountReward(); },
         {"+200 Gold, +1 Builder Contract, +3 Speed-up: 15 minutes; after 1: You have taken this reward already."}},
        {"a bound phone",
         "",
         [&] { lord.sendGetBindPhoneAccountReward(); },
         {"+100 Gold, +2 100,000 Food, +5 Speed-up: 15 minutes; after 1: You have taken this reward already."}},
        {"a day of VIP",
         "vip 1 0; give 300901 3",
         use(300901, 1),
         {"+24 Hours of VIP, -1 VIP: 1 day; after 3: You don't have enough of it.", "0 VIP: 1 day: You don't have enough of it.",
          "vip 0 0: VIP privileges begin at level 1. Collect VIP points first.", "vip 1 7200: +24 Hours of VIP, -1 VIP: 1 day"},
         "vip 0 0; vip 1 7200"},
        {"two days of it at once",
         "vip 1 0; give 300901 2",
         use(300901, 2),
         {"+48 Hours of VIP, -2 VIP: 1 day; after 1: You don't have enough of it.", "1 VIP: 1 day: You don't have enough of it."}},
        {"experience",
         "lord 5; give 300701 1",
         use(300701, 1),
         {"+1000 Experience, -1 Lord's Scroll; after 1: You don't have enough of it.", "0 Lord's Scroll: You don't have enough of it."}},
        {"so much that he rises",
         "lord 5; give 300704 1",
         use(300704, 1),
         {"+160 Gold, +100000 Experience, -1 Wisdom of Kings; after 1: You don't have enough of it.",
          "0 Wisdom of Kings: You don't have enough of it.", "lord 79: +100000 Experience, -1 Wisdom of Kings",
          "lord 80: You have reached the highest level, so this would add nothing."},
         "lord 79; lord 80"},
    });
    client->command("cheat city 60");
    const auto secondsFor = [](int64_t stamina) {
        return [=] { return staminaBackAt(Realm::seen(), Realm::running().uid(), stamina) - Realm::seen().now(); };
    };
    checkFigures(
        {{"seconds until he has 61 points of stamina",
          secondsFor(61),
          {{"give 1007 -50", 2759}, {"college; give 1007 -50", 1859}, {"give 1007 -40", 359}, {"give 1007 -39", 0}}},
         {"his level with 2400 more experience", [&] { return lord.calcExpShow(2400).level; }, {{"lord 5", 6}, {"lord 6", 6}}},
         {"his VIP level with 1800 more points", [&] { return lord.calcNewVipLev(0, 1800).level; }, {{"vip 3", 4}, {"vip 4", 4}}},
         {"a new level waits to be shown",
          [&] { return lord.getLordUpgradePopStatus(); },
          {{"lord 5", 0}, {"lord 5; give 1008 100000", 1}}},
         {"points to the next VIP level", pointsToNextVipLevel, {{"vip 1; give 1009 100", 200}, {"vip 26", 0}}},
         {"seconds of VIP that are left", vipLeft, {{"vip 1 100; clock 40", 60}, {"vip 1 100; clock 101", 0}}},
         {"stamina", [] { return ownCount(gIDDef::STAMINA); }, {{"give 1007 -50; clock 3600", 64}, {"give 1007 -50; clock 864000", 101}}},
         {"his power",
          [] { return powerOf(Realm::seen(), Realm::running().uid()); },
          {{"", 7706000},
           {"troops 401 1000", 7706500},
           {"college", 8484000},
           {"mastery 118 4", 7709200},
           {"weapons 2", 7736000},
           {"building 118 59", 7701000},
           {"building 101 16", 6837000}}}});
}

TEST_F(RuleBook, OfFriendsAndTheBlocked) {
    const std::vector<Uid> lords = lordsOfSize(Realm::seen(), 10, 60);
    also["Friends"] = [] { return std::ssize(VeskDGetCtrl<contactCtrl>().getContactList()); };
    also["Blocked"] = [] { return std::ssize(VeskDGetCtrl<chatCtrl>().getShieldList()); };
    const auto befriend = [&](size_t first, size_t count) {
        return [&, first, count] {
            for (size_t i = first; i < first + count; ++i) VeskDGetCtrl<contactCtrl>().addFriendReq(lords.at(i));
        };
    };
    const auto block = [&](size_t count) {
        return [&, count] {
            for (size_t i = 0; i < count; ++i) VeskDGetCtrl<chatCtrl>().shieldUser(lords.at(i));
        };
    };
    check({
        {"a friend", "", befriend(0, 1), {"+1 Friends ... free"}},
        {"fifty friends", "", befriend(0, 50), {"+50 Friends ... free"}},
        {"51 friends", "", befriend(0, 51), {"Your friends list is full. Remove somebody first."}},
        {"himself", "", [&] { VeskDGetCtrl<contactCtrl>().addFriendReq(Realm::running().uid()); }, {"That can't be done now."}},
        {"a friend whom he had blocked", "", [&] { block(1)(), befriend(0, 1)(); }, {"+1 Friends ... free"}},
        {"a friend whom he blocks", "", [&] { befriend(0, 1)(), block(1)(); }, {"+1 Blocked ... free"}},
        {"a friend whom he blocks for a while",
         "",
         [&] { befriend(0, 1)(), block(1)(), VeskDGetCtrl<chatCtrl>().unShieldUser(lords.front()); },
         {"+1 Friends ... free"}},
        {"fifty whom he doesn't hear", "", block(50), {"+50 Blocked ... free"}},
        {"51 whom he doesn't hear", "", block(51), {"+50 Blocked ... free"}},
        {"who isn't blocked", "", [&] { VeskDGetCtrl<chatCtrl>().unShieldUser(lords.front()); }, {"That can't be done now."}},
        {"a complaint about himself",
         "",
         [&] { VeskDGetCtrl<chatCtrl>().chatReportUser(Realm::running().uid()); },
         {"That can't be done now."}},
    });
}

TEST_F(RuleBook, OfANewcomersChapters) {
    auto& tasks = VeskDGetCtrl<newPlayerTaskCtrl>();
    const auto task = [&](int64_t id) { return [&, id] { tasks.getTaskRewardReq(id); }; };
    const auto chapter = [&](int64_t id) { return [&, id] { tasks.getChapterRewardReq(id); }; };
    const auto wholeChapter = [&](int64_t id) {
        return [&, id] {
            for (const auto& each : tasks.getTaskList(id)) tasks.getTaskRewardReq(each.task.id);
            tasks.getChapterRewardReq(id);
        };
    };
    client->realm()->perform("test", [](Realm& realm) {
        for (const Deed deed : {gDeed::HUNT, Deed{"trade"}}) countDeed(realm, realm.uid(), deed, 1);
        return ErrCode();
    });
    check({
        {"a farm too few", "", task(4103003), {"You don't meet the requirements yet."}},
        {"the castle's second level",
         "chapters 1; building 101 2",
         task(4103101),
         {"+20 Gold, +1 Speed-up: 5 minutes; after 1: That can't be done now.", "building 101 1: You don't meet the requirements yet.",
          "city 6: +100 Gold, +1 Builder Contract, +5 Speed-up: 5 minutes, +2 Training Speed-up: 5 minutes"},
         "building 101 1; city 6"},
        {"of the next chapter", "building 101 2", task(4103101), {"That can't be done now."}},
        {"a chapter with open tasks", "", chapter(4103000), {"You don't meet the requirements yet."}},
        {"a chapter that is over", "chapters 1", chapter(4103000), {"That can't be done now."}},
        {"all chapters that he has outgrown",
         "city 30",
         task(4103003),
         {"+600 Gold, +5 500,000 Food, +5 100,000 Iron, +6 Speed-up: 8 hours; after 1: That can't be done now.",
          "city 8: +300 Gold, +2 10,000 Food, +2 10,000 Wood, +4 Speed-up: 15 minutes",
          "city 6: +100 Gold, +1 Builder Contract, +5 Speed-up: 5 minutes, +2 Training Speed-up: 5 minutes",
          "city 5: +1000 Food, +2 Speed-up: 1 minute"},
         "city 8; city 6; city 5"},
        {"three farms of level 8",
         "city 13; building 201 7; chapters 9; building 201 8",
         task(4103903),
         {"+80000 Wood, +1 Peace Shield: 1 day; after 1: That can't be done now.", "building 201 7: You don't meet the requirements yet."},
         "building 201 7"},
        {"eight levels of research",
         "city 7; chapters 6; technology 21001 8",
         task(4103605),
         {"+15000 Wood, +1 Training Speed-up: 1 hour; after 1: That can't be done now.",
          "technology 21001 7: You don't meet the requirements yet."},
         "technology 21001 7"},
        {"the second builder, whom he never had", "city 13; chapters 9", task(4103907), {"You don't meet the requirements yet."}},
        {"the fourth day's new thing", "clock 259200", task(4106004), {"+2 10,000 Food, +2 10,000 Wood; after 1: That can't be done now."}},
        {"the third day's, which he hasn't tried", "clock 172800", task(4106003), {"You don't meet the requirements yet."}},
        {"the same a day later", "clock 259200", task(4106003), {"That can't be done now."}},
        {"a whole chapter",
         "chapters 1; city 5; alliance OAS; troops 401 20; building 118 5",
         wholeChapter(4103100),
         {"+200 Gold, +3000 Food, +1000 Wood, +1 Cup of Coffee, +1 Builder Contract, +8 Speed-up: 5 minutes, +1 Speed-up: 15 minutes, +3 "
          "Training Speed-up: 5 minutes; after 1: That can't be done now."}},
    });
    const auto shown = [&] { return tasks.getCurTask().value_or(newPlayerTaskCtrl::Progress{}).task.id; };
    const auto left = [&] {
        for (const auto& each : tasks.getTaskList(tasks.getCurChapterID())) tasks.getTaskRewardReq(each.task.id);
        client->frames(2);
        return shown();
    };
    const auto rewards = [&] { return tasks.getRewardCount(); };
    checkFigures({
        {"the task that he is shown", shown, {{"", 4103001}, {"chapters 1", 4103107}, {"chapters 1; city 3", 4103101}, {"chapters", 0}}},
        {"the one of the fifth day, when he has tried the fourth's before", shown, {{"clock 345600", 4106004}}},
        {"what is left to do, not what he would have to wait for",
         left,
         {{"chapters 18; city 20; alliance OAS; joined 200000", 4104801},
          {"chapters 18; city 20; alliance OAS; joined 200000; donor 14400", 4104804},
          {"chapters 18; city 20; alliance OAS; joined 200000; donor 14400; give 1007 -98", 4104806},
          {"chapters 14; city 17; army; arenaJoin", 4104402},
          {"chapters 14; city 17; army; arenaJoin; give 1045 500; listings 2 5", 4104401},
          {"chapters 14; city 17; army; arenaJoin; arenaChallenges 0", 4104406}}},
        {"farms of level 8 that he needs", [] { return newPlayerTaskRead::task(4103903)->count; }, {{"", 3}}},
        {"whether his castle is high enough", [&] { return tasks.isTaskFinish(4103101); }, {{"", 0}, {"building 101 2", 1}}},
        {"rewards that wait",
         rewards,
         {{"", 0}, {"chapters 1", 1}, {"chapters 1; building 101 2", 2}, {"chapters 1; city 3", 4}, {"chapters", 0}}},
    });
}

TEST_F(RuleBook, OfOutfits) {
    for (const char* cheat : {"city 60", "lord 6", "heroes 20", "garrison usual", "inlayGems 1 3"})
        client->command(std::string("cheat ") + cheat);
    client->realm().give(gIDDef::GOLD, 50'000);
    auto& outfits = VeskDGetCtrl<combinationCtrl>();
    outfits.reqCombinationSet(1, {.warGemSetId = 2});
    outfits.reqCombinationSet(2, {.warGemSetId = 1});
    const auto defend = [](HeroList line) { VeskDGetCtrl<armyCtrl>().setDefendCompileInfo(2, {}, line); };
    defend({{.heroID = VeskDGetCtrl<heroCtrl>().getHeroInCastleNotDefend().at(0)}});
    outfits.reqCombinationSet(4, {.defendSetId = 2});
    VeskDGetCtrl<armyCtrl>().activeDefendCompile(1);
    client->frames(2);
    also["Defence"] = [] { return Realm::seen().player<Army>().activeDefence; };
    const auto save = [&](Combination sets) { return [&, sets] { outfits.reqCombinationSet(3, sets); }; };
    const auto wear = [&](int64_t index, int64_t gold) { return [&, index, gold] { outfits.reqCombinationUse(index, gold); }; };
    check({
        {"the second set of gems", "", save({.warGemSetId = 2}), {"free", "lord 5: You don't meet the requirements yet."}, "lord 5"},
        {"the sixth", "lord 80", save({.warGemSetId = 6}), {"free"}},
        {"a seventh", "lord 80", save({.warGemSetId = 7}), {"You don't meet the requirements yet."}},
        {"an empty defence", "", save({.defendSetId = 6}), {"You don't meet the requirements yet."}},
        {"gems for mithril",
         "",
         wear(1, 0),
         {"You don't have enough resources.", "lord 5: You don't meet the requirements yet.",
          "give 1005 1000000: -500 Mithril, +1 Sapphire"},
         "lord 5; give 1005 1000000"},
        {"gems for some mithril and gold",
         "give 1005 250",
         wear(1, 50'000),
         {"-26 Gold, -250 Mithril, +1 Sapphire ... free", "25 Gold: You don't have enough gold.",
          "249 Mithril: -27 Gold, -249 Mithril, +1 Sapphire"}},
        {"gems for gold", "", wear(1, 50'000), {"-51 Gold, +1 Sapphire ... free", "50 Gold: You don't have enough gold."}},
        {"a defence", "", wear(4, 0), {"+1 Defence ... free"}},
        {"one that stands empty", "", [&] { defend({}), wear(4, 0)(); }, {"You don't meet the requirements yet."}},
        {"an outfit without a set", "", wear(3, 0), {"That can't be done now."}},
        {"a name", "", [&] { outfits.reqSetRename(combinationCtrl::WAR_GEM, 1, "Twelve signs"); }, {"free"}},
        {"a longer one", "", [&] { outfits.reqSetRename(combinationCtrl::WAR_GEM, 1, "Thirteen sign"); }, {"That can't be done now."}},
        {"one for a defence", "", [&] { outfits.reqSetRename(combinationCtrl::DEFEND, 1, "Wall"); }, {"That can't be done now."}},
    });
}
