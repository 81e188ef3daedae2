#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/play/targets.h"
#include "app/testClient.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/guide.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "screens/city/construction/builderActivePopView.h"
#include "screens/login/commonAgreementBox.h"
#include "state/items/backpackCtrl.h"
#include "state/player/lord.h"
#include "state/player/lordInfoCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/queues/queues.h"
#include "ui/costs.h"
#include "ui/dialogs/commonConditionalLimitBox.h"
#include "ui/dialogs/commonHelpMsgBox.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/dialogs/commonSpeedUpBox.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

TEST(MessageBox, AnswersOnceAndMayOpenTheNextOne) {
    TestClient client;
    std::vector<int> answers;
    const auto next = [&](int answer, commonPromptBox&) { answers.push_back(answer); };
    VeskDShowMsgBox("First?", "Yes", "No", [&](int answer, commonPromptBox&) {
        answers.push_back(answer);
        VeskDShowMsgBox("Second?", "Yes", "No", next);
    });
    client.tap("Button_yes");
    client.wait(0.5f);
    client.command("back");
    client.wait(0.5f);
    EXPECT_EQ(answers, (std::vector<int>{MSGBOX_CALLBACK_YES, MSGBOX_CALLBACK_CANCEL}));
    EXPECT_EQ(client.panels(), "");
}

TEST(MessageBox, ItsPriceFallsWithTheTime) {
    TestClient client;
    commonPromptBox& box = VeskDShowMsgBox("");
    box.setTimerText("common_text_4616", {.gold = 100, .curTime = 50, .totalTime = 100});
    client.wait(0.5f);
    EXPECT_EQ(client.text("Text_msg"), "Buy this for 50 {item}?");
    client.wait(10);
    EXPECT_EQ(client.text("Text_msg"), "Buy this for 40 {item}?");
}

class BuyBox : public testing::Test {
protected:
    ~BuyBox() override { VeskDRemoveAllPanelFromManager(); }  // a box that stands still answers when it goes
    void ask(BuyBoxData data) {
        VeskDShowBuyBox(std::move(data), [this](int answer, bool ticked) { answers.emplace_back(answer, ticked); });
        client.wait(0.5f);
    }
    TestClient client;
    std::vector<std::pair<int, bool>> answers;
};

TEST_F(BuyBox, SaysYesOnlyWhenThePlayerCanPay) {
    client.realm().give(gIDDef::GOLD, 100);
    ask({.msg = "Cheap", .gold = 10});
    client.tap("CCS_commonItemUse_buy");
    client.wait(0.5f);
    ask({.msg = "Dear", .gold = 100000000});
    client.tap("CCS_commonItemUse_buy");
    EXPECT_EQ(answers, (std::vector<std::pair<int, bool>>{{MSGBOX_CALLBACK_YES, false}, {MSGBOX_CALLBACK_CANCEL, false}}));
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "commonPromptBox");  // which offers more gold
}

TEST_F(BuyBox, FollowsTheGoldAndOffersAnotherWay) {
    const int64_t held = client.realm().count(gIDDef::GOLD);
    const auto colour = [] { return dynamic_cast<engine::Text*>(play::find("commonBuyBox/Text_gold"))->colour(); };
    ask({.msg = "Dear", .gold = held + 10, .costTime = 90061});
    EXPECT_EQ(colour(), colours::cardMissing);
    EXPECT_EQ(client.text("commonBuyBox/Text_time"), "1d 01:01:01");
    client.realm().give(gIDDef::GOLD, 10);
    client.wait(0.5f);
    EXPECT_EQ(colour(), COLOR3::WHITE);
    client.command("back");
    client.wait(0.5f);

    ask({.msg = "Clear?"});  // asks for no more than a yes
    EXPECT_FALSE(client.sees("commonBuyBox/Text_gold"));
    client.tap("CCS_commonItemUse_buy");
    client.wait(0.5f);
    EXPECT_EQ(answers, (std::vector<std::pair<int, bool>>{{MSGBOX_CALLBACK_CANCEL, false}, {MSGBOX_CALLBACK_YES, false}}));
}

TEST_F(BuyBox, OnlyTheBoxOfTheBlockListChangesItsReminder) {
    IS_BLOCK_USERS_CHAT = true;
    ask({.msg = "Refine?", .gold = 1, .checkTip = "Don't ask again", .isCheck = true, .panelName = "equipBaptizeView2"});
    EXPECT_TRUE(IS_BLOCK_USERS_CHAT);
    EXPECT_TRUE(IS_TEN_WASH_FACE_USED_CONFIRM);
    client.command("back");
    client.wait(0.5f);
    EXPECT_EQ(answers, (std::vector<std::pair<int, bool>>{{MSGBOX_CALLBACK_CANCEL, true}}));
    ask({.msg = "Block?", .checkTip = "Don't ask again", .panelName = "chatMsgMgr"});
    client.tap("CheckBox");
    EXPECT_FALSE(IS_BLOCK_USERS_CHAT);
    IS_TEN_WASH_FACE_USED_CONFIRM = false, IS_BLOCK_USERS_CHAT = true;
}

TEST(HelpBox, GrowsWithWhatIsAddedToIt) {
    TestClient client;
    auto box = engine::create<commonHelpMsgBox>();
    box->setMsg("Short");
    box->show();
    client.wait(0.5f);
    const auto height = [&] { return box->node().find("CCS_commonPopBox_bg")->size().h; };
    const float before = height();
    EXPECT_FALSE(client.sees("commonHelpMsgBox/Button_ok"));
    box->addCloseBtn();
    EXPECT_EQ(height(), before + 55);
    client.tap("commonHelpMsgBox/Button_ok");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
}

TEST(HelpBox, AListGrowsAndIsShownWhole) {
    TestClient client;
    auto box = engine::create<commonHelpMsgBox>();
    box->initData(std::vector<std::string>(16, "A row"), {"1", "2"});
    box->show();
    client.wait(0.5f);
    const auto& scroll = *dynamic_cast<engine::ScrollView*>(play::find("commonHelpMsgBox/ScrollView_msg"));
    EXPECT_GT(scroll.size().h, engine::screenSize().h / 2);
    EXPECT_EQ(scroll.size().h, scroll.contentSize().h);
    EXPECT_EQ(box->node().find("CCS_commonPopBox_bg")->size().h, scroll.size().h + 45);
}

TEST(TextWindow, ItsArrowsSayWhereThereIsMore) {
    for (const auto& [texts, below] : std::map<size_t, bool>{{1, false}, {20, true}}) {
        TestClient client;
        VeskDShowFixWindow("Rules", std::vector<engine::Markup>(texts, "Nobody rides alone."), {}, {.showArrow = true});
        client.wait(0.5f);
        EXPECT_EQ(client.sees("commonFixPopWindow/Sprite_downArrow"), below);
        EXPECT_FALSE(client.sees("commonFixPopWindow/Sprite_upArrow"));
        auto& scroll = *dynamic_cast<engine::ScrollView*>(play::find("commonFixPopWindow/ScrollView_msg"));
        for (float percent = 0; percent < 100; ++percent) {
            scroll.scrollToPercent(percent);
            EXPECT_FALSE(scroll.pointsOn(engine::ScrollView::Edge::Bottom)) << "a second arrow at " << percent;
        }
        scroll.scrollTo(engine::ScrollView::Edge::Bottom);
        EXPECT_FALSE(client.sees("commonFixPopWindow/Sprite_downArrow"));
        EXPECT_EQ(client.sees("commonFixPopWindow/Sprite_upArrow"), below);
    }
}

TEST(QuickUse, WhatIsOnlyBoughtNeedsNoRoomForASlider) {
    TestClient client;
    const auto heightFor = [&](ItemId item) {
        client.open("commonQuickUseView", {{"itemID", item}});
        return play::find("commonQuickUseView/CCS_commonPopBox_bg")->size().h;
    };
    const ItemId food = 300103, horn = 502001;
    EXPECT_LT(heightFor(horn), heightFor(food));
}

class Binding : public testing::Test {
protected:
    ~Binding() override { SimulatedPhone::running().stop(); }
    TestClient client;
};
TEST_F(Binding, AccountAndPhoneEachBringARewardOfTheirOwn) {
    SimulatedPhone& phone = SimulatedPhone::running();
    phone.start(engine::Platform::Android);
    const int64_t before = client.realm().count(gIDDef::GOLD);
    for (const auto& [bound, button, gold] :
         std::vector<std::tuple<bool, std::string, int64_t>>{{false, "Go", 0}, {true, "Claim", 200}, {true, "Claim", 300}}) {
        phone.answer("returnAccountBindType", bound);
        client.open("commonAccountBonusBox");
        client.wait(0.5f);
        EXPECT_EQ(client.text("commonAccountBonusBox/Button_go"), button);
        client.tap("commonAccountBonusBox/Button_go");
        client.wait(0.5f);
        EXPECT_EQ(client.realm().count(gIDDef::GOLD), before + gold);
    }
    EXPECT_EQ(phone.count("UserSDKManager.showBindView"), 1);
}
TEST_F(Binding, IsOfOneAccountNotOfThePhone) {
    const auto isBound = [] { return userSDKManager::returnAccountBindType(gSDKDef::platformType::email); };
    SimulatedPhone::running().start(engine::Platform::Android);
    userSDKManager::setAccount({"player"});
    userSDKManager::showBindView();
    EXPECT_TRUE(isBound());
    userSDKManager::setAccount({"guest"});
    EXPECT_FALSE(isBound());
}

TEST(Conditions, NameThoseThatAreNotMet) {
    using Box = commonConditionalLimitBox;
    const std::vector<Box::Condition> conditions = {
        {.andCmpTbl = {{1, 2, ">"}, {1, 2, "=="}}},  // fails twice
        {.andCmpTbl = {{2, 2, ">="}, {1, 2, "~="}}},
        {.orCmpTbl = {{1, 2, ">"}, {1, 2, "<"}}},
        {.orCmpTbl = {{1, 1, "=>"}}},  // no such comparison
        {.isReach = false},
        {.content = "Nothing is asked"},
    };
    EXPECT_EQ(Box::judgeData(conditions), (std::vector<size_t>{0, 0, 3, 4}));
}

TEST(SecondBuilder, CostsByPeriodsOfTwoDays) {
    TestClient client;
    for (const auto& [seconds, price] : std::map<int64_t, std::string>{{1000, "250"}, {172800, "250"}, {172801, "500"}}) {
        auto offer = engine::create<builderActivePopView>();
        offer->initData(builderActivePopView::gold, "Hire?", seconds);
        offer->show();
        client.wait(0.5f);
        EXPECT_EQ(client.text("builderActivePopView/Text_gold"), price);
        client.command("back");
        client.wait(0.5f);
    }
}

TEST(TopUp, ClosesWhenNothingIsMissingAnyMore) {
    TestClient client;
    const int64_t held = VeskDEnoughRes(gIDDef::FOOD, 0).held;
    client.realm().give(gIDDef::GOLD, 10000);
    client.open("resourceBuyView", {{"missing", engine::Value::list({{{"resid", gIDDef::FOOD}, {"rescount", held + 1500}}})}});
    client.tap("Button_small");  // the smallest pack
    client.tap("commonPromptBox/Button_yes");
    client.wait(1.5f);
    EXPECT_EQ(client.panels(), "resourceBuyView");
    client.tap("Button_small");
    client.wait(2);
    EXPECT_EQ(client.panels(), "");
    EXPECT_EQ(VeskDEnoughRes(gIDDef::FOOD, 0).held / 1000, held / 1000 + 2);
}

TEST(TopUp, GoesOnWithTheNextThatIsMissing) {
    TestClient client;
    const int64_t food = VeskDEnoughRes(gIDDef::FOOD, 0).held, wood = VeskDEnoughRes(gIDDef::WOOD, 0).held;
    client.open("resourceBuyView", {{"missing", engine::Value::list({{{"resid", gIDDef::FOOD}, {"rescount", food + 1500}},
                                                                     {{"resid", gIDDef::WOOD}, {"rescount", wood + 1500}}})}});
    const std::string first = client.text("resourceBuyView/Text_title");
    client.realm().give(gIDDef::FOOD, 1000);
    client.wait(0.5f);
    EXPECT_EQ(client.text("resourceBuyView/Text_title"), first);
    client.realm().give(gIDDef::FOOD, 1000);
    client.wait(0.5f);
    EXPECT_NE(client.text("resourceBuyView/Text_title"), first);
    client.realm().give(gIDDef::WOOD, 2000);
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
}

TEST(TopUp, SellsNothingOfTheNextBeforeHeCanHaveReadWhatItIs) {
    TestClient client;
    const int64_t food = VeskDEnoughRes(gIDDef::FOOD, 0).held, wood = VeskDEnoughRes(gIDDef::WOOD, 0).held;
    client.realm().give(gIDDef::GOLD, 10000);
    client.open("resourceBuyView", {{"missing", engine::Value::list({{{"resid", gIDDef::FOOD}, {"rescount", food + 1500}},
                                                                     {{"resid", gIDDef::WOOD}, {"rescount", wood + 5000}}})}});
    client.tap("Button_small");  // the smallest pack
    client.tap("commonPromptBox/Button_yes");
    client.wait(1);
    const engine::Vec2 at = play::findTarget("Button_small").point();
    const std::string again = fmt::format("tap {} {}", at.x, at.y);
    for (int taps = 0; taps < 3; ++taps) client.command(again), client.wait(0.36f);
    EXPECT_EQ(VeskDEnoughRes(gIDDef::FOOD, 0).held / 1000, food / 1000 + 2);
    EXPECT_EQ(VeskDEnoughRes(gIDDef::WOOD, 0).held, wood);
    client.wait(0.5f);
    client.command(again);
    client.wait(1);
    EXPECT_GT(VeskDEnoughRes(gIDDef::WOOD, 0).held, wood);
}

TEST(TopUp, EndsWithTheScreenThatLacksItAndSoDoesAPurchaseAboveIt) {
    TestClient client;
    client.open("collegeView");
    client.open("resourceBuyView", {{"missing", engine::Value::list({{{"resid", gIDDef::FOOD}, {"rescount", INT64_MAX}}})}});
    VeskDShowBuyBox({.msg = "Now?", .gold = 10}, {});
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "collegeView resourceBuyView commonBuyBox");
    VeskDSearchPanelFromManagerByName("collegeView")->closePanel();
    client.wait(1);
    EXPECT_EQ(client.panels(), "");
}

TEST(TopUp, SellsEachCoffeeOfADayForWhatItCostsByThen) {
    TestClient client;
    client.realm().give(gIDDef::GOLD, 1000);
    client.open("resourceBuyView", {{"resid", gIDDef::STAMINA}});
    for (const int64_t price : {40, 40, 42, 42, 42, 44, 44, 44, 44, 44}) {
        const int64_t gold = client.realm().count(gIDDef::GOLD);
        EXPECT_EQ(client.text("key:item_name_300401#2/Text_gold"), std::to_string(price));
        client.tap("key:item_name_300401#2/CCS_commonGoldSmallBtn_buy");
        client.tap("commonBuyBox/CCS_commonItemUse_buy");
        client.wait(2);
        EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold - price);
    }
    EXPECT_TRUE(client.sees("key:shop_text_17")) << "no more today";
}

TEST(TopUp, AsksALowCastleBeforeItHoldsMoreThanIsSafe) {
    constexpr ItemId food500K = 300104;
    TestClient client;
    client.realm().give(food500K, 1);
    client.open("resourceBuyView", {{"resid", gIDDef::FOOD}});
    client.tap("key:item_name_300104/Button_use");
    EXPECT_EQ(client.realm().count(food500K), 1);
    client.tap("commonPromptBox/Button_yes");
    client.frames(2);
    EXPECT_EQ(client.realm().count(food500K), 0);
}

TEST(SpeedUpBox, ClosesWhenTheAllianceFinishesTheWork) {
    TestClient client;
    constexpr int64_t type = gQueueTypeDef::technology_upgrade_queue;
    client.realm()->player<Queues>().start(type, 1000, {.technologyID = 1});
    std::vector<int> answers;
    VeskDShowSpeedUpBox(*VeskDGetCtrl<queueCtrl>().queryQueue(type), [&](int answer, int64_t) { answers.push_back(answer); });
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "commonSpeedUpBox");
    finishQueue(Realm::running(), type);
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
    EXPECT_EQ(answers, (std::vector<int>{MSGBOX_CALLBACK_TIME_END}));
}

TEST(SpeedUpItems, TheBestChoiceEndsTheWorkAndWastesLessThanAMinute) {
    const std::vector<SpeedUpItem> owned = {{1, 100, 60}, {2, 3, 3600}, {3, 2, 28800}};
    const auto best = bestSpeedUps(owned, 2 * 3600 + 150);
    EXPECT_EQ(best, (std::vector<ItemStack>{{2, 2}, {1, 3}}));
    EXPECT_EQ(bestSpeedUps({{1, 1, 60}, {2, 5, 300}}, 400), (std::vector<ItemStack>{{2, 1}, {1, 1}})) << "five minutes for the last 40 s";
    EXPECT_EQ(bestSpeedUps(owned, 59), (std::vector<ItemStack>{{1, 1}})) << "the shortest ends it";
    EXPECT_EQ(bestSpeedUps({{1, 5, 3600}}, 18 * 60), (std::vector<ItemStack>{{1, 1}}));
    EXPECT_TRUE(bestSpeedUps({{1, 30, 28800}}, 18 * 60).empty()) << "eight hours for eighteen minutes";
    EXPECT_EQ(bestSpeedUps({{1, 9, 60, true}, {2, 1, 300, true}, {3, 4, 60}}, 600), (std::vector<ItemStack>{{3, 4}, {2, 1}, {1, 1}}))
        << "those for this work go first";
}

TEST(SpeedUpItems, ShortenAQueue) {
    TestClient client;
    client.command("give 510102 5");
    client.realm()->player<Queues>().start(gQueueTypeDef::free_build_queue, 1000, {.bid = 101});
    int shortened = 0;
    auto box = engine::create<commonSpeedUpByItemBox>();
    box->initData(gQueueTypeDef::free_build_queue, [&](int answer) { shortened += answer == MSGBOX_CALLBACK_SPEEDUP; });
    box->show();
    client.tap("Button_best");
    client.tap("Button_use");
    client.frames(3);
    EXPECT_EQ(shortened, 1);
    const int64_t left = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::free_build_queue)->remaining(),
                  free = queueCtrl::getFreeTime(gQueueTypeDef::free_build_queue);
    EXPECT_TRUE(free - 60 < left && left <= free) << left;
}

TEST(SpeedUpItems, AnAllysHelpLeavesWhatHeHasChosen) {
    TestClient client;
    client.realm()->player<Queues>().start(gQueueTypeDef::free_build_queue, 40000, {.bid = 101});
    const auto box = engine::create<commonSpeedUpByItemBox>();
    box->initData(gQueueTypeDef::free_build_queue);
    box->show();
    client.tap("Button_best");
    const std::string chosen = client.text("Text_total");
    client.realm()->post(MESSAGE_ITEM_SPEED_UP_BACK{gQueueTypeDef::free_build_queue});
    client.frames(3);
    EXPECT_EQ(client.text("Text_total"), chosen);
    EXPECT_NE(chosen, "Shorten by 00:00:00");
}

TEST(SpeedUpItems, NoHandPointsWhereAnHourWouldBeLost) {
    constexpr ItemId eightHours = 510105;
    for (const int64_t seconds : {1000, 40000}) {
        TestClient client;
        for (const BagItem& item :
             VeskDGetCtrl<backpackCtrl>().getSpeedUpItemList(queueCtrl::getSpeedUpType(gQueueTypeDef::free_build_queue)))
            client.realm().give(item.id, -item.count);
        client.realm().give(eightHours, 1);
        client.realm()->player<Queues>().start(gQueueTypeDef::free_build_queue, seconds, {.bid = 101});
        const auto box = engine::create<commonSpeedUpByItemBox>();
        box->initData(gQueueTypeDef::free_build_queue);
        box->show();
        EXPECT_EQ(box->gameGuide_getTarget("Button_use") != nullptr, seconds > 28800) << seconds;
        EXPECT_EQ(client.text("Text_total") == "Each of yours saves far more than is left.", seconds < 28800) << client.text("Text_total");
        client.drag("CCS_commonSlider_count", 1);
        EXPECT_EQ(box->gameGuide_getTarget("Button_use") != nullptr, seconds > 28800) << seconds << ", which he has chosen himself";
    }
}

TEST(SpeedUpItems, WhoHasNoneCanBuyThemThere) {
    TestClient client;
    const auto owned = [] {
        return VeskDGetCtrl<backpackCtrl>().getSpeedUpItemList(queueCtrl::getSpeedUpType(gQueueTypeDef::free_build_queue));
    };
    for (const BagItem& item : owned()) client.realm().give(item.id, -item.count);
    client.frames(2);
    client.open("commonSpeedUpByItemBox");
    client.tap("CCS_commonGoldSmallBtn_buy");
    client.frames(3);
    ASSERT_EQ(owned().size(), 1u);
    EXPECT_EQ(owned()[0].count, 1);
    client.drag("CCS_commonSlider_count", 1);  // it stands in the list
}

TEST(InputBox, GivesWhatWasTypedOnlyWhenItIsConfirmed) {
    TestClient client;
    std::vector<std::string> given;
    const auto ask = [&](std::string_view button, bool isHint) {
        VeskDInputBox({.title = "Name",
                       .text = "Old",
                       .maxLength = 8,
                       .handler = [&](const std::string& text) { given.push_back(text); },
                       .noUseDefault = isHint});
        client.tap("TextField_text");
        client.type("Samira the Great");
        client.tap(button);  // which also ends the typing
        client.wait(0.5f);
    };
    ask("Button_ok", true);
    ask("Button_cancel", true);
    ask("Button_ok", false);
    EXPECT_EQ(given, (std::vector<std::string>{"Samira t", "OldSamir"}));
    EXPECT_EQ(client.panels(), "");
}

TEST(ScoreBox, IsClaimedOnceThereAreEnoughPoints) {
    TestClient client;
    int claimed = 0;
    for (const int state : {gCommonScoreType::NOT_ENOUGH, gCommonScoreType::RECEIVED, gCommonScoreType::ACTIVE}) {
        VeskDShowCommonScoreView({.receiveState = state, .eventHanler = [&] { ++claimed; }, .rewards = {{500501, 1}}}, "Soon");
        client.wait(0.5f);
        EXPECT_FALSE(play::tap("Button_ok").ok != (state == gCommonScoreType::ACTIVE));
        VeskDRemoveAllPanelFromManager();
        client.wait(0.5f);
    }
    EXPECT_EQ(claimed, 1);
}

TEST(Terms, WhoStaysAcceptsThem) {
    TestClient client;
    client.realm()->player<Lord>().agreed = false;
    client.open("commonAgreementBox");
    client.tap("commonAgreementBox/Button_select");
    client.tap("commonPromptBox/Button_yes");  // stays in the game
    client.wait(0.5f);
    EXPECT_FALSE(VeskDConfigGet(Config::GetCrashlytics_track));
    client.command("back");
    client.wait(0.5f);
    ASSERT_TRUE(client.sees("commonAgreementBox")) << "there is no way around them";
    client.tap("commonAgreementBox/Button_ok");
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("commonAgreementBox"));
    EXPECT_TRUE(VeskDConfigGet(Config::GetCrashlytics_track)->value("isAgree", false));
    EXPECT_FALSE(VeskDGetCtrl<lordInfoCtrl>().getUserAgreementPop()) << "he isn't asked again";
    const auto gold = [&] { return client.realm().count(gIDDef::GOLD); };
    const int64_t welcomed = gold();
    VeskDGetCtrl<lordInfoCtrl>().sendCheckUserAgreement();
    client.wait(0.5f);
    EXPECT_EQ(gold(), welcomed) << "the gift is given once";
}

TEST(ChapterIntro, LeadsToTheTasksAndIsRemembered) {
    TestClient client;
    std::vector<int64_t> closed;
    VeskDAddMessage<MESSAGE_CHAPTERTASK_CLOSE>(1, [&](auto& chapter) { closed.push_back(chapter.id); });
    client.open("chapterTaskShowView", {{"id", 4103200}});
    client.wait(3.2f);
    EXPECT_TRUE(closed.empty());
    client.wait(0.4f);
    EXPECT_EQ(closed, std::vector<int64_t>{4103200});
    EXPECT_EQ(client.panels(), "newPlayerQuestView");
    EXPECT_EQ(VeskDConfigGet(Config::newPlayerTask_chapterID)->value("4103200", 0), 2);
}
