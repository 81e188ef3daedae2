#include "ui/activities/clientEventMgr.h"

#include <gtest/gtest.h>

#include <sstream>

#include "app/testClient.h"
#include "base/constants/chatLineDef.h"
#include "base/records/activities.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "state/activities/activityTimeRead.h"
#include "state/descriptions/jumpDesRead.h"
#include "ui/activities/cardMakers.h"
#include "ui/navigation.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/uiManager.h"
#include "ui/phone/chat/chatSDKManager.h"

namespace {
namespace ids = gActivityCenterUIEnum;

/// Cheats parted by semicolons, in which # stands for the id.
void cheatAbout(TestClient& client, int64_t id, const std::string& cheats) {
    std::istringstream all(cheats);
    for (std::string cheat; std::getline(all, cheat, ';');) {
        if (const size_t sign = cheat.find('#'); sign != cheat.npos) cheat.replace(sign, 1, std::to_string(id));
        client.command("cheat " + cheat);
    }
    client.frames(2);
}

std::string lineOfCard(int64_t id) {
    const auto card = clientEventMgr::getEventStateInfo(id);
    return card ? clientEventMgr::getEventTimeString(card->eventLeftTime, clientEventMgr::getEventTimer(id).value_or(0)) : "no card";
}

std::vector<int64_t> idsWithCards() {
    std::vector<int64_t> all;
    for (const auto& row : activityTimeRead::rows())
        if (!row.classtype && clientEventMgr::getEventOriginalInfo(row.id)) all.push_back(row.id);
    return all;
}
}  // namespace

TEST(ActivitiesInBothEditions, EachOpensByTheCheatAloneHasAWordedCardAndAnswersATap) {
    TestClient client(byEdition("ar", "en"));
    const int64_t ofTheOtherEdition = byEdition(ids::PUMPKIN_ACTIVITY, ids::GIFT_PACKAGE_ACTIVITY);
    std::vector<int64_t> all = idsWithCards();
    EXPECT_EQ(all.size(), 235u);
    const auto helpsLowCastles = [](int64_t id) { return id == ids::ARTISAN_HOUSE_ACTIVITY || id == ids::WISE_TUTOR_ACTIVITY; };
    const auto others = std::ranges::stable_partition(all, helpsLowCastles);
    cheatAbout(client, 0, "city 20;alliance OAS");
    for (const int64_t id : all) {
        SCOPED_TRACE(id);
        if (id == others.front()) cheatAbout(client, 0, "city 130");
        VeskDRemoveAllPanelFromManager();
        const bool isOfLeague = id == ids::PYRAMID_BATTLE || id == ids::PYRAMID_BATTLE_PBL;  // it has a calendar of its own
        cheatAbout(client, id, isOfLeague ? "league 13" : "activity # open");
        client.open("EventCenterView");
        const ActivityCard* card = clientEventMgr::getEventInfoByeid(id);
        EXPECT_EQ(card == nullptr, id == ofTheOtherEdition || id == ids::HERO_TRIAL);  // which can't be played here
        if (!card) continue;
        const std::string name = card->eventName, words = name + card->eventDes.value_or("") + lineOfCard(id);
        EXPECT_FALSE(name.empty());
        EXPECT_EQ(words.find_first_of("_{"), words.npos) << words;
        client.wait(0.4f);
        client.tap("text:" + name + "/Button_card");
        client.frames(2);
        EXPECT_NE(VeskDCurrentTopPanelNameFromManager(), "EventCenterView") << "nothing stands in this lord's way";
        EXPECT_FALSE(clientEventMgr::getActivityInfo(id).isNew);
        cheatAbout(client, id, "activity # close");
        EXPECT_EQ(lineOfCard(id) == "no card", !isOfLeague && id != ids::ROME_ACTIVITY);  // they tell when they return
    }
}

TEST(ActivitiesInBothEditions, AreWordedAndAnswerATapInTheirOtherStatesToo) {
    TestClient client(byEdition("ar", "en"));
    cheatAbout(client, 0, "city 130;alliance OAS");
    for (const int64_t id : idsWithCards())
        for (const std::string state : {"prepare", "open stage=60 stage=60", "calculate", "close"}) {
            SCOPED_TRACE(std::to_string(id) + " " + state);
            cheatAbout(client, id, "activity # " + state);
            const std::string line = lineOfCard(id);
            EXPECT_EQ(line.find_first_of("_{-"), line.npos) << line;
            EXPECT_TRUE(clientEventMgr::singleClickEvent(id).trigger);
            VeskDRemoveAllPanelFromManager();
        }
}

TEST(ActivityCards, ReadAsTheirStateAsks) {
    struct Case {
        int64_t id;
        std::string cheats, line;
    };
    for (const Case& each : std::vector<Case>{
             {ids::KITS_ACTIVITY, "activity # calculate 60", "Begins in 00:01:00"},
             {ids::KITS_ACTIVITY, "activity # open stage=60 stage=60;phase #", "Second stage, event ends in 00:01:00"},
             {ids::SUMMER_PRAY_ACTIVITY, "activity # open stage=9 stage=9 stage=60;phase # 2", "Ends in 00:01:00"},
             {ids::NEW_SALESROOM_ACTIVITY, "activity # close;activity # open", "Begins in 02:00:00"},
             {ids::NEW_SALESROOM_ACTIVITY, "activity # close;activity # open;phase #", "Ends in 19:10:00"},
             {ids::EARTH_DAY, "", "no card"},
             {ids::EARTH_DAY, "activity # open;activity # close", "Not available now"},
             {ids::STRONGEST_LORD, "answer activityCtrl.queryQueue 60", "Begins in 00:01:00"},
             {ids::STRONGEST_LORD, "activity # calculate", "no card"},
             {ids::RUINS_WAR, "activity # prepare", "no card"},
             {ids::LEGEND_LORD, "city 14;activity # open", "no card"},
             {ids::LEGEND_LORD, "city 15;activity # open curState=3", ""},
             {ids::LEGEND_LORD, "city 15;activity # open curState=4", "no card"},
             {ids::PYRAMID_BATTLE, "city 15;league 4", "The best compete here"},
             {ids::PYRAMID_BATTLE, "city 15;answer conquestWarCtrl.isPlayerConquestWarMigration 1", "no card"},
             {ids::PYRAMID_BATTLE_PBL, "city 15;league 13", "The best compete here"},
             {ids::PYRAMID_BATTLE_PBL, "city 15;league 12", "no card"},
             {ids::ATLANTIS_WAR_ACTIVITY, "city 15;season battle;seasonalStage 6", "Season 3: end of the battle in 01:00:00"},
             {ids::ATLANTIS_WAR_ACTIVITY, "city 15;season prepare;phaseLeft # 60",
              "Season 3: battle (Tuesday 15:07 - 16:57) in 2d 00:01:00"},
             {ids::ATLANTIS_WAR_ACTIVITY, "city 15;season finish;phaseLeft # 60", "Season 3: palace and shop close in 00:01:00"},
             {ids::ATLANTIS_WAR_ACTIVITY, "city 15;season closed", "no card"},
             {ids::NEBULA_KING_ACTIVITY, "activity # open stage=60 stage=600", "Stage 1: 00:01:00 left"},
             {ids::CRAZY_SHOPPING_ACTIVITY, "answer crazyShoppingCtrl.isShowFundPage 1", "00:00:00"},
             {ids::CRAZY_TRIO_ACTIVITY, "activity # open;answer cumuActiveCtrl.received 3", "no card"},
             {ids::CRAZY_DROP, "activity # calculate", "no card"},
             {ids::KING_OF_GLORY_ACTIVITY, "city 6;activity # prepare 60", "Begins in 00:01:00"},
             {ids::NEWKING_TRAIL, "activity # open 600;answer newKingTrailRead.getTotalStageTime 60", "Ends in 00:01:00"},
             {ids::CHISEL_STONE_ACTIVITY, "activity # open 60;answer chiselStoneCtrl.getCurDay 8", "Closes in 00:01:00"},
             {ids::ORIENT_PRINCE_GIFT, "activity # open phase=3", "no card"},
             {ids::CALENDAR_WINTER_ACTIVITY, "activity # open classtype=3", "no card"},
         }) {
        TestClient client;
        cheatAbout(client, each.id, each.cheats);
        EXPECT_EQ(lineOfCard(each.id), each.line) << each.id << ": " << each.cheats;
    }
    TestClient client;
    cheatAbout(client, ids::PYRAMID_BATTLE_PBL, "city 15;league 12");
    client.command("clock 259200");
    EXPECT_EQ(lineOfCard(ids::PYRAMID_BATTLE_PBL), "The best compete here") << "announced some days ahead";
}

TEST(ActivityTaps, OpenTheScreenOrTellWhyNot) {
    struct Case {
        int64_t id;
        std::string cheats, screen, tip, limit;
    };
    const std::string migrates = "answer commonCheck.MOVE_CITY_ACTIVIYT 1;answer kingdomCtrl.getCanMoveOut 1";
    for (const Case& each : std::vector<Case>{
             {ids::EARTH_TREASURE_ACTIVITY, "activity # prepare", "", "common_text_608"},
             {ids::EARTH_TREASURE_ACTIVITY, "activity # open", "", "common_text_1795"},
             {ids::EARTH_TREASURE_ACTIVITY, "activity # calculate", "", ""},
             {ids::PARTY_ACTIVITY, "activity # open", "", "notice_0066", "alliance"},
             {ids::HERO_TRIAL, migrates, "", "migrate_notice_05"},
             {ids::LEGEND_HEGEMON, migrates + ";activity # prepare", "hegemonPrepare"},
             {ids::STRONGEST_LORD, "", "kingsOrderReady"},
             {ids::SURPRISED_DROP, "", "", ""},
             {ids::TURNTABLE_ACTIVITY, "activity # open;answer luckyTreasureCtrl.getTurnId none", "", "common_text_608"},
             {ids::ALLIANCE_MOBILIZATION_ACTIVITY, "CREATE_MOBILIZATION_ACTIVITY", "", "common_text_3587"},
             {ids::ALLIANCE_MOBILIZATION_ACTIVITY, "CREATE_MOBILIZATION_ACTIVITY;city 10;mobilization 3", "", "common_text_3558"},
             {ids::SINBAD_TREASURE, "activity # open stage=9 stage=9;phase #", "sinbadTreasureStageTwoView"},
             {ids::KING_STAR_BATTLE, "activity # open curState=3", "kingStarView"},
             {ids::UNCHARTED_ADVENTURE, "activity # open;answer unchartedCtrl.endTime 1", "unchartedStoreView"},
             {ids::CALENDAR_WINTER_ACTIVITY, "activity # open classtype=2", "winterCalendarView_2"},
             {ids::ANNIVERSARY_CAMPFIRE_ACTIVITY, "activity # open;mapMode conquest", "", "anniversary_fire_text_04"},
             {ids::ANNIVERSARY_ACTIVITY, "", "commonEventView"},
             {ids::EXCHANGE_MALL_SALARY, "activity # open", "ExchangeEventPage"},
             {ids::TOVREL_BACK_WELCOME_ACTIVITY, "activity # open", "NewStart"},
             {ids::NEBULA_KING_ACTIVITY, "activity # open", "", "common_text_1795"},
             {ids::PYRAMID_BATTLE, "league 1", "", "devilvalley_text_08"},
             {ids::PYRAMID_BATTLE, "", "", "common_text_3868"},
             {ids::PYRAMID_BATTLE, "mapMode pyramid", "", "common_text_3311"},
             {ids::PYRAMID_BATTLE_PBL, "league 17", "alliancePBLDrawView"},
         }) {
        SCOPED_TRACE(std::to_string(each.id) + ": " + each.cheats);
        TestClient client;
        cheatAbout(client, each.id, each.cheats);
        const auto clicked = clientEventMgr::singleClickEvent(each.id);
        client.frames(2);
        EXPECT_TRUE(clicked.trigger);
        EXPECT_EQ(clicked.limit, each.limit);
        EXPECT_EQ(client.panels(), each.screen);
        EXPECT_TRUE(each.tip.empty() ? !client.sees("commonPromptTip") : client.sees("key:" + each.tip));
    }
    TestClient client;
    EXPECT_FALSE(clientEventMgr::singleClickEvent(ids::MAIN_CITY_BILLBOARD).trigger);
}

TEST(ActivityTaps, IntroduceTheNebulaWarOnceInEachOpening) {
    TestClient client;
    for (const auto& [cheats, screen] :
         {std::pair{"activity # open", "NebulaWarEnterAction"}, {"", "NebulaWarActivity"}, {"activity # open", "NebulaWarEnterAction"}}) {
        cheatAbout(client, ids::NEBULA_REGION_ACTIVITY, cheats);
        clientEventMgr::singleClickEvent(ids::NEBULA_REGION_ACTIVITY);
        EXPECT_EQ(VeskDCurrentTopPanelNameFromManager(), screen);
    }
}

TEST(ActivityTaps, ComeAlsoFromWhereToGetItAndFromAnOffersPopUp) {
    TestClient client;
    const jumpDesRead::Source source{.activity = ids::KITS_ACTIVITY};
    EXPECT_FALSE(VeskDJumpBySource(source));
    cheatAbout(client, ids::KITS_ACTIVITY, "activity # open;city 8");
    EXPECT_TRUE(VeskDJumpBySource(source));
    EXPECT_EQ(VeskDCurrentTopPanelNameFromManager(), "kitsView");
    uiManager::show("ArtisanHouseMain");
    EXPECT_EQ(client.text("Text_name"), i18n("activity_name_9001399"));
    uiManager::show("PopupWindow", {{"activityID", ids::TOVREL_EX_RECAHRGE_PRESENT}});
    EXPECT_EQ(client.text("Text_name"), clientEventMgr::getActivityCfg(ids::TOVREL_EX_RECAHRGE_PRESENT).name);
}

TEST(ActivityTaps, ComeAlsoFromLinksInTheChat) {
    struct Case {
        int64_t id;
        int link;
        std::string cheats, screen;
    };
    using namespace gChatDataType;
    for (const Case& each : std::vector<Case>{
             {ids::GROUP_BUY, dataType_groupbuy_good, "activity # open", "groupBuyView"},
             {ids::GROUP_BUY, dataType_groupbuy_good, "", ""},
             {ids::KING_OF_GLORY_ACTIVITY, dataType_king_of_glory, "city 6;activity # open", "kingOfGloryView"},
             {ids::KING_OF_GLORY_ACTIVITY, dataType_king_of_glory, "city 6", "kingOfGloryView"},
             {ids::KING_OF_GLORY_ACTIVITY, dataType_king_of_glory, "city 5", ""},
         }) {
        SCOPED_TRACE(std::to_string(each.id) + ": " + each.cheats);
        TestClient client;
        cheatAbout(client, each.id, each.cheats);
        chatSDKManager_MessageActionCallBack({}, {{"dataType", each.link}});
        client.frames(2);
        EXPECT_EQ(client.panels(), each.screen);
        EXPECT_EQ(client.sees("Text_notHeld"), !each.screen.empty());
        EXPECT_FALSE(clientEventMgr::getActivityInfo(each.id).isNew);
    }
}

TEST(ActivityMarks, StayAwayAcrossALoginUntilTheNextOpening) {
    TestClient client;
    cheatAbout(client, ids::LEGEND_HEGEMON_6, "city 15;activity # open curState=2");
    EXPECT_TRUE(clientEventMgr::getActivityInfo(ids::LEGEND_HEGEMON).isNew);
    clientEventMgr::singleClickEvent(ids::LEGEND_HEGEMON);
    clientEventMgr::addEventTimer(ids::KITS_ACTIVITY, 60);
    client.frames(2);
    client.command("login");
    EXPECT_FALSE(clientEventMgr::getActivityInfo(ids::LEGEND_HEGEMON).isNew);
    EXPECT_FALSE(clientEventMgr::getEventTimer(ids::KITS_ACTIVITY)) << "countdowns end with the login";
    cheatAbout(client, ids::LEGEND_HEGEMON_6, "activity # open");
    EXPECT_TRUE(clientEventMgr::getActivityInfo(ids::LEGEND_HEGEMON).isNew);
}

TEST(ActivityMarks, LeaveOutOneClassificationAndRewardsOfWhatIsNotOpen) {
    TestClient client;
    cheatAbout(client, ids::COLLECT_SALARY_ACTIVITY, "activity # close");         // it runs from the first day on
    cheatAbout(client, ids::ALLIANCE_MOBILIZATION_ACTIVITY, "activity # close");  // so does this
    cheatAbout(client, ids::RED_PACKAGE_ACTIVITY, "activity # close");            // it opens at weekends
    cheatAbout(client, ids::COMMUNITY_CENTER, "activity # open");
    clientEventMgr::getEventStateInfo();
    EXPECT_FALSE(clientEventMgr::getNewInfo());
    cheatAbout(client, ids::ACTIVITY_CENTER_TAG_1, "activity # open");
    EXPECT_TRUE(clientEventMgr::getNewInfo());
    cheatAbout(client, ids::KITS_ACTIVITY, "activity # prepare;redPoint # 2");
    EXPECT_EQ(clientEventMgr::getActivityInfo(ids::KITS_ACTIVITY).redPoint, 2);
    EXPECT_EQ(clientEventMgr::getNewAndRedPointInfo(ids::KITS_ACTIVITY).redPoint, 0);
}

TEST(ActivityCountdowns, RunOnlyTheLastEndOfAnId) {
    TestClient client;
    std::string ran;
    clientEventMgr::addEventTimer(1, 1, [&] { ran += "replaced "; });
    clientEventMgr::addEventTimer(1, 2, [&] { ran += "last"; });
    clientEventMgr::addEventTimer(2, 1, [&] { ran += "taken back "; });
    clientEventMgr::addEventTimer(2, 9);
    client.wait(3);
    EXPECT_EQ(ran, "last");
    EXPECT_FALSE(clientEventMgr::getEventTimer(1));
    EXPECT_TRUE(clientEventMgr::getEventTimer(2));
}

TEST(ActivityCentre, KeepsOrderAndPlaceWhenOneCardIsRefreshed) {
    TestClient client;
    for (const int64_t id : idsWithCards())
        if (id < 9001200 || id == ids::SHIFTING_STARS_ACTIVITY) cheatAbout(client, id, "activity # open");
    client.open("EventCenterView");
    auto& list = *dynamic_cast<engine::VirtualList*>(play::find("Top_Size_List_cards"));
    const auto topName = [&] { return client.text("Top_Size_List_cards/row:" + std::to_string(list.firstVisible() + 1) + "/Text_name"); };
    EXPECT_EQ(topName(), "Shifting Stars");
    list.showItem(10);
    client.frames(2);
    const std::string before = topName();
    cheatAbout(client, ids::SHIFTING_STARS_ACTIVITY, "activity # prepare");
    EXPECT_EQ(list.firstVisible(), 10);
    EXPECT_EQ(topName(), before);
}

TEST(ActivityCentre, RunsACardsLastFunOnceAlsoWhenItsNextPhaseBeginsAtOnce) {
    const auto refreshesAtTheEndOf = [](int64_t id) {
        TestClient client;
        cheatAbout(client, id, "activity # prepare 60");
        client.open("EventCenterView");
        int refreshes = 0;
        VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(play::find("Top_Size_List_cards"),
                                                                        [&](auto& news) { refreshes += news.eventID == id; });
        client.command("clock 60");
        client.wait(5);
        VeskDRemoveAllPanelFromManager();
        return refreshes;
    };
    EXPECT_EQ(refreshesAtTheEndOf(ids::PRESENT_GIFT_ACTIVITY), refreshesAtTheEndOf(ids::KITS_ACTIVITY) + 1);
}
