/*
 * Follows the account through login, guest registration and change of user, and checks what the
 * phone is told and which panels open in answer. Logins and reports are answered later, so most
 * checks come after a wait. The account, its message counts and the remembered channel are reached
 * through userSDKManager and can outlast a single test, which is why some tests reset them first.
 * The last test needs neither phone nor client and reads record texts.
 */
#include <gtest/gtest.h>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "base/constants/SDKDef.h"
#include "base/gameMessageManager.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/settings.h"
#include "screens/weapons/godEquipmentView.h"
#include "state/realm/accountService.h"
#include "state/realm/realm.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/recordLiteral.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

namespace {
class AccountService : public testing::Test {
protected:
    // The client is made before this body runs and thus before the phone starts.
    AccountService() { phone.start(engine::Platform::Android); }
    ~AccountService() override { phone.stop(); }
    SimulatedPhone& phone = SimulatedPhone::running();
    TestClient client;
};

TEST_F(AccountService, TheRealmLetsInOnlyWhoProvesHisLogin) {
    userSDKManager::login();
    // The login has only been asked for; the id may be set only once the answer has come.
    EXPECT_TRUE(userSDKManager::userid().empty());
    client.wait(1);
    EXPECT_EQ(userSDKManager::userid(), "player");
    EXPECT_EQ(client.panels().find("commonPromptBox"), std::string::npos);
    // The user is the one just let in, but the authId does not belong to him. Knowing the name
    // must not be enough, so the prompt has to appear.
    userSDKManager::login(R"({"user":"player","deviceId":"d","authId":"guessed"})");
    client.wait(1);
    EXPECT_NE(client.panels().find("commonPromptBox"), std::string::npos);
}

/// From the login view into the city, as a player comes; then the services hear who plays.
TEST(PhoneLogin, LeadsIntoTheCityAndIsReported) {
    userSDKManager::takeNewAccount();  // another test's guest
    SimulatedPhone& phone = SimulatedPhone::running();
    for (const auto platform : {engine::Platform::Android, engine::Platform::Ios}) {
        // Each pass expects counts of exactly one, so they have to begin at zero again when the
        // phone starts.
        phone.start(platform);
        MyApp::run({.engine = {.language = "en"}, .realm = {.clockByHand = true}, .showsLogin = true});
        // The request comes before there is a city to open the bag in. It has to be kept and
        // carried out after the login, as the check after the loop shows.
        engine::callFromPhone("userSDKManager_SDK2ScriptEventDispose", "openGameMall@");
        EXPECT_FALSE(VeskDSearchPanelFromManagerByName("bagView")) << "nobody plays yet";
        // Gives the way into the city at most 600 steps of 0.1 seconds, and stops as soon as the
        // report is out.
        for (int i = 0; i < 600 && !phone.count("UserSDKManager.reportOnline"); ++i) play::wait(0.1f);
        EXPECT_TRUE(VeskDSearchPanelFromManagerByName("bagView"));
        EXPECT_EQ(userSDKManager::userid(), "player");
        EXPECT_EQ(phone.count("UserSDKManager.login"), 1);
        // The count is compared with a bool: exactly one registration on iOS and none on Android.
        for (const char* told : {"GameCenterBridge.registDeepLinkingCallBackFunc", "GameCenterBridge.registFacebookCallBackFunc",
                                 "ChatSDKManager.registCallBackFunc"})
            EXPECT_EQ(phone.count(told), platform == engine::Platform::Ios) << told;
        EXPECT_EQ(phone.count("UserSDKManager.reportOnline"), 1);
        EXPECT_NE(Realm::running().uid(), 0);
        // Two guide steps end, but only one of them may lead to the report.
        for (const int step : {2006, 2016}) VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{step});
        EXPECT_EQ(phone.count("UserSDKManager.reportFinishGuide"), 1);
        // Coming back to the front asks the realm first, so the report is absent at once and there
        // after the next wait.
        engine::setInFront(false);
        engine::setInFront(true);
        EXPECT_EQ(phone.count("UserSDKManager.reportReline"), 0) << "the realm answers first";
        play::wait(0.1f);
        EXPECT_EQ(phone.count("UserSDKManager.reportReline"), 1);
    }
    phone.stop();
}

TEST_F(AccountService, AQuestionMarkIsAnsweredThoughThisPhoneHasNoHelpCentre) {
    userSDKManager::login();
    client.wait(1);
    // The phone is asked once. As it cannot show the page, the game has to fall back to its own
    // rules text.
    userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_BUILD);
    EXPECT_EQ(phone.count("UserSDKManager.showSingleFAQ"), 1);
    EXPECT_TRUE(client.sees("key:alliance_build_text_rules"));
    userSDKManager::showSocial();
    EXPECT_TRUE(client.sees("key:common_text_phonesOnly"));
}

TEST_F(AccountService, ANewGuestHasAnAuthorisationOfItsOwn) {
    // This has to be a copy, because registering the guest replaces the account that the function
    // hands out.
    const auto before = userSDKManager::account();
    userSDKManager::sdkMessageCount().serviceCount = 1;
    userSDKManager::visitorRegister("code");
    client.wait(1);
    const auto& guest = userSDKManager::account();
    EXPECT_NE(guest.user, before.user);
    EXPECT_NE(guest.authId, before.authId);
    // The new pair has to be known to the realm too, not merely differ from the old one.
    EXPECT_TRUE(accountService::isAuthorised(guest.user, guest.authId));
    EXPECT_EQ(userSDKManager::sdkMessageCount().serviceCount, 0) << "it was the other's";
}

TEST_F(AccountService, SettingsOfAnAccountFollowItsChange) {
    const userSDKManager::Account before = userSDKManager::account();
    // The setting is kept per account: the next user finds it empty, and the first finds his 3
    // again on return.
    VeskDConfigSet(Config::godEquipmentView_index, 3);
    engine::callFromPhone("userSDKManager_sdkUserInfoChangeCallBack", R"({"user":"somebody else","deviceId":"d","authId":"a"})");
    EXPECT_EQ(userSDKManager::userid(), "somebody else");
    EXPECT_FALSE(VeskDConfigGet(Config::godEquipmentView_index));
    userSDKManager::setAccount(before);
    EXPECT_EQ(VeskDConfigGet(Config::godEquipmentView_index), 3);
}

TEST_F(AccountService, TheChannelHoldsUntilTheProcessEndsAlsoWhenNobodyNamedIt) {
    for (const auto& [first, holds] : {std::pair(std::optional<engine::Value>("ko_android"), "ko_android"), {std::nullopt, "ar"}}) {
        // Makes each pass start as a fresh process would. Otherwise the channel of the first pass
        // would still hold in the second.
        userSDKManager::forgetConstants();
        phone.answer("getChannel", first);
        EXPECT_EQ(userSDKManager::getChannel(), holds);
        // A different answer after the first question must not matter. With no first answer the
        // fallback "ar" holds just as firmly as a named channel.
        phone.answer("getChannel", "en");
        EXPECT_EQ(userSDKManager::getChannel(), holds);
    }
}

TEST_F(AccountService, ScreensWaitForTheForeground) {
    const auto isOpen = [&] { return client.panels().find("bagView") != std::string::npos; };
    // With "true" after the sign the screen is held back until the game has been away and come to
    // the front again.
    engine::callFromPhone("userSDKManager_SDK2ScriptEventDispose", "openGameMall@true");
    client.wait(0.5f);
    EXPECT_FALSE(isOpen());
    engine::setInFront(false);
    engine::setInFront(true);
    client.wait(0.5f);
    EXPECT_TRUE(isOpen());
}

TEST_F(AccountService, WhoeverOpenedAScreenHearsOfItsEndOnce) {
    int ends = 0;
    for (int i = 0; i < 2; ++i) {
        client.open("bagView");
        // Registered in the first round only. The second closing must leave the count at 1, so the
        // callback has to be dropped once it has run.
        if (i == 0) userSDKManager::insertNeedCallBack2SDK("bagView", [&] { ++ends; });
        EXPECT_EQ(ends, i);
        client.command("back");
        client.wait(1);
        EXPECT_EQ(ends, 1);
    }
}

TEST_F(AccountService, UnreadMessagesAddUp) {
    // The counts are shared by all tests, and the sum below is right only from zero.
    userSDKManager::sdkMessageCount() = {};
    int64_t shown = 0;
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COMMUNITYCENTER_MSG>(engine::ownerKey("test"), [&](auto& m) { shown = m.msgCount; });
    engine::callFromPhone("userSDKManager_sdkMessageCallBack", R"({"msgType":"community","count":2,"success":true})");
    engine::callFromPhone("userSDKManager_sdkMessageCallBack", R"({"msgType":"faq","count":3,"success":true})");
    // Without "success" the 9 is ignored, so the sum stays at 2 + 3 = 5 across both kinds.
    engine::callFromPhone("userSDKManager_sdkMessageCallBack", R"({"msgType":"faq","count":9})");
    EXPECT_EQ(shown, 5);
    // The listener writes to a local variable and must not outlive it.
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST(RecordLiteral, IsReadAsDataOnly) {
    // Bare names, double quotes inside single ones and nested tables are all read.
    const auto record = readRecordLiteral(R"({state = 2, name = 'main "obb"', done = true, size = {total = 1.5}})");
    ASSERT_TRUE(record);
    EXPECT_EQ(record->value("state", 0), 2);
    EXPECT_EQ(record->value("name", ""), "main \"obb\"");
    EXPECT_EQ((*record)["size"].value("total", 0.0), 1.5);
    // Each text breaks one rule: no braces, an open table or quote, a call in place of a value,
    // text after the end, a missing name or a missing comma. Nothing is kept of a faulty text, not
    // even its readable part.
    for (const char* faulty : {"", "{", "{a=1", "{a=os.exit()}", "{a=1} b", "{a='x}", "{=1}", "{a=1 b=2}"})
        EXPECT_FALSE(readRecordLiteral(faulty)) << faulty;
}
}  // namespace
