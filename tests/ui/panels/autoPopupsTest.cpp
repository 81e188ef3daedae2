#include "ui/panels/autoPopups.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/gameMessageManager.h"
#include "base/records/city.h"
#include "base/settings.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/basePanel.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/panelManager.h"

TEST(AutoPopups, AChapterOpensOnceButAtALoginUntilItWasSeenToItsEnd) {
    TestClient client;
    const std::string chapter = std::to_string(VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID());
    const struct {
        std::optional<int> before;
        bool isFromLogin, opens;
        int after;
    } rows[] = {{{}, false, true, 1}, {0, false, true, 1}, {1, false, false, 1},
                {1, true, true, 1},   {2, true, false, 2}, {{}, true, true, 1}};
    for (const auto& row : rows) {
        VeskDConfigSet(Config::newPlayerTask_chapterID, row.before ? engine::Value{{chapter, *row.before}} : engine::Value{});
        EXPECT_EQ(VeskDNewChapterOpen(row.isFromLogin), row.opens) << row.before.value_or(-1);
        EXPECT_EQ(VeskDConfigGet(Config::newPlayerTask_chapterID)->value(chapter, -1), row.after);
        client.wait(1);
        EXPECT_EQ(client.panels(), row.opens ? "gameIdleGuideView" : "");
        VeskDRemoveAllPanelFromManager();
        VeskDCleanPopupWindowManager();
    }
}

/// Taps that were meant for the city neither hasten nor end what the adviser says about the new chapter.
TEST(AutoPopups, AHastyThumbHearsTheAdviserAfterItsGainsHaveFlown) {
    TestClient client;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{.items = {{300101, 2}}});
    client.open("gameIdleGuideView");
    const auto isHeard = [&] { return VeskDCurrentTopPanelFromManager()->node().opacity() > 0; };
    for (int taps = 0; taps < 50 && !isHeard(); ++taps) {
        client.command("tap 320 300");
        client.wait(0.1f);
    }
    EXPECT_FALSE(animationCollectItems::isAnythingFlying());
    for (int taps = 0; taps < 3; ++taps) client.command("tap 320 300");
    EXPECT_EQ(client.panels(), "gameIdleGuideView");
    client.wait(3);
    client.command("tap 320 300");
    EXPECT_EQ(client.panels(), "");

    VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{.items = {{300101, 2}}});
    animationCollectItems::wait(60);
    client.open("gameIdleGuideView");
    EXPECT_FALSE(isHeard());
    client.wait(4);
    EXPECT_TRUE(isHeard()) << "gains that never end don't shut him out";
}

TEST(AutoPopups, ALevelWithoutAGiftIsForgotten) {
    TestClient client;
    VeskDConfigSet(Config::CastleLvUpView_castleLvList, {{"lv", 6}, {"rid", 1}});
    VeskDShowCastleUPView();
    client.wait(1);
    EXPECT_TRUE(VeskDConfigGet(Config::CastleLvUpView_castleLvList).value_or(engine::Value{}).fields().empty());
    EXPECT_EQ(client.panels().find("castleLevelUpView"), std::string::npos);
}
