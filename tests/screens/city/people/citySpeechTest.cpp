#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/gameMessageManager.h"
#include "base/records/mainCity.h"
#include "screens/city/mainCityView.h"
#include "ui/scenes.h"

TEST(CitySpeech, OnlyWhoStandsInSightSpeaks) {
    TestClient client;
    const auto speaks = [&] {
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX{});
        client.wait(0.2f);
        return client.sees("cityBuildTipBox");
    };
    EXPECT_TRUE(speaks());
    client.command("drag 320 300 320 520");  // the castle goes up under the portrait
    client.wait(1);
    play::find("soldier_guard_2")->setVisible(false);
    EXPECT_FALSE(speaks());
}

TEST(CitySpeech, TheGuardReportsBeforeThePalaceOnly) {
    TestClient client;
    engine::Node& guard = *play::find("soldier_guard_2");
    const auto& city = dynamic_cast<mainCityView&>(*VeskDCurrentSceneShowView("mainCityView"));
    const engine::Vec2 palace = city.footOf(cityBuildConstDef::buildIndexDef::index_Castle);
    city.viewScrollView->lookAt(palace, 1);
    const auto reports = [&](float behind) {
        bool isHeard = false;
        for (int turn = 0; turn < 8; ++turn) {  // each who has something to say has his
            guard.setPosition(palace + engine::Vec2(0, behind));
            VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX{});
            client.wait(0.2f);
            isHeard |= client.sees("key:city_text_say_guard");
        }
        return isHeard;
    };
    EXPECT_TRUE(reports(-20));
    EXPECT_FALSE(reports(20));
}

TEST(CitySpeech, NobodySpeaksWhereAHandPoints) {
    TestClient client;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX{});
    client.wait(0.2f);
    ASSERT_TRUE(client.sees("cityBuildTipBox"));
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND{.bid = BUILDID::CASTLE});
    client.wait(1);
    EXPECT_FALSE(client.sees("cityBuildTipBox"));
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX{});
    client.wait(0.2f);
    EXPECT_FALSE(client.sees("cityBuildTipBox"));
}
