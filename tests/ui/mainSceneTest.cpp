#include "ui/mainScene.h"

#include <gtest/gtest.h>

#include <future>
#include <ranges>
#include <set>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/buildingRing.h"
#include "base/records/city.h"
#include "base/records/gameMessageDefine.h"
#include "base/records/news.h"
#include "base/records/worldmap.h"
#include "engine/dev/log.h"
#include "engine/net/localServer.h"
#include "engine/phone/phone.h"
#include "engine/scene/part.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "state/city/cityCtrl.h"
#include "state/ctrl.h"
#include "state/realm/answers.h"
#include "state/realm/passingNews.h"
#include "state/realm/realm.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/basePanel.h"
#include "ui/baseView.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/login.h"
#include "ui/nodes/geometry.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/switcherView.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/timers.h"

namespace {
struct TheMainScene : testing::Test {
    TestClient client;
    engine::OwnerId me = engine::ownerKey("scene test");
    TheMainScene() { client.wait(1.2f); }  // after the login he looks around first
    ~TheMainScene() override { VeskDRemoveMessageByTarget(me); }
    static std::string shown() {
        const baseView* view = VeskDCurrentSceneShowView();
        return view ? std::string(view->className()) + (view->node().visible() ? "" : " hidden") : "";
    }
    /// At most two at once, whole and apart; the newest first.
    static std::vector<std::string> tips() {
        std::vector<std::string> texts;
        std::vector<engine::Rect> boxes;
        for (const engine::Ref<engine::Node>& tip : engine::scene().children() | std::views::reverse) {
            if (tip->name != "commonPromptTip" || !tip->visible() || tip->opacity() < 255) continue;
            texts.push_back(engine::part<engine::Text>(*tip, "Text_message").text());
            boxes.push_back(tip->box());
            EXPECT_TRUE(boxes.back().y >= 0 && boxes.back().y + boxes.back().h <= engine::screenSize().h);
        }
        EXPECT_LE(boxes.size(), 2u);
        if (boxes.size() == 2) EXPECT_TRUE(boxes[0].y + boxes[0].h < boxes[1].y || boxes[1].y + boxes[1].h < boxes[0].y);
        return texts;
    }
    static void expectNoneOver(const std::vector<std::string>& names) {
        for (const std::string& name : names) {
            const engine::Node* part = play::find(name);
            ASSERT_TRUE(part && part->visibleInScene()) << name;
            const engine::Rect seen = boxOnScreen(*part, {0, 0, part->size().w, part->size().h});
            for (const engine::Ref<engine::Node>& tip : engine::scene().children())
                if (tip->name == "commonPromptTip") EXPECT_FALSE(VeskDRectIntersectsRect(tip->box(), seen)) << name;
        }
    }
    static void tell(const std::string& news, bool isOfHisOwn = false, bool isOfNow = false) {
        VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{[news] { return news; }, isOfHisOwn, isOfNow});
    }
    static engine::Ref<basePanel> panel(bool hidesScene) {
        auto made = engine::create<basePanel>(engine::Ref<engine::Node>(engine::create<engine::Node>()));
        made->isHideCurrentSceneView = hidesScene;
        made->isTranslucentView = !hidesScene;
        made->show();
        return made;
    }
};
}  // namespace

TEST_F(TheMainScene, GoesBehindTheCurtainFromTheCityToTheMapAndBack) {
    std::optional<Tile> target;
    int posted = 0;
    VeskDAddMessage<MESSAGE_WORLD_MAP_GOTO_TILEPOINT>(me, [&](auto& to) { target = to.tilePoint; });
    EXPECT_EQ(shown(), "mainCityView");
    VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, MapTarget{.tilePoint = Tile{3, 4}}});
    EXPECT_EQ(shown(), "mainCityView") << "until the curtain covers it";
    client.wait(1);
    EXPECT_EQ(shown(), "worldMapView");
    EXPECT_EQ(target, (Tile{3, 4}));
    EXPECT_FALSE(VeskDGetCurSwitcherView());

    const engine::Fn<> then = [&] { ++posted; };
    VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY, then});
    client.wait(0.4f);
    EXPECT_EQ(shown(), "mainCityView");
    EXPECT_EQ(posted, 1);
    VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY, then});
    EXPECT_EQ(posted, 2) << "it stands already";

    VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP});
    client.wait(0.1f);
    VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY});
    client.wait(1);
    EXPECT_EQ(shown(), "mainCityView") << "asked for before the curtain had fallen";
}

TEST_F(TheMainScene, IsHiddenAsLongAsAPanelWishesSo) {
    for (const bool firstClosesFirst : {true, false}) {
        const auto first = panel(true), between = panel(false), second = panel(true);
        EXPECT_EQ(shown(), "mainCityView hidden");
        (firstClosesFirst ? first : second)->close();
        EXPECT_EQ(shown(), "mainCityView hidden");
        VeskDHideCurrentSceneViewAndMainUI({.isHideCurrentSceneView = false}, &between->node());
        EXPECT_EQ(shown(), firstClosesFirst ? "mainCityView hidden" : "mainCityView") << "the topmost wish counts";
        between->close();
        EXPECT_EQ(shown(), "mainCityView hidden");
        (firstClosesFirst ? second : first)->close();
        EXPECT_EQ(shown(), "mainCityView");
    }
    VeskDHideCurrentSceneViewAndMainUI({.isHideCurrentSceneView = true});
    EXPECT_EQ(shown(), "mainCityView hidden");
    panel(true)->close();
    EXPECT_EQ(shown(), "mainCityView") << "a wish of nobody ends with the next one";
}

TEST_F(TheMainScene, TellsWhyARequestWasRefused) {
    VeskDSendMessage(MESSAGE_REQUEST_REFUSED{"reqUseItem", {1}, gErrDef::Err_ITEM_IS_NOT_ENOUGH});
    EXPECT_EQ(client.text("commonPromptTip"), "You don't have enough of it.");
    VeskDSendMessage(MESSAGE_REQUEST_REFUSED{"reqUseItem", {1}, 987654});
    EXPECT_EQ(client.text("commonPromptTip#2"), "That can't be done now.");
    client.wait(2.5f);
    EXPECT_FALSE(client.sees("commonPromptTip"));
}

TEST_F(TheMainScene, LeavesToAScreenWhatItWordsItself) {
    std::optional<bool> isAccepted;
    const auto ask = [] { Realm::running().request("reqWish", {}, [](Realm&) { return toldByItsScreen(gErrDef::Err_GOLD_NOT_REACH); }); };
    requestAndHear(ask, [&](bool accepted) { isAccepted = accepted; });
    client.wait(0.5f);
    EXPECT_EQ(isAccepted, false);
    EXPECT_FALSE(client.sees("commonPromptTip"));
}

TEST_F(TheMainScene, ShowsAllThatHappenedAtOnceInTurn) {
    const auto words = [](int i) { return std::to_string(i) + " of your troops have beaten off an attack, and lie in the hospital now."; };
    std::set<std::string> read;
    for (int i = 0; i < 5; ++i) VeskDShowMsgTip(words(i));
    for (int tenths = 0; tenths < 150; ++tenths) {
        client.wait(0.1f);
        std::ranges::copy(tips(), std::inserter(read, read.end()));
    }
    EXPECT_EQ(read.size(), 5u);

    for (int i = 0; i < 3; ++i) VeskDShowMsgTip("Your troops have beaten off an attack.");
    client.wait(0.4f);
    EXPECT_EQ(tips().size(), 1u) << "what is said again stands once";
}

TEST_F(TheMainScene, LetsNoAnswerWaitForWhatHeHasSeen) {
    for (const char* answer : {"Not enough gold.", "Not enough food.", "Not enough wood."}) {
        VeskDShowMsgTip(answer);
        client.wait(1);
        EXPECT_EQ(tips().front(), answer);
    }
}

TEST_F(TheMainScene, LetsNewsWaitForAWarning) {
    client.command("resize 853");
    const std::string news = "Your troops are back in the city.", warning = "An enemy march is on its way!", beds = "Beds left: 0.";
    tell(news, true);
    client.wait(0.4f);
    VeskDShowMsgTip(warning);
    VeskDShowMsgTip(beds);
    client.wait(0.4f);
    EXPECT_EQ(tips(), (std::vector{beds, warning}));
    client.wait(3);
    EXPECT_EQ(tips(), std::vector{news});
}

TEST_F(TheMainScene, CoversNoHeadingWithMessages) {
    for (const char* height : {"853", "960", "1386"}) {
        client.command(std::string("resize ") + height);
        client.open("atlantisPointHelpView");
        tell("Your legion has beaten " + std::string(200, 'W') + height);
        VeskDShowMsgTip(std::string("Not enough gold.") + height);
        client.wait(1);
        engine::Node& dialog = VeskDCurrentTopPanelFromManager()->node();
        for (const engine::Ref<engine::Node>& tip : engine::scene().children())
            for (const char* part : {"Image_titleBg", "Button_close"}) {
                if (tip->name != "commonPromptTip" || !tip->visible()) continue;
                const engine::Node& seen = engine::part(dialog, part);
                const float foot = seen.toWorld({0, 0}).y, top = seen.toWorld({0, seen.size().h}).y;
                EXPECT_TRUE(tip->box().y >= top || tip->box().y + tip->box().h <= foot) << part << " at " << height;
            }
        client.command("back");
        client.wait(8);
    }
}

TEST_F(TheMainScene, TellsNothingOverWhatStandsAlongTheEdges) {
    for (const char* cheat : {"tutorials", "city 10", "shield me 0"}) client.command(std::string("cheat ") + cheat);
    for (const char* height : {"853", "1386"}) {
        SCOPED_TRACE(height);
        client.command(std::string("resize ") + height);
        client.wait(8);
        client.command("home");  // what his new castle opens
        tell("Your troops have brought " + std::string(height) + " sacks of wheat, and allies have sent you as many again.", true);
        client.wait(0.4f);
        client.command("cheat marchTo stranger attack city");  // a warning, and a button in a second column
        client.wait(1);
        EXPECT_EQ(tips().size(), 2u);
        expectNoneOver({"Button_watchTowerView", "Button_EventCenterView", "Button_questView", "Button_queue_1200", "Node_bar"});
    }
}

TEST_F(TheMainScene, TellsNothingOverWhatHeHasOpenedOnTheMap) {
    for (const char* line : {"resize 853", "cheat tutorials", "cheat city 10", "cheat shield me 0", "cheat troops 401 5000",
                             "cheat mapCity me 300 300", "cheat mapPut food 340 300", "home", "tap Button_map", "wait 1"})
        client.command(line);
    const auto tellTwice = [this] {
        client.command("cheat marchTo stranger attack city");
        tell("Your troops have beaten off an attack. Your losses: none", true);
        client.wait(1.2f);
        EXPECT_EQ(tips().size(), 2u);
    };
    client.command("tap 320 426");
    tellTwice();
    expectNoneOver({"worldMapTipMenu/Image_plate", "worldMapTipMenu/Button_enter"});

    client.wait(12);
    client.command("cheat march me gather 340 300");
    client.tap("Button_march1");
    tellTwice();
    expectNoneOver({"worldMapMarchTip/Image_plate", "worldMapMarchTip/Button_recall"});
}

TEST_F(TheMainScene, PutsNewsAwayWithoutATapOnTheMapOnceHeHasNoticedThem) {
    client.tap("Button_map");
    client.wait(1);
    for (const bool isNoticed : {true, false}) {
        tell("The auction is over.");
        client.wait(isNoticed ? 1 : 0.3f);
        client.tap("commonPromptTip");
        client.wait(0.4f);
        EXPECT_EQ(tips().empty(), isNoticed);
        EXPECT_EQ(client.sees("worldMapTipMenu"), !isNoticed);
    }
}

TEST_F(TheMainScene, LetsNoTitleLookOutBehindAMessage) {
    client.open("masteryDrawView");
    VeskDShowMsgTip("No.");
    client.wait(0.4f);
    const auto* title = VeskDCurrentTopPanelFromManager()->node().find<engine::Text>("Text_title");
    ASSERT_TRUE(title);
    EXPECT_GT(play::find("commonPromptTip")->size().w, title->drawnSize().w);
}

TEST_F(TheMainScene, HoldsNewsUntilTheResultOfAWarIsClosed) {
    client.open("atlantisPersonResultView");
    tell("The auction is over.", false, true);
    client.wait(3);
    EXPECT_EQ(tips(), std::vector<std::string>());
    client.command("back");
    client.wait(2);
    EXPECT_EQ(tips(), std::vector<std::string>{"The auction is over."});
    client.wait(10);
    client.open("pyramidBattleNewWinPopView");
    tell("The auction is over.", false, true);
    client.wait(2);
    EXPECT_EQ(tips(), std::vector<std::string>());
}

TEST_F(TheMainScene, LetsADialogBeReadUnderATip) {
    VeskDShowMsgTip("He has been told.");
    client.wait(0.4f);
    const engine::Node* tip = engine::scene().find("commonPromptTip", true);
    ASSERT_TRUE(tip);
    panel(false);
    client.wait(0.4f);
    EXPECT_GT(tip->position().y, 900);
}

TEST_F(TheMainScene, LetsNewsBeReadThatHeHasOnlySeen) {
    constexpr float untilNext = 4.8f;
    tell("Over: Noon Crystal, Resource Protection, Stamina Recovery, Troop Upkeep");
    client.wait(untilNext / 2);
    panel(true);
    client.wait(0.4f);
    EXPECT_TRUE(client.sees("commonPromptTip"));
    client.wait(untilNext / 2);
    panel(true);
    client.wait(0.4f);
    EXPECT_FALSE(client.sees("commonPromptTip"));
}

TEST_F(TheMainScene, HoldsNewsWhileTheyWouldLieOnWhatHeHasOpened) {
    client.command("resize 853");
    const auto ring = [](bool isOpen) { VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN{.isShown = isOpen}); };
    const auto highPopup = [this](bool isOpen) { isOpen ? client.open("worldRallyTermsView") : void(client.command("back")); };
    for (const std::function<void(bool isOpen)>& open : {std::function<void(bool)>(ring), std::function<void(bool)>(highPopup)}) {
        tell("Your city was plundered. Your losses: 5,127 wounded", true);
        client.wait(1.2f);
        open(true);
        client.wait(1);
        EXPECT_FALSE(client.sees("commonPromptTip"));
        open(false);
        client.wait(0.4f);
        EXPECT_TRUE(client.sees("commonPromptTip"));
        client.wait(15);
    }
}

TEST_F(TheMainScene, TellsNewsAboveAScreenThatHidesAnOpenMenu) {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN{.isShown = true});
    const auto screen = panel(true);
    tell("Your city was plundered.");
    client.wait(0.4f);
    EXPECT_TRUE(client.sees("commonPromptTip"));
}

TEST_F(TheMainScene, TellsHisNewsOnceTheBattlesResultIsClosed) {
    tell("Your troops have won.", true);
    client.wait(0.4f);
    const auto result = panel(false);
    client.wait(0.4f);
    EXPECT_FALSE(client.sees("commonPromptTip"));
    result->close();
    client.wait(0.4f);
    EXPECT_EQ(client.text("commonPromptTip"), "Your troops have won.");
}

TEST_F(TheMainScene, TellsHisNewsAlsoAfterALoginThatCameBetween) {
    for (const std::string login : {"quick", "logout"}) {
        tell("Your troops have won, before a login: " + login, true);
        client.wait(0.4f);
        panel(false);
        client.wait(0.4f);
        EXPECT_EQ(tips(), std::vector<std::string>());
        if (login == "quick") VeskDQuickLogin();
        else client.command(login);
        for (int tries = 0; tries < 100 && tips().empty(); ++tries) {
            client.wait(0.1f);
            VeskDRemoveAllPanelFromManager();  // what opens after a login
        }
        EXPECT_EQ(tips(), std::vector{"Your troops have won, before a login: " + login});
        client.wait(10);
    }
}

TEST_F(TheMainScene, TellsNewsNoLongerThanItTakesToReadThemHoweverManyScreensHeOpens) {
    struct Case {
        size_t letters;  // 18 a second
        float until;     // s between two screens
        int comesBack;
    };
    for (const auto& [letters, until, comesBack] : {Case{200, 3.2f, 3}, Case{36, 1.4f, 1}}) {
        tell(std::string(letters, 'a'), true);
        for (int i = 0; i <= comesBack; ++i) {
            client.wait(until);
            const auto screen = panel(false);
            client.wait(0.4f);
            EXPECT_FALSE(client.sees("commonPromptTip"));
            screen->close();
            client.wait(0.4f);
            EXPECT_EQ(client.sees("commonPromptTip"), i < comesBack) << letters << " letters, " << i;
        }
    }
}

TEST_F(TheMainScene, KeepsNewsForWhoeverHasLeftTheGameOpen) {
    const std::string lasting = "arena_text_outgrown", ofThatHour = "daily_text_missed";
    engine::moveHandClock(600);
    Realm::running().perform("test", [&](Realm& realm) {
        tellInPassing(realm, realm.uid(), lasting);
        tellInPassing(realm, realm.uid(), ofThatHour, {{"count", 3}}, 1, realm.now() + 1800);
        return ErrCode{0};
    });
    VeskDSendMessage(MESSAGE_MAINSCEN_POWER_UPDATE{3000});
    client.wait(3);
    engine::moveHandClock(3600);
    VeskDSendMessage(MESSAGE_MAINSCEN_POWER_UPDATE{1000});
    client.wait(3);
    EXPECT_EQ(tips(), std::vector<std::string>());
    EXPECT_FALSE(client.sees("Node_powerup"));
    client.command("tap 320 2");
    client.wait(1.1f);
    EXPECT_EQ(tips(), std::vector{i18n(lasting)});
    EXPECT_EQ(client.text("Node_powerup"), "+4,000");
}

TEST_F(TheMainScene, TellsNewsOneByOneAlsoAboveAWindowThatOpensByItself) {
    tell("The auction is over.");
    client.frames(1);
    tell("");
    tell("Your troops have won.", true);
    client.wait(1.3f);
    const auto window = engine::create<basePanel>(engine::Ref<engine::Node>(engine::create<engine::Node>()));
    window->isAddToPopManager = true;
    window->show();
    for (const char* news : {"The auction is over.", "Your troops have won."}) {
        EXPECT_EQ(client.text("commonPromptTip"), news);
        EXPECT_FALSE(client.sees("commonPromptTip#2"));
        client.wait(1.5f);
    }
}

TEST_F(TheMainScene, LeavesNothingOfThePlayerBehind) {
    int heard = 0;
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(me, [&](auto&) { ++heard; });
    VeskdCreateTimer(
        me, [&](float) { ++heard; }, true);
    VeskDAddPopupWindow([&](int) { ++heard; });
    client.open("itemSingleUse");
    worldMapDefine::kingdomStatus = gKingStatus::king;
    VeskDSendMessage(MESSAGE_MAINSCEN_WARNING_UPDATE{true});  // its red frame stands in the scene itself
    heard = 0;
    client.command("logout");
    EXPECT_TRUE(client.sees("loginView"));
    EXPECT_FALSE(VeskDGetRedWarnning()->visible());
    EXPECT_EQ(client.panels() + shown(), "");
    for (int tries = 0; tries < 50 && shown().empty(); ++tries) client.wait(0.1f);
    const engine::Node* const leaving = MainScene::running()->find("loginView", true);
    ASSERT_TRUE(leaving);
    EXPECT_GT(leaving->z(), MainScene::panelLayer()->z()) << "what opens already stands behind it";
    client.wait(1.5f);
    VeskDSendMessage(MESSAGE_MAINSCEN_NEWDAY{});
    EXPECT_EQ(heard, 0);
    EXPECT_FALSE(VeskDIsSelfKing());
    EXPECT_EQ(shown(), "mainCityView");
    EXPECT_FALSE(client.sees("loginView"));
    client.open("itemSingleUse");
    EXPECT_EQ(VeskDCurrentTopPanelNameFromManager(), "itemSingleUse") << "the new login plays on";
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{.items = {{706201, 1}}});
    EXPECT_TRUE(animationCollectItems::isAnythingFlying()) << "and sees what he gains";
}

TEST_F(TheMainScene, ShowsWhatHisAbsenceHasBroughtAboveHisCity) {
    client.command("logout");
    VeskDSendMessage(MESSAGE_MAINSCEN_POWER_UPDATE{3000});
    VeskDSendMessage(MESSAGE_MAINSCEN_POWER_UPDATE{1000});
    EXPECT_FALSE(client.sees("Node_powerup"));
    for (int tries = 0; tries < 50 && shown().empty(); ++tries) client.wait(0.1f);
    client.wait(1.1f);
    EXPECT_EQ(client.text("Node_powerup"), "+4,000");
}

/// A logout ends all subscriptions: what is made only once would be deaf from then on.
TEST_F(TheMainScene, HearsAfterALogoutWhateverItHeardBefore) {
    const auto heard = [] {
        std::set<std::string_view> messages;
        for (const std::string_view each : gameMessageDefine())
            if (messageBus::hasSubscribers(messageBus::getMessageByDefine(each))) messages.insert(each);
        return messages;
    };
    client.wait(3);
    const auto before = heard();
    client.command("logout");
    for (int tries = 0; tries < 50 && shown().empty(); ++tries) client.wait(0.1f);
    client.wait(3);
    const auto after = heard();
    for (const std::string_view message : before) EXPECT_TRUE(after.contains(message)) << message;
}

TEST_F(TheMainScene, LogsInAgainOnTheWayToTheMap) {
    int heard = 0;
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(me, [&](auto&) { ++heard; });
    VeskDGetCtrl<cityCtrl>().upgradeBuildReq(1050, OPERATE_MODE::NORMAL, BUILDID::CASTLE);
    VeskDQuickLogin({.kingdomID = 7, .tilePoint = Tile{1, 1}});
    client.wait(1);
    EXPECT_EQ(shown(), "worldMapView");
    const auto builderClock = [&] { return client.text("Button_queue_" + std::to_string(gQueueTypeDef::free_build_queue) + "/Text_time"); };
    const std::string before = builderClock();
    client.wait(2);
    EXPECT_NE(builderClock(), before) << "the main interface goes on counting";
    VeskDSendMessage(MESSAGE_MAINSCEN_NEWDAY{});
    EXPECT_EQ(heard, 1) << "subscriptions stay";
}

TEST_F(TheMainScene, OffersToWriteAfterTheThirdFailedLogin) {
    GAME_LOGIN_FAIL_COUNT = 0;
    for (const bool mayWrite : {false, false, true}) {
        VeskDShowLoginFailBox("no answer");
        client.wait(0.5f);
        EXPECT_EQ(client.sees("commonPromptBox/Button_no"), mayWrite);
        VeskDSendMessage(MESSAGE_MAINSCEN_LOGINSUCCESS{});
        EXPECT_EQ(client.panels(), "") << "the connection stands";
    }
    const userSDKManager::Account account = userSDKManager::account();
    userSDKManager::setAccount({});
    VeskDShowLoading();
    VeskDStartLoginServer();
    EXPECT_FALSE(VeskDGetLoading()) << "without an account there is nothing to wait for";
    EXPECT_EQ(client.panels(), "commonPromptBox");
    userSDKManager::setAccount(account);
    VeskDRemoveAllPanelFromManager();
    VesdDShowExitGameBox("maintenance");
    EXPECT_EQ(client.panels(), "commonPromptBox");
    client.command("open itemSingleUse");
    EXPECT_EQ(client.panels(), "commonPromptBox") << "nothing is shown over the end of the game";
}

TEST_F(TheMainScene, HandsItsLogToADevelopersServer) {
    std::promise<std::string> heard;
    LocalServer server([&](const std::string& lines) { return heard.set_value(lines), ""; });
    MainScene::running()->getTest().connectToLogServer("127.0.0.1", server.port);
    engine::filterLog(2);
    engine::log(engine::LogLevel::Warning, "scene", "to be collected\r\n\r\n");
    std::future<std::string> lines = heard.get_future();
    ASSERT_EQ(lines.wait_for(std::chrono::minutes(1)), std::future_status::ready);
    EXPECT_TRUE(lines.get().starts_with("[SCR:WARNING][scene] to be collected"));
}

TEST(MyAppConsole, OpensForDevelopersAndTestersOnly) {
    using engine::Build;
    for (const auto& [build, opens] : {std::pair(Build::Beta, true), {Build::Release, false}, {Build::Developer, true}}) {
        engine::setBuild(build);
        EXPECT_EQ(MyApp::wantsConsole(), opens);
    }
}

class PersianShop : public testing::Test {
protected:
    PersianShop() {
        phone.start(engine::Platform::Android);
        phone.answer("getChannel", "fa");  // before anybody asks
    }
    ~PersianShop() override { phone.stop(); }
    SimulatedPhone& phone = SimulatedPhone::running();
};

TEST_F(PersianShop, HasACurtainOfItsOwn) {
    TestClient client;
    VeskDShowSwitcherView();
    ASSERT_TRUE(VeskDGetCurSwitcherView());
    EXPECT_EQ(VeskDGetCurSwitcherView()->className(), "switcherView_fa");
    VeskDCloseSwitcherView();
    client.wait(1);
    EXPECT_FALSE(VeskDGetCurSwitcherView());
}
