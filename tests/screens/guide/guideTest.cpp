#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/guideDef.h"
#include "base/records/guide.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/guide/taskKinds.h"
#include "state/guide/tasks.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "ui/basePanel.h"
#include "ui/nodes/geometry.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"

TEST(Tasks, AreWordedBelongToAChapterAndPay) {
    constexpr int fitALowScreen = 6;
    for (const std::string language : {"ar", "en"}) {
        TestClient client(language);
        for (const auto& chapter : newPlayerTaskRead::chapters())
            EXPECT_LE(std::ranges::count(newPlayerTaskRead::tasks(), chapter.id, &newPlayerTaskRead::Task::chapter), fitALowScreen);
        for (const auto& task : newPlayerTaskRead::tasks()) {
            SCOPED_TRACE(task.id);
            EXPECT_TRUE(hasText("chapter_task_" + std::to_string(task.id)));
            EXPECT_TRUE(task.day || newPlayerTaskRead::chapter(task.chapter));
            EXPECT_FALSE(task.reward.empty());
        }
    }
}

TEST(Tasks, TheStripTakesTheRewardOfWhatIsDone) {
    TestClient client;
    client.frames(2);
    client.realm()->player<City>().find(201, 1)->curres = 100;
    VeskDGetCtrl<cityCtrl>().collectResReq(201, 1);
    client.wait(1.2f);
    EXPECT_EQ(client.text("Button_task/Text_state"), "Claim");
    const int64_t food = client.realm().count(gIDDef::FOOD);
    client.tap("Button_task");
    client.frames(2);
    EXPECT_EQ(client.realm().count(gIDDef::FOOD), food + 500);
    EXPECT_EQ(client.text("Button_task/Text_state"), "0/1");

    VeskDGetCtrl<newPlayerTaskCtrl>().getTaskRewardReq(4103001);
    client.frames(2);
    EXPECT_EQ(client.realm().count(gIDDef::FOOD), food + 500) << "a reward is given once";
}

TEST(Tasks, WhatIsDoneStaysDoneUntilItsRewardIsTaken) {
    constexpr int64_t trainInfantry = 4103106, joinAlliance = 4103108;
    TestClient client;
    client.command("cheat chapters 1");
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    const auto loses = [&](const std::function<void()>& gain, const std::function<void()>& loss, int64_t task) {
        const auto& ctrl = VeskDGetCtrl<newPlayerTaskCtrl>();
        EXPECT_FALSE(ctrl.isTaskFinish(task));
        for (const auto& change : {gain, loss}) realm.perform("test", [&](Realm&) { return change(), ErrCode{0}; });
        EXPECT_TRUE(ctrl.isTaskFinish(task));
    };
    constexpr ItemId infantry = 401;
    loses([&] { changeTroops(realm, me, {{infantry, 20}}); }, [&] { changeTroops(realm, me, {{infantry, -20}}); }, trainInfantry);
    loses([&] { foundAlliance(realm, me, "ABC", "Founders"); }, [&] { removeMember(realm, me); }, joinAlliance);
}

TEST(Tasks, WhatAChapterFindsDoneStaysDoneToo) {
    constexpr int64_t trainInfantry = 4103106;
    TestClient client;
    const auto change = [&](int64_t infantry) {
        client.realm()->perform("test", [=](Realm& realm) { return changeTroops(realm, realm.uid(), {{401, infantry}}), ErrCode{0}; });
    };
    change(20);
    client.command("cheat chapters 1");
    change(-20);
    EXPECT_TRUE(VeskDGetCtrl<newPlayerTaskCtrl>().isTaskFinish(trainInfantry));
}

TEST(Tasks, NobodyIsAskedToSpendGoldThatHeLacks) {
    TestClient client;
    const auto spend = std::ranges::find(newPlayerTaskRead::tasks(), "spend", &newPlayerTaskRead::Task::ask);
    const auto waitsWith = [&](int64_t gold) {
        client.command("give 1001 " + std::to_string(gold - client.realm().count(gIDDef::GOLD)));
        return TaskKind::of(*spend).waits(Realm::running(), *spend);
    };
    EXPECT_TRUE(waitsWith(spend->count - 1));
    EXPECT_FALSE(waitsWith(spend->count));
}

TEST(Tasks, TheNextChapterComesWhenTheRewardOfTheLastWasTaken) {
    TestClient client;
    auto& ctrl = VeskDGetCtrl<newPlayerTaskCtrl>();
    ctrl.getChapterRewardReq(4103000);
    client.frames(2);
    EXPECT_EQ(ctrl.getCurChapterID(), 4103000);
    auto& city = client.realm()->player<City>();
    city.cells.push_back({.index = 1110, .bid = 201, .iid = 2, .lv = 1});
    city.cells.push_back({.index = 1111, .bid = 202, .iid = 2, .lv = 1});
    for (const int64_t bid : {201, 202}) {
        city.find(bid, 1)->curres = 10;
        VeskDGetCtrl<cityCtrl>().collectResReq(bid, 1);
    }
    client.frames(2);
    for (const auto& progress : ctrl.getTaskList(4103000)) ctrl.getTaskRewardReq(progress.task.id);
    client.frames(2);
    EXPECT_TRUE(ctrl.isChapterDone());
    client.open("newPlayerQuestView");
    client.tap("Button_prize");
    client.frames(2);
    EXPECT_EQ(ctrl.getCurChapterID(), 4103100);
}

TEST(Tasks, ChaptersThatHisCastleHasOutgrownAreSettledWithOnePrize) {
    constexpr int known = 10, castle = 22, fitting = 18;
    TestClient client;
    client.command("cheat city " + std::to_string(castle));
    client.command("cheat chapters " + std::to_string(known));
    auto& ctrl = VeskDGetCtrl<newPlayerTaskCtrl>();
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    client.open("newPlayerQuestView");
    client.tap("key:newplayer_text_claim");
    client.wait(1);
    const auto next = std::ranges::find(newPlayerTaskRead::chapters(), ctrl.getCurChapterID(), &newPlayerTaskRead::Chapter::id);
    ASSERT_NE(next, newPlayerTaskRead::chapters().end());
    EXPECT_EQ(next->castle, fitting);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold + std::prev(next)->reward.front().count);
}

TEST(Tasks, TheLastChapterStaysAndSaysThatAllAreDone) {
    TestClient client;
    const int64_t last = newPlayerTaskRead::chapters().back().id;
    client.command("cheat chapters");
    client.realm()->player<Tasks>().rewarded.erase(last);
    client.open("newPlayerQuestView");
    EXPECT_NE(client.text("newPlayerQuestView/Text_count"), i18n("newplayer_text_allDone"));
    client.tap("Button_prize");
    client.wait(1);
    EXPECT_EQ(client.text("newPlayerQuestView/Text_count"), i18n("newplayer_text_allDone"));
}

/// One that points at the quests' page.
static void beginLesson(TestClient& client) {
    client.open("newPlayerQuestView");
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{1009});
    client.wait(0.5f);
}

TEST(Guide, LeavesOnlyItsTargetOpen) {
    TestClient client;
    beginLesson(client);
    EXPECT_THROW(client.tap("newPlayerQuestView/Button_go#2"), std::runtime_error);
    const engine::Node& lit = *engine::scene().find("gameGuideView", true)->find("Image_frame");
    const engine::Vec2 corner = lit.toWorld({2, 2});
    engine::input::press(corner), engine::input::lift(corner);
    client.frames(3);
    EXPECT_EQ(client.panels(), "");
    EXPECT_EQ(VeskDGetCtrl<guideCtrl>().getCurForceGuideStep(), 1010);
}

TEST(Guide, TheAdviserHidesNoNameOfABuildingWhoseRingSheSpeaksOf) {
    TestClient client;
    client.command("cheat city 16");
    client.command("home");
    client.tap("build:121");
    client.wait(2);
    const auto boxOf = [](const char* parent, const char* child) {
        const engine::Node& part = *engine::scene().find(parent)->find(child);
        return boxOnScreen(part, {0, 0, part.size().w, part.size().h});
    };
    ASSERT_TRUE(client.sees("Node_speech"));
    EXPECT_EQ(areaOf(commonPart(boxOf("gameGuideView", "Image_speech"), boxOf("buildTipPanel", "Text_buildName"))), 0);
}

TEST(Guide, TheAdviserSpeaksFromOnePlaceWhateverStillRollsInItsPanel) {
    constexpr int choosesFarm = 2004;
    TestClient client;
    client.open("buildCreatePanel");
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{choosesFarm});
    std::set<float> heights;
    for (int frame = 0; frame < 150; ++frame) {
        client.frames(1);
        const engine::Node* speech = engine::scene().find("Node_speech");
        if (speech && speech->visibleInScene()) heights.insert(speech->position().y);
    }
    EXPECT_EQ(heights.size(), 1);
}

TEST(Guide, ItsHandLiesOnNoOtherButton) {
    TestClient client;
    beginLesson(client);
    client.wait(1);
    engine::input::back();
    client.frames(2);
    EXPECT_TRUE(client.sees("gameGuideView/shouzhi"));
    client.tap("newPlayerQuestView/Button_go#2");
}

TEST(Guide, ItsHandComesOnceItsPanelHasOpened) {
    TestClient client;
    client.open("newPlayerQuestView");
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{1009});
    std::optional<engine::Vec2> first;
    for (int frame = 0; frame < 60; ++frame) {
        client.frames(1);
        const engine::Node* lesson = engine::scene().find("gameGuideView", true);
        const engine::Node* finger = lesson ? lesson->find("shouzhi") : nullptr;
        if (!finger || !finger->visibleInScene()) continue;
        const engine::Vec2 at = finger->parent()->toWorld({0, 0});
        if (!first) first = at;
        EXPECT_LT(glm::distance(at, *first), 4);
    }
    EXPECT_TRUE(first);
}

static engine::Vec2 litPlace() {
    const engine::Node& frame = *engine::scene().find("gameGuideView", true)->find("Image_frame");
    return frame.toWorld({frame.size().w / 2, frame.size().h / 2});
}

/// Leads to a gift in the bag, and then to the use of it.
static void beginBagLesson(TestClient& client) {
    VeskDGetCtrl<guideCtrl>().setSkipFirstFight(true);
    client.open("bagView");
    client.wait(1.5f);
}

TEST(Guide, AHastySecondTapClosesNothingThatTheFirstHasOpened) {
    constexpr int usesGift = 4002;
    for (const bool isOnHand : {false, true}) {
        SCOPED_TRACE(isOnHand);
        TestClient client;
        beginBagLesson(client);
        const engine::Node& palm = *engine::scene().find("gameGuideView", true)->find("Node_painted");
        const engine::Vec2 at = isOnHand ? palm.toWorld({palm.size().w / 2, palm.size().h / 2}) : litPlace();
        for (int tap = 0; tap < 2; ++tap) engine::input::press(at), engine::input::lift(at);
        client.wait(4);
        EXPECT_EQ(VeskDIsGameGuide(), usesGift);
        EXPECT_TRUE(client.sees("bagView/Button_use"));
    }
}

TEST(Guide, GoesOnWhenNewGoodsCloseWhatItPointsAt) {
    TestClient client;
    beginBagLesson(client);
    for (const int64_t giftsLeft : {1, 0}) {
        client.command("give 300001 1");
        client.wait(4);
        ASSERT_TRUE(VeskDIsGameGuide());
        engine::input::press(litPlace()), engine::input::lift(litPlace());
        client.wait(1.5f);
        EXPECT_EQ(client.realm().count(700101), giftsLeft);
    }
}

TEST(Guide, IsLeftWithTheBackKeyWheneverThatIsPressed) {
    struct Moment {
        const char* name;
        std::function<void(TestClient&)> lead;
    };
    const auto press = [](TestClient&) { engine::input::press(litPlace()); };
    const auto tap = [](TestClient&) { engine::input::press(litPlace()), engine::input::lift(litPlace()); };
    const Moment moments[] = {
        {"he reads", [](TestClient&) {}},
        {"his finger is on it", press},
        {"he has tapped it", tap},
        {"he looks at what that has brought", [=](TestClient& client) { tap(client), client.wait(0.5f); }},
        {"the darkness has gone", [](TestClient&) { engine::input::back(); }},
    };
    for (const auto& [name, lead] : moments) {
        SCOPED_TRACE(name);
        TestClient client;
        client.open("newPlayerQuestView");
        VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{1009});
        client.wait(0.5f);
        lead(client);
        engine::input::back();
        engine::input::letGo();
        client.frames(2);
        if (client.panels() != "") engine::input::back();
        client.wait(5);
        EXPECT_EQ(client.panels(), "");
        EXPECT_FALSE(VeskDGetCtrl<guideCtrl>().getCurForceGuideStep());
        EXPECT_FALSE(VeskDGetCtrl<guideCtrl>().isGuideNotCompleted("1")) << "it would come again";
        client.tap("Button_vip");
    }
}

TEST(Guide, WaitsBelowWhatOpensAboveIt) {
    TestClient client;
    beginLesson(client);
    VeskDShowMsgBox("The sky is blue", "Yes");
    client.wait(5);
    EXPECT_FALSE(VeskDIsGameGuide()) << "it leads nobody who doesn't see it";
    client.tap("commonPromptBox/Button_yes");
    client.wait(1);
    EXPECT_EQ(VeskDGetCtrl<guideCtrl>().getCurForceGuideStep(), 1009);
    EXPECT_TRUE(engine::scene().find("gameGuideView", true)->visible());
}

TEST(Guide, IsOverOnceItsTargetIsTappedWithoutTheDarkness) {
    TestClient client;
    beginLesson(client);
    engine::input::back();
    client.frames(2);
    engine::input::press(litPlace()), engine::input::lift(litPlace());
    client.wait(3);
    EXPECT_EQ(client.panels(), "");
    EXPECT_FALSE(VeskDGetCtrl<guideCtrl>().getCurForceGuideStep());
}

TEST(Guide, ItsHandStaysWithoutTheDarknessUntilHeTapsSomethingElse) {
    TestClient client;
    beginLesson(client);
    engine::input::back();
    client.wait(1);
    EXPECT_TRUE(engine::scene().find("gameGuideView", true));
    const engine::Vec2 elsewhere = litPlace() - engine::Vec2{0, 200};
    engine::input::press(elsewhere), engine::input::lift(elsewhere);
    client.frames(2);
    EXPECT_FALSE(engine::scene().find("gameGuideView", true));
}

TEST(Guide, WaitsForTheAnswerToHisTapAndHearsNoOther) {
    constexpr int takesReward = 1011, next = 2003;
    for (const ErrCode refusal : {gErrDef::Err_None, gErrDef::ERR_NO_PERMISSION}) {
        SCOPED_TRACE(refusal);
        TestClient client;
        client.frames(2);
        client.realm()->player<City>().find(201, 1)->curres = 100;
        VeskDGetCtrl<cityCtrl>().collectResReq(201, 1);
        client.wait(1.2f);
        VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{takesReward});
        client.wait(0.5f);
        client.realm()->befallNextRequest({.refusal = refusal, .delay = 3});
        engine::input::press(litPlace()), engine::input::lift(litPlace());
        client.frames(2);
        client.realm()->request("another", {}, [](Realm&) { return gErrDef::ERR_NO_PERMISSION; });
        client.wait(1);
        EXPECT_EQ(VeskDGetCtrl<guideCtrl>().getCurForceGuideStep(), takesReward);
        client.wait(4);
        EXPECT_EQ(VeskDGetCtrl<guideCtrl>().getCurForceGuideStep(), refusal ? std::nullopt : std::optional(next));
        EXPECT_TRUE(VeskDGetCtrl<guideCtrl>().isGuideNotCompleted("2"));
    }
}

TEST(Guide, ThePanelsOwnWayOutIsOpenInTheDark) {
    constexpr std::pair<const char*, int> lessons[] = {{"newPlayerQuestView", 1009},
                                                       {"tradeBoardView", 29001}};  // one that only speaks, too
    for (const auto& [panel, step] : lessons) {
        SCOPED_TRACE(panel);
        TestClient client;
        client.open(panel);
        VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{step});
        client.wait(0.6f);
        EXPECT_EQ(VeskDIsGameGuide(), step);
        const engine::Node& close = *VeskDCurrentTopPanelFromManager()->closeButton;
        const engine::Vec2 middle = close.toWorld({close.size().w / 2, close.size().h / 2});
        engine::input::press(middle), engine::input::lift(middle);
        client.wait(1);
        EXPECT_EQ(client.panels(), "");
    }
}

TEST(Guide, LeadsNobodyWhoHasLeftItNorWhileItOnlySpeaks) {
    constexpr int pointsAtPlot = 2003, speaksOfHero = 60004, pointsAtCastle = 64001;
    TestClient client;
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{pointsAtPlot});
    client.wait(0.5f);
    EXPECT_EQ(VeskDIsGameGuide(), pointsAtPlot);
    engine::input::back();
    client.frames(2);
    EXPECT_FALSE(VeskDIsGameGuide());
    EXPECT_FALSE(VeskDGetCtrl<guideCtrl>().isStepDue(pointsAtPlot)) << "it would come again with the next login";
    client.open("buildCreatePanel");
    client.wait(2);
    EXPECT_FALSE(VeskDIsGameGuide()) << "he is taught its next step";
    client.command("back");
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{speaksOfHero});
    client.wait(0.5f);
    EXPECT_TRUE(engine::scene().find("gameGuideView", true));
    EXPECT_FALSE(VeskDIsGameGuide());
    EXPECT_TRUE(VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::WISH)) << "a remark bars no lesson";
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_ON{pointsAtCastle});
    client.wait(0.5f);
    engine::input::back();
    EXPECT_TRUE(VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::WISH)) << "one that he has left doesn't either";
}

TEST(Guide, AStepWhoseScreenDoesntOpenGivesWayToTheNextOrEnds) {
    constexpr int choosesSection = 46002, storesDefence = 46003;
    for (const bool isPast : {true, false}) {
        SCOPED_TRACE(isPast);
        TestClient client;
        client.open("arenaReadyView");
        VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_ON{choosesSection});
        client.frames(3);
        EXPECT_FALSE(VeskDIsGameGuide());
        if (isPast) client.open("arenaMainView");
        client.wait(4);
        EXPECT_EQ(VeskDIsGameGuide(), isPast ? std::optional(storesDefence) : std::nullopt);
        EXPECT_TRUE(VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::ARENA_INNER));
    }
}

TEST(Guide, LessonsThatWaitComeOneAfterAnother) {
    constexpr int fortress = 74001, statue = 71001;
    TestClient client;
    client.command("cheat city 30");
    for (const int lesson : {fortress, statue}) VeskDGetCtrl<guideCtrl>().keepWaiting(lesson);
    client.command("login");
    std::set<int> seen;
    for (int second = 0; second < 30 && seen.size() < 2; ++second) {
        if (const auto lesson = VeskDIsGameGuide()) {
            seen.insert(*lesson);
            VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
        } else if (client.panels() != "") {
            client.command("back");
        }
        client.wait(1);
    }
    EXPECT_EQ(seen, std::set({fortress, statue}));
}

TEST(Guide, TapsMayEndBesideTheirListOnlyWhileItRuns) {
    TestClient client;
    constexpr float aboveAll = 500;
    int taps = 0;
    auto& list = engine::scene().add(engine::create<engine::Node>(), aboveAll);
    auto& row = list.add(engine::create<engine::Node>());
    list.setSize({640, 100}), row.setSize({640, 150});
    engine::setTouch(list, engine::Touch::Around);
    engine::onTap(row, [&](engine::Touch&) { ++taps; });
    const auto tapAcrossTheEdge = [] { engine::input::press({50, 97}), engine::input::lift({50, 102}); };
    client.open("newPlayerQuestView");
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{1009});
    client.frames(2);
    tapAcrossTheEdge();
    EXPECT_EQ(taps, 1);
    VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
    client.frames(2);
    tapAcrossTheEdge();
    EXPECT_EQ(taps, 1);
}

TEST(Guide, PassesOverWhatItCantFindAndNeverRepeatsAModule) {
    TestClient client;
    client.frames(2);
    auto& guide = VeskDGetCtrl<guideCtrl>();
    EXPECT_TRUE(guide.updateGuideModule("1"));
    client.wait(4);  // the screen of its first step is not open
    EXPECT_NE(guide.getCurForceGuideStep(), 1009);
    VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
    client.frames(2);
    EXPECT_FALSE(guide.getCurForceGuideStep());
    client.tap("Button_vip");

    EXPECT_TRUE(guide.isGuideNotCompleted("1")) << "closed, not done";
    guide.CompleteGuideStep(1011);
    client.frames(2);
    EXPECT_FALSE(guide.updateGuideModule("1"));
    EXPECT_FALSE(guide.isGuideNotCompleted("999")) << "nobody waits for a module without steps";
}
