#include <gtest/gtest.h>

#include "app/play/steps.h"
#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/wholeDefineTask.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "screens/guide/chapterTaskList.h"
#include "state/city/buildLogic.h"
#include "state/daily/everydayTaskRead.h"
#include "state/guide/guideCtrl.h"
#include "state/guide/newPlayerTaskRead.h"
#include "state/guide/taskKinds.h"
#include "state/items/backpackltCtrl.h"
#include "state/kingdom/cities.h"
#include "state/worldMap/mapObjects.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/itemUse.h"
#include "ui/navigation.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"

// Behind every "Go" is a place where something can be done.

namespace {
struct Asked {
    std::string way;  // of a task or source, as "2:118"
    void read(const engine::Cells& cells) {
        cells("guideId", way);  // of the alliance's activeness
        cells("guide", way);    // of its mobilization
        cells("quest", way);    // of a source of items
    }
};
std::set<std::string> allWays() {
    std::set<std::string> ways;
    for (const char* name : {"activeTasks", "mobilizationTasks", "sources"}) {
        const engine::Table<Asked> table(name);
        for (const Asked& row : table.rows())
            if (!row.way.empty()) ways.insert(row.way);
    }
    return ways;
}

struct Route {
    int task = 0;
    int64_t bid = 0;
    std::string screen;
    COLUMNS(task, bid, screen)
};
/// The same with all others that the guide knows.
std::set<std::string> everyWay() {
    const engine::Table<Route> routes("guideRoutes");
    std::set<std::string> ways = allWays();
    for (const Route& route : routes.rows())
        ways.insert(std::to_string(route.task) + (route.bid || !route.screen.empty() ? "" : ":" + std::to_string(BUILDID::CASTLE)));
    for (const auto& task : newPlayerTaskRead::tasks())
        if (const int way = TaskKind::of(task).way; !routes.find(way)) ways.insert(std::to_string(way));
    return ways;
}
/// Without those to a building, which begin alike from everywhere.
std::set<std::string> waysPastTheCity() {
    const engine::Table<Route> routes("guideRoutes");
    std::set<std::string> ways = everyWay();
    std::erase_if(ways, [&](const std::string& way) {
        const Route* route = routes.find(std::atoi(way.c_str()));
        return route && route->screen.empty();
    });
    return ways;
}

class Traveller {
public:
    explicit Traveller(int castle = 40) {
        client_.command("cheat city " + std::to_string(castle));
        client_.command("cheat tutorials");
        client_.command("cheat chapters");
        client_.command("cheat alliance LEO 5");
        client_.command("cheat army");
        client_.wait(1);
        client_.command("home");  // also from what the castle has unlocked
    }
    /// Follows the hand until a screen opens, the map is shown, or nothing more is pointed at.
    std::string follow(const std::function<bool()>& start) {
        VeskDRemoveAllPanelFromManager();
        VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY});
        client_.wait(1.5f);
        if (!start()) return "doesn't start";
        for (int taps = 0; taps < 3; ++taps) {
            client_.wait(2);
            if (VeskDCurrentSceneShowView("worldMapView")) return "map";
            if (!client_.panels().empty()) return client_.panels();
            try {
                client_.command("tap hand");
            } catch (const std::runtime_error&) {
                return taps ? "building" : "nothing is pointed at";
            }
        }
        return "building";
    }

private:
    TestClient client_;
};
}  // namespace

TEST(Ways, OfTasksAndSourcesLeadSomewhere) {
    Traveller player;
    for (const std::string& way : allWays()) {
        const std::string end = player.follow([&] { return mildGuideManager::starMildByNewPlayerStringParam(way); });
        EXPECT_TRUE(end != "doesn't start" && end != "nothing is pointed at" && end.find("plainPanel") == end.npos) << way << ": " << end;
    }
    for (const auto& task : everydayTaskRead::tasks()) {
        if (task.jumpType == "none") continue;
        const std::string end = player.follow([&] { return mildGuideManager::starMildByEverydayTaskID(task.type); });
        EXPECT_TRUE(end != "doesn't start" && end != "nothing is pointed at" && end.find("plainPanel") == end.npos)
            << task.type << ": " << end;
    }
}

namespace {
/// What leads somewhere, by its name: these ways of the guide, the cards of all events, and a thing for each flow that the bag's use button
/// begins.
using Starts = std::map<std::string, std::function<void()>>;
Starts allThatLeads(const std::set<std::string>& ways) {
    Starts starts;
    for (const std::string& way : ways) starts["way " + way] = [=] { EXPECT_TRUE(mildGuideManager::starMildByNewPlayerStringParam(way)); };
    for (const auto& [event, card] : clientEventMgr::getEventStateInfo())
        starts["event " + std::to_string(event)] = [=] { clientEventMgr::singleClickEvent(event); };
    for (const ItemId item : backpackltCtrl::allItems()) {
        const std::string flow(backpackltCtrl::getFlow(item));
        if (flow.empty() || flow == "count" || flow == "one") continue;
        starts["use " + flow] = [=] {
            play::command("give " + std::to_string(item) + " 1");
            itemLogic::useItemsLine(item, 1);
        };
    }
    return starts;
}

/// Sets out from the same place each time. Everything has to open, to point at or to tell something.
class Walker {
public:
    explicit Walker(std::initializer_list<const char*> life) {
        for (const char* cheat : {"tutorials", "chapters", "army"}) client_.command("cheat " + std::string(cheat));
        for (const char* cheat : life) client_.command("cheat " + std::string(cheat));
        client_.wait(1);
        client_.command("home");
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_OFFSET_BUILD>(me_, [this](auto&) { looksAtCity_ = true; });
    }
    ~Walker() { VeskDRemoveMessageByTarget(me_); }
    void follow(const Starts& starts, const std::function<void()>& goBack) {
        for (const auto& [name, setOut] : starts) {
            SCOPED_TRACE(name);
            VeskDRemoveAllPanelFromManager();
            mildGuideManager::clean();
            goBack();
            client_.wait(0.5f);
            forgetTips();
            looksAtCity_ = false;
            setOut();
            EXPECT_TRUE(play::waitUntil([this] { return isLedOn() || isTold(); }, 4)) << "silence";
            EXPECT_FALSE(looksAtCity_ && VeskDCurrentSceneShowView("worldMapView"))
                << client_.panels() << " shows the city, which isn't there";
        }
    }

private:
    bool isLedOn() { return !client_.panels().empty() || client_.sees("hand") || client_.sees("buildTipPanel"); }
    static bool isTip(const engine::Ref<engine::Node>& node) { return node->attached<commonPromptTip>() != nullptr; }
    static bool isTold() { return std::ranges::any_of(engine::scene().children(), isTip); }
    static void forgetTips() {
        for (const auto& each : std::vector(engine::scene().children()))
            if (isTip(each)) each->remove();
    }
    TestClient client_;
    engine::OwnerId me_ = engine::ownerKey("walker");
    bool looksAtCity_ = false;
};
}  // namespace

TEST(Ways, FromAStrangersCityFarAwayLeadOn) {
    Walker player{"city 40", "alliance LEO 5"};
    const Realm& realm = Realm::seen();
    const auto stranger = nearestObject(realm, cityPlaceOf(realm, realm.uid()).mapId, {800, 800}, std::mem_fn(&MapObject::isCity));
    player.follow(allThatLeads(waysPastTheCity()),
                  [&] { VeskDGotoWorldMapPoint({.tilePoint = stranger->getTilePoint(), .isSelected = true}); });
}

TEST(Ways, FromABattlefieldLeadOnOrSayWhyNot) {
    Walker player{"city 40", "alliance LEO 5", "mapMode atlantis"};
    player.follow(allThatLeads(waysPastTheCity()), [] { VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP}); });
}

TEST(Ways, OfWhoIsAloneAndHasNothingAroundHimSayWhyNot) {
    Walker player{"alliance LEO 5", "members 1"};
    player.follow(allThatLeads(everyWay()), [] {
        Realm::running().perform("clear", [](Realm& realm) {
            const auto [mapId, tile] = cityPlaceOf(realm, realm.uid());
            constexpr int asFarAsHeLooks = 64;
            for (const MapObject& object : objectsIn(realm, mapId, TileArea{tile, tile}.grown(asFarAsHeLooks)))
                if (!object.isCity()) removeObject(realm, object.id);
            return ErrCode(0);
        });
    });
}

TEST(Ways, SayFirstHowHighABuildingMustBe) {
    TestClient client;
    client.command("cheat city 5");
    client.command("home");
    mildGuideManager::starMildByNewPlayerStringParam("20");
    client.wait(0.5f);
    EXPECT_TRUE(client.sees("text:Raise Castle to level 10 first"));
}

TEST(Ways, OfChaptersLeadToWhereTheirTasksAreDone) {
    static const std::map<std::string, std::string, std::less<>> places = {
        {"level", "buildCreate"},  // the wheel for a new one, the panel for a higher level
        {"count", "buildCreatePanel"},
        {"army", "soldiersCampView"},
        {"collect", "building"},
        {"research", "collegeView"},
        {"join", "allianceJoinView"},
        {"hunt", "map"},
        {"gather", "map"},
        {"builder", "buildBuyBuilderPanel"},
        {"wish", "treasureHuntView"},
        {"allianceDonate", "allianceScienceView"},
        {"allianceHelp", "embassyView"},
        {"heal", "map"},  // his hospital is empty: out to fight
        {"gem", "wargemView"},
        {"mastery", "masteryMainView"},
        {"arenaFight", "arenaReadyView"},
        {"bid", "tradeBoardView"},
        {"spend", "bagView"},
        {"buyDress", "castleChangeView"}};
    constexpr int highestCastle = 29;  // with which every building can still rise
    std::set<std::pair<std::string, int64_t>> tried;
    for (const auto& chapter : newPlayerTaskRead::chapters()) {
        std::optional<Traveller> player;
        for (const auto& task : newPlayerTaskRead::tasks()) {
            if (task.chapter != chapter.id || !tried.emplace(task.ask, task.about).second) continue;
            if (!player) player.emplace(std::min(chapter.castle + 1, highestCastle));
            if (task.ask == "count" && !buildLogic::freeSite(task.about)) continue;  // he is told so
            const std::string end = player->follow([&] { return goToTask(task), true; });
            EXPECT_NE(end.find(places.at(task.ask)), end.npos) << task.id << ": " << end;
        }
    }
}

TEST(Ways, OfEachDaysNewThingLeadToWhereItIsDone) {
    static const std::map<std::string, std::string, std::less<>> places = {{"talk", "chatView"},
                                                                           {"trade", "merchanteView"},
                                                                           {"explore", "map"},
                                                                           {"allianceHunt", "allianceHuntView"},
                                                                           {"endlessDig", "endlessTreasureView"},
                                                                           {"transport", "allianceMember"},
                                                                           {"preset", "troopFlagView"},
                                                                           {"reachField", "map"},
                                                                           {"friendChest", "faceTreasureView"},
                                                                           {"reinforce", "map"},
                                                                           {"spendHonour", "allianceShopView"},
                                                                           {"refine", "materialFactoryView"},
                                                                           {"allianceDig", "allianceStoreHouseView"},
                                                                           {"buyDress", "castleChangeView"},
                                                                           {"activeTask", "allianceActiveView"},
                                                                           {"defence", "defendView"},
                                                                           {"proclaim", "chatView"},
                                                                           {"promote", "troopFlagView"}};
    constexpr int slowBuildersCastle = 10;
    Traveller player(slowBuildersCastle);
    int day = 3;  // the first two have enough
    for (const auto& task : newPlayerTaskRead::tasks()) {
        if (!task.day) continue;
        EXPECT_EQ(task.day, day++);
        const std::string end = player.follow([&] { return goToTask(task), true; });
        EXPECT_NE(end.find(places.at(task.ask)), end.npos) << task.id << ": " << end;
    }
    EXPECT_GT(day, 20);
}

TEST(Ways, LeadHuntersToWhatOpensTheNextLevelElseToTheStrongestNearby) {
    struct Case {
        const char *castle, *beaten, *prey;
        bool hasCollege;
    };
    const Case cases[] = {{"city 2", "monsterLevel 1", "Lv. 2", false},
                          {"city 17", "monsterLevel 10", "Lv. 11", true},
                          {"city 18", "monsterLevel 25", "Lv. 18", true}};  // 19 is far
    for (const auto& [castle, beaten, prey, hasCollege] : cases) {
        TestClient client;
        for (const char* cheat : {"alliance SYF 1", castle, "army", "tutorials 60", beaten}) client.command(std::string("cheat ") + cheat);
        const auto hunt = [] { mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::KILL_MONSTER); };
        hunt();
        client.command("until worldDispatchArmyView tap hand");
        EXPECT_NE(client.text("Text_goal").find(prey), std::string::npos) << client.text("Text_goal");
        client.tap("Button_go");
        client.wait(1);
        hunt();
        // His only march is away. Whoever has a college is offered the research that allows another one.
        client.command(std::string("expect see key:") + (hasCollege ? "common_text_805" : "common_text_801"));
    }
}

TEST(Ways, LeadGatherersToANearFieldThatHoldsWhatTheyLackElseToTheClosest) {
    TestClient client;
    for (const char* cheat : {"city 20", "army", "tutorials 60", "mapCity me 300 300", "mapPut wood 300 303 1", "mapPut wood 300 312 5"})
        client.command(std::string("cheat ") + cheat);
    for (const auto& [needed, field] : {std::pair(0, "Lv. 1"), {200000, "Lv. 5"}, {2000000, "Lv. 1"}}) {
        client.command("home");
        mildGuideManager::starMildByNewPlayerStringParam("26:1003", needed);
        client.command("until worldDispatchArmyView tap hand");
        EXPECT_NE(client.text("Text_goal").find(field), std::string::npos) << client.text("Text_goal");
    }
}

TEST(Ways, TheGuideHasWordsForEachStep) {
    TestClient client;
    const engine::Table<GuideStep> steps("guideSteps");
    for (const GuideStep& step : steps.rows()) EXPECT_TRUE(hasText("guide_say_" + std::to_string(step.step))) << step.step;
}
