#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/settings.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatThemeMgr.h"

TEST(ChatSettings, CountOnceTheyClose) {
    TestClient client;
    client.open("chatShieldSettingView");
    client.wait(1.2f);
    EXPECT_EQ(client.text("TextField_level"), "10");
    const std::pair<const char*, const char*> taps[] = {
        {"Button_Sub", "10"}, {"Button_Add", "11"}, {"Button_Add", "12"}, {"Button_Sub", "11"}};
    for (const auto& [button, level] : taps) {
        client.tap(button);
        client.frames(2);
        EXPECT_EQ(client.text("TextField_level"), level) << button;
    }
    client.tap("CheckBox_Shield");
    EXPECT_FALSE(VeskDConfigGet(Config::chat_castleLv));
    client.tap("Button_close");
    client.wait(1);
    EXPECT_EQ(VeskDConfigGet(Config::chat_castleLv), 11);
    EXPECT_TRUE(VeskDGetCtrl<lordInfoCtrl>().getShiledStranger());
}

TEST(ChatSettings, KeepWhatHeDidNotChange) {
    TestClient client;
    client.open("chatShieldSettingView");
    client.wait(1.2f);
    client.tap("Button_close");
    client.wait(1);
    EXPECT_FALSE(VeskDConfigGet(Config::chat_castleLv));
}

TEST(ChatSettings, LetHimHearEverybodyAgainAtTheLeastLevel) {
    TestClient client;
    VeskDConfigSet(Config::chat_castleLv, 11);
    client.open("chatShieldSettingView");
    client.wait(1.2f);
    client.tap("Button_Sub");
    client.tap("Button_close");
    client.wait(1);
    EXPECT_EQ(VeskDConfigGet(Config::chat_castleLv), 0);
}

TEST(ChatSettings, HoldTheLevelBetweenTenAndThirty) {
    TestClient client;
    client.open("chatShieldSettingView");
    client.wait(1.2f);
    for (const auto& [typed, shown] : {std::pair{"5", "10"}, {"31", "30"}, {"30", "30"}, {"17", "17"}}) {
        client.tap("TextField_level");
        client.command("press backspace");
        client.command("press backspace");
        client.type(typed);
        client.command("press return");
        client.frames(3);
        EXPECT_EQ(client.text("TextField_level"), shown) << typed;
    }
}

TEST(ChatSettings, TurnDayIntoNightAtOnce) {
    TestClient client;
    const auto theme = [] { return gChatMgrs().getMgr<chatThemeMgr>().getCurChatTheme(); };
    client.open("chatShieldSettingView");
    client.wait(1.2f);
    EXPECT_EQ(theme(), gChatTheme::normal) << "nobody has chosen yet";
    client.tap("Image_Night");
    EXPECT_EQ(theme(), gChatTheme::dark);
    client.tap("Image_Light");
    EXPECT_EQ(theme(), gChatTheme::normal);
}
