#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "ui/phone/simulatedPhone.h"

TEST(GoldShop, SellsThePackThatIsTapped) {
    SimulatedPhone& phone = SimulatedPhone::running();
    phone.start(engine::Platform::Android);
    TestClient client;
    client.wait(2);
    const int64_t before = client.realm().count(gIDDef::GOLD);
    client.open("rechargeView");
    phone.behave("toBuy", SimulatedPhone::Refuse);
    client.tap("rechargeView/Button_buy");
    client.wait(1);
    EXPECT_EQ(client.text("commonPromptTip"), i18n("purchase_text_failed"));
    phone.behave("toBuy", SimulatedPhone::Once);
    client.wait(4);
    client.tap("text:80/Button_buy");
    client.wait(0.3f);
    const engine::Vec2 finger = engine::input::lastLift()->at;
    engine::input::press(finger), engine::input::lift(finger);  // by a slip
    client.wait(2);
    EXPECT_EQ(client.text("commonPromptTip"), i18n("purchase_text_gold", {{"gold", "80"}}));
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), before + 80) << "the first is the smallest";
    phone.stop();
}

TEST(GoldShop, SaysThatNothingIsSoldOnTheDesktop) {
    TestClient client;
    client.open("rechargeView");
    client.tap("rechargeView/Button_buy");
    client.wait(0.5f);
    EXPECT_EQ(client.text("commonPromptTip"), "Nothing is sold for money on this device.");
}
