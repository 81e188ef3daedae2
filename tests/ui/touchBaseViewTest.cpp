#include "ui/touchBaseView.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/widget/widgets.h"
#include "ui/panels/panels.h"

namespace {
struct PopUps : testing::Test {
    TestClient client;
    int closed = 0;
    engine::Ref<touchBaseView> make() {
        const auto view = VeskDCreateTouchPanel("plainPanel");
        view->setCloseCallBack([this](int) { ++closed; });
        return view;
    }
    engine::Ref<touchBaseView> open() {
        const auto view = make();
        view->show();
        client.wait(0.4f);
        return view;
    }
};
}  // namespace

TEST_F(PopUps, CloseOnATouchOutsideOfTheirContent) {
    const auto view = open();
    client.command("tap 320 480");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "touchBaseView");
    client.command("tap 320 20");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
    EXPECT_EQ(closed, 1);
    view->show();
    EXPECT_EQ(client.panels(), "touchBaseView") << "it may be shown again";
}

TEST_F(PopUps, TakeNoTouchWhileTheyClose) {
    const auto view = open();
    int clicks = 0;
    auto* button = view->node().find<engine::Button>("Button_close");
    button->onClick([&] {
        ++clicks;
        view->close();
    });
    client.tap("Button_close");
    const engine::Vec2 at = button->toWorld({button->size().w / 2, button->size().h / 2});
    client.command("tap " + std::to_string(at.x) + " " + std::to_string(at.y));
    client.wait(0.5f);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(closed, 1);
}

TEST_F(PopUps, AreNotShownAfterTheyClosedThemselves) {
    const auto view = make();
    view->closePanel();
    EXPECT_FALSE(view->show());
    EXPECT_EQ(client.panels(), "");
}

TEST_F(PopUps, LeaveToWhoTookItOver) {
    const auto view = open();
    int asked = 0;
    view->setCloseHandler([&](touchBaseView&) { ++asked; });
    client.command("back");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "touchBaseView");
    view->node().remove();
    EXPECT_EQ(asked * 10 + closed, 11);
}
