#include "app/game/cityBuild/loginPopups.h"

#include <gtest/gtest.h>

#include "app/common/gamePopupWindowManager.h"
#include "app/common/settings.h"
#include "app/records/guide.h"
#include "app/testClient.h"
#include "engine/phone/phone.h"
#include "state/player/newPlayerTaskCtrl.h"

TEST(LoginPopups, CountForTheDayWhenTheyWereSeen) {
    TestClient client;
    constexpr int finished = 2;  // the opening of the player's chapter would come first
    VeskDConfigSet(Config::newPlayerTask_chapterID, {{std::to_string(VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID()), finished}});
    bool canUnlock = true;
    engine::provide("petCtrl", [&](std::string_view question, const engine::Value&) -> std::optional<engine::Value> {
        return question == "getHasCanUnlockPet" ? std::optional<engine::Value>(canUnlock) : std::nullopt;
    });
    int guides = 0;
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_START_BY_STEP>(engine::ownerKey("test"), [&](auto& guide) { guides += guide.step == 60003; });
    const auto pass = [&] {
        cityBuildFunction::checkPopUpWindow();
        client.wait(2.5f);
    };

    cityBuildFunction::checkPopUpWindow();
    EXPECT_TRUE(VeskDCheckPopupWindow(uiDequeTypeTab::PET));
    canUnlock = false;  // before its turn comes
    pass();
    EXPECT_EQ(guides, 0);
    EXPECT_FALSE(VeskDCheckPopupWindow(uiDequeTypeTab::PET)) << "the queue goes on";
    canUnlock = true;
    pass();
    EXPECT_EQ(guides, 1) << "what was not seen is still due";
    pass();
    EXPECT_EQ(guides, 1) << "once a day";
    engine::provide("petCtrl", [](std::string_view, const engine::Value&) { return std::optional<engine::Value>(); });
}
