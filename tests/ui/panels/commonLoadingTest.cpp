#include "ui/panels/commonLoading.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/records/scenes.h"
#include "ui/basePanel.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"

TEST(Loading, EndsForItsOwnReasonOrByItself) {
    TestClient client;
    client.open("itemSingleUse");
    engine::Node& panel = VeskDCurrentTopPanelFromManager()->node();
    const auto waits = [&] { return VeskDGetLoading(&panel) != nullptr; };

    VeskDShowLoading(&panel, {.mark = 100});
    VeskDCloseLoading(&panel);
    EXPECT_TRUE(waits()) << "it waits for something else";
    VeskDShowLoading(&panel);
    VeskDCloseLoading();
    EXPECT_TRUE(waits()) << "the scene itself has none";
    VeskDCloseLoading(nullptr, 0, true);
    EXPECT_FALSE(waits());

    VeskDShowLoading(&panel);
    VeskDSendMessage(MESSAGE_REQUEST_REFUSED{});
    EXPECT_FALSE(waits());
    VeskDShowLoading(&panel, {.timeOut = 5});
    client.wait(4.9f);
    EXPECT_TRUE(waits());
    client.wait(0.2f);
    EXPECT_FALSE(waits());
    client.frames(2);
    EXPECT_TRUE(client.sees("key:err_text_1")) << "nobody else says that no answer came";
}

TEST(Loading, CoversAllButTheCloseButton) {
    TestClient client;
    client.open("commonPromptBox");
    client.wait(0.5f);
    VeskDShowLoading(&VeskDCurrentTopPanelFromManager()->node());
    EXPECT_THROW(client.tap("Button_yes"), std::runtime_error);
    client.tap("Button_close");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
}

TEST(Loading, EndsWhenThePlayerLeavesTheScreenThatWaits) {
    TestClient client;
    client.open("rechargeView");
    VeskDShowLoading();
    client.command("back");
    EXPECT_EQ(client.panels(), "");
    EXPECT_FALSE(client.sees("commonLoading"));

    client.open("commonPromptBox");
    client.wait(0.5f);
    VeskDShowLoading();
    client.tap("Button_close");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
    EXPECT_FALSE(client.sees("commonLoading"));
}
