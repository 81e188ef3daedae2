#include "screens/login/loginPopups.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/chance.h"
#include "base/records/guide.h"
#include "base/settings.h"
#include "state/city/city.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/heroes/petCtrl.h"
#include "state/player/lord.h"
#include "state/trade/auctions.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/phone/userSDKManager.h"

TEST(LoginPopups, CountForTheDayWhenTheyWereSeen) {
    TestClient client;
    client.realm()->player<Lord>().agreed = true;  // the terms would come first
    constexpr int finished = 2;                    // the opening of the player's chapter would come first
    VeskDConfigSet(Config::newPlayerTask_chapterID, {{std::to_string(VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID()), finished}});
    const auto letPetWait = [&](bool waits) { client.realm()->player<Pets>().canUnlock = waits; };
    letPetWait(true);
    int guides = 0;
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_START_BY_STEP>(engine::ownerKey("test"), [&](auto& guide) { guides += guide.step == 60003; });
    const auto pass = [&] {
        cityBuildFunction::checkPopUpWindow();
        client.wait(2.5f);
    };

    cityBuildFunction::checkPopUpWindow();
    EXPECT_TRUE(VeskDCheckPopupWindow(uiDequeTypeTab::PET));
    letPetWait(false);  // before its turn comes
    pass();
    EXPECT_EQ(guides, 0);
    EXPECT_FALSE(VeskDCheckPopupWindow(uiDequeTypeTab::PET)) << "the queue goes on";
    letPetWait(true);
    pass();
    EXPECT_EQ(guides, 1) << "what was not seen is still due";
    pass();
    EXPECT_EQ(guides, 1) << "once a day";
}

TEST(LoginPopups, CountAScreenThatIsStillToComeForTheDayAndGoOn) {
    TestClient client;
    Realm::running().player<City>().at(1050)->lv = 9;
    cityBuildFunction::checkPopUpWindow();
    const auto seen = VeskDConfigGet(Config::MainCityView_popData).value_or(engine::Value{});
    EXPECT_TRUE(seen["heroTrialView"].whole()) << "due from castle level 9";
    EXPECT_TRUE(VeskDCheckPopupWindow(uiDequeTypeTab::DAILYAWARD)) << "of the same type: nothing stood in its way";
    EXPECT_FALSE(VeskDCheckPopupWindow(uiDequeTypeTab::HEROTRIAL)) << "nobody is interrupted by an empty panel";
    EXPECT_TRUE(seen["eventCrazyTrio"].isNothing()) << "not due";
}

TEST(LoginPopups, BringTheDailyTasksAndThenTheCardsOnceADay) {
    TestClient client;
    client.command("cheat chapters");
    client.command("cheat tutorials");
    Realm::running().player<City>().at(1050)->lv = 2;
    for (const std::string screen : {"questView", "dailyLoginView", ""}) {
        cityBuildFunction::checkPopUpWindow();
        client.wait(2.5f);
        EXPECT_EQ(client.panels(), screen);
        if (!screen.empty()) client.command("back");
        client.wait(0.5f);
        EXPECT_FALSE(VeskDCheckIsWindowOpen()) << "its entry has ended";
    }
}

TEST(LoginPopups, BringTheAuctionsToWhoBidsOneAfterTheOtherOnceADay) {
    TestClient client;
    play::leadTo("member");
    client.command("cheat tutorials");
    client.command("cheat activity 9001760 open");
    const auto brought = [&] {
        std::vector<std::string> screens;
        for (int midnights = 0; midnights < 2; ++midnights) cityBuildFunction::checkPopUpWindow();  // while a panel stayed open
        for (client.wait(2.5f); !client.panels().empty(); client.wait(2.5f)) {
            screens.push_back(client.panels());
            client.command("back");
        }
        return screens;
    };
    EXPECT_EQ(brought(), (std::vector<std::string>{"questView"}));
    auto& bids = client.realm()->player<auctions::BidderRecords>();
    bids.hasNews = true;
    bids.returns.push_back({.id = 1, .gold = 100});
    EXPECT_EQ(brought(),
              (std::vector<std::string>{"dailyLoginView", "tradeBoardView", "newTradeBoardView commonPromptBox", "newTradeBoardView"}));
    EXPECT_EQ(brought(), (std::vector<std::string>{}));
}

TEST(LoginPopups, ChangeNothingWhenTheyAreOnlyAskedFor) {
    TestClient client;
    EXPECT_FALSE(cityBuildFunction::checkActivityAndRecharge().bShow) << "neither events nor offers";
    client.command("cheat answer activityCtrl.activityState 3");  // open
    client.command("cheat advertise 1001 1 1 1");
    const auto chance = randomSource();
    const std::string country = multiClientInitialize::client_country();
    const auto after = cityBuildFunction::checkActivityAndRecharge();
    EXPECT_TRUE(after.bShow);
    EXPECT_FALSE(after.isNoGift);
    EXPECT_TRUE(randomSource() == chance);
    EXPECT_EQ(multiClientInitialize::client_country(), country);
    int withScreens = 0;
    for (int login = 0; login < 40; ++login, randomSource()())
        withScreens += !cityBuildFunction::checkActivityAndRecharge().eventTab.empty();
    EXPECT_NEAR(withScreens, 20, 15) << "about every second time, also within an hour";

    client.command("cheat advertise 1001 0");
    const auto events = cityBuildFunction::checkActivityAndRecharge();
    EXPECT_TRUE(events.isNoGift);
    ASSERT_FALSE(events.eventTab.empty());
    EXPECT_EQ(events.eventTab.front(), "kingsOrderView");
    EXPECT_EQ(events.eventTab.back(), "dailyAward");
}
