#include "ui/panels/autoPopups.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/settings.h"
#include "state/guide/newPlayerTaskCtrl.h"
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

TEST(AutoPopups, ALevelWithoutAGiftIsForgotten) {
    TestClient client;
    VeskDConfigSet(Config::CastleLvUpView_castleLvList, {{"lv", 6}, {"rid", 1}});
    VeskDShowCastleUPView();
    client.wait(1);
    EXPECT_TRUE(VeskDConfigGet(Config::CastleLvUpView_castleLvList).value_or(engine::Value{}).fields().empty());
    EXPECT_EQ(client.panels().find("castleLevelUpView"), std::string::npos);
}
