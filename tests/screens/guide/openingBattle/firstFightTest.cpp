#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "engine/dev/log.h"
#include "engine/store/table.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "screens/city/mainCityView.h"
#include "screens/guide/openingBattle/fightDesRead.h"
#include "state/guide/guideCtrl.h"
#include "ui/scenes.h"

namespace {
/// What the battle tells the others, in order.
class Heard {
public:
    Heard() {
        const auto owner = engine::ownerKey("heard");
        VeskDAddMessage<MESSAGE_SERVER_GUIDE_STEP_ON>(owner, [this](auto& on) { line += std::to_string(on.step) + " "; });
        VeskDAddMessage<MESSAGE_SERVER_GUIDE_STEP_END>(owner, [this](auto& end) { line += "-" + std::to_string(end.step) + " "; });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_CLEAN_FIRST_FIGHT>(owner, [this](auto&) { line += "clean "; });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_FIRST_FIGHT_END>(owner, [this](auto&) { line += "end "; });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_CLOSE_FIRST_FIGHT>(owner, [this](auto&) { line += "close "; });
    }
    ~Heard() { VeskDRemoveMessageByTarget(engine::ownerKey("heard")); }
    std::string line;
};
mainCityView& cityView() { return *dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView")); }
}  // namespace

TEST(OpeningBattle, EveryUnitOfItsDataCanBePlayed) {
    TestClient client;
    engine::reloadTables();
    const int faults = engine::errorsLogged();
    EXPECT_GT(fightDesRead::fightData().size(), 100u);
    EXPECT_EQ(engine::errorsLogged(), faults);
}

TEST(OpeningBattle, RunsFromTheChiefToTheCastle) {
    TestClient client;
    client.frames(2);
    const Heard heard;
    client.open("cityBuildFirstFight");
    client.wait(18.6f);
    EXPECT_EQ(heard.line, "1002 1003 1004 1005 1006 1007 ");
    EXPECT_TRUE(client.sees("btn_pass"));
    EXPECT_FALSE(client.sees("Button_bag"));
    EXPECT_FALSE(client.sees("wanderer")) << "nobody rides through the battle";
    client.wait(4);
    EXPECT_FALSE(client.sees("btn_pass")) << "once the armies fight, it can only be ended";
    EXPECT_FALSE(cityView().batchNodeFightBullet->children().empty());
    client.wait(12);
    EXPECT_EQ(heard.line, "1002 1003 1004 1005 1006 1007 clean -1007 end close -1007 ");
    EXPECT_EQ(client.panels(), "");
    EXPECT_TRUE(cityView().batchNodeFightSoldiers->children().empty());
    EXPECT_TRUE(client.sees("wanderer"));
    EXPECT_TRUE(VeskDGetCtrl<guideCtrl>().isFirstFightOver());
}

TEST(OpeningBattle, EndsOnceHoweverOftenItIsEnded) {
    TestClient client;
    client.frames(2);
    const Heard heard;
    client.open("cityBuildFirstFight");
    client.wait(1);
    client.tap("btn_replay");
    client.wait(0.5f);
    client.tap("btn_end");
    client.wait(30);
    EXPECT_TRUE(heard.line.ends_with(" clean -1007 end close -1007 ")) << heard.line;
    EXPECT_EQ(heard.line.find("clean"), heard.line.rfind("clean"));
}

TEST(OpeningBattle, TheBackKeySkipsIt) {
    TestClient client;
    client.frames(2);
    const Heard heard;
    client.open("cityBuildFirstFight");
    client.wait(8);  // the scout rides, and the city holds still
    client.command("back");
    client.wait(6);
    EXPECT_TRUE(heard.line.ends_with(" clean -1007 end close -1007 ")) << heard.line;
    EXPECT_EQ(client.panels(), "");
    const engine::Vec2 before = cityView().viewScrollView->centre();
    client.command("drag 300 500 400 500");
    EXPECT_NE(cityView().viewScrollView->centre().x, before.x) << "he can look around at once";
}

TEST(OpeningBattle, IsForNewPlayersInPlay) {
    TestClient client;
    const auto comesIn = [&] {
        client.command("logout");
        for (int i = 0; i < 40 && !VeskDCurrentSceneShowView("mainCityView"); ++i) client.wait(0.5f);
        client.wait(2);
        return client.sees("btn_pass");
    };
    EXPECT_FALSE(comesIn()) << "tests and pictures are not held up";
    cityBuildFunction::isNeedFirstFight = true;  // as in a window
    EXPECT_TRUE(comesIn());
    client.tap("btn_pass");
    client.wait(6);
    client.tap("commonAgreementBox/Button_ok");
    client.wait(1);
    EXPECT_EQ(client.panels(), "gameIdleGuideView") << "the tutorial goes on";
    EXPECT_TRUE(VeskDGetCtrl<guideCtrl>().isGuideNotCompleted("1"));
    EXPECT_FALSE(comesIn()) << "once is enough";
}
