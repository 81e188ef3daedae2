#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/gameMessageManager.h"
#include "base/records/mainCity.h"
#include "ui/panels/dialogs.h"

TEST(CitySpeech, OnlyWhoStandsInSightSpeaks) {
    TestClient client;
    const auto speaks = [&] {
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX{});
        client.wait(0.2f);
        return client.sees("cityBuildTipBox");
    };
    EXPECT_TRUE(speaks());
    VeskDShowMsgTip("Your troops have won.");
    EXPECT_FALSE(speaks()) << "he reads something else";
    client.wait(3);
    client.command("drag 320 300 320 520");  // the castle goes up under the portrait
    client.wait(1);
    play::find("soldier_guard_2")->setVisible(false);
    EXPECT_FALSE(speaks());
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
