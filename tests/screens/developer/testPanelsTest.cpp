#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "engine/animation/solid.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "screens/developer/testPanels/autoFightView/autoBaseMap.h"
#include "screens/developer/testPanels/autoFightView/autoFightMapView.h"
#include "state/city/buffCtrl.h"
#include "ui/panels/panelManager.h"

using namespace testing;

namespace {
/// What was logged for debugging while it lives.
class DebugLog {
public:
    DebugLog() {
        engine::filterLog(5);
        engine::followLog([this](const std::string& line) { lines.push_back(line); });
    }
    ~DebugLog() {
        engine::followLog({});
        engine::filterLog(2);
    }
    std::vector<std::string> lines;
};

struct AutoFight : Test {
    TestClient client;
    engine::Ref<autoFightMapView> panel = [this] {
        client.open("autoFightMapView");
        return engine::Ref(play::find("autoFightMapView")->attached<autoFightMapView>());
    }();
    const autoBaseGroup& group(int number) const { return *panel->map().groups()[size_t(number - 1)]; }
    std::vector<int> fallen() const {
        std::vector<int> numbers;
        for (int i = 1; i <= 10; ++i)
            if (group(i).isDead()) numbers.push_back(i);
        return numbers;
    }
};
}  // namespace

TEST_F(AutoFight, TheNearestMeetHalfwayAndNobodyFallsWithoutAWar) {
    client.wait(30);
    EXPECT_THAT(fallen(), IsEmpty());
    for (int i = 1; i <= 5; ++i) {
        EXPECT_EQ(group(i).getState(), GroupStateHit) << i;
        EXPECT_NEAR(group(i).node().position().x, 1800 + (i - 1) * 200, 1) << i;
        EXPECT_GT(group(i).node().position().y, 730 + (i - 1) * 30) << i;
        EXPECT_LT(group(i + 5).node().position().y, 1180 + (i - 1) * 30) << i;
        EXPECT_LT(group(i).node().position().y, group(i + 5).node().position().y) << i;
    }
}

TEST_F(AutoFight, WhoHasNoLifeLeftFallsInCombat) {
    client.wait(6);
    client.tap("Button_star");
    client.wait(5.1f);
    EXPECT_THAT(fallen(), ElementsAre(1, 3, 5, 7, 9));
    EXPECT_FALSE(group(1).node().visible());
    client.wait(60);
    // One side is left, or nobody: the last of it waits without an enemy.
    for (int i = 1; i <= 10; ++i) EXPECT_NE(group(i).getState(), GroupStateRun) << i;
}

TEST_F(AutoFight, EachPressBeginsOneMoreWar) {
    client.tap("Button_star");
    client.tap("Button_star");
    client.wait(5.1f);
    EXPECT_EQ(panel->map().getGroupLifeTime(6), 2);
}

TEST(TestPanels, ABattleBonusIsSetAndCleared) {
    TestClient client;
    const auto defence = [] {
        return VeskDGetCtrl<buffCtrl>().getBuffEffect(gBuffEffect::INFANTRY_DEFENSE_BOOST, int(gBuffSource::TEST)).value_or(0);
    };
    client.open("BattleAttrTestView");
    client.frames(2);
    const auto type = [&](const std::string& key, const std::string& text) {
        client.tap(key + "/vecX");
        client.command("repeat 8 press backspace");
        client.type(text);
        client.command("press return");
    };
    type("infantryDef", "12.5");
    type("infantryAtk", "much");
    client.tap("send");
    client.frames(2);
    EXPECT_EQ(client.text("infantryDef/vecX"), "12.5");
    EXPECT_EQ(defence(), 13);
    engine::setBuild(engine::Build::Release);
    EXPECT_EQ(defence(), 0) << "a player's build goes on with the same save";
    engine::setBuild(engine::Build::Developer);
    EXPECT_EQ(client.text("infantryAtk/vecX"), "0");
    client.tap("clear");
    client.frames(2);
    EXPECT_EQ(client.text("infantryDef/vecX"), "0");
    EXPECT_EQ(defence(), 0);
}

TEST(TestPanels, NoiseThatWouldTakeForEverIsRefused) {
    struct Case {
        const char *persistence, *octaves, *step;
        std::string points;  // nothing: refused
    };
    const Case cases[] = {{"0.25", "2", "10", "693 693 693"},
                          {"0.25", "letters", "10", "693 693 693"},
                          {"0", "0", "10", "693 693 693"},
                          {"1", "16", "400", "0 0 0"},
                          {"1", "2", "-3", "0 0 0"},
                          {"1", "2", "0", ""},
                          {"1", "2", "0.06", ""},
                          {"1", "17", "10", ""}};
    TestClient client;
    client.open("perlinNoiseView");
    for (const Case& each : cases) {
        for (const auto& [field, text] :
             {std::pair("tf_persitence", each.persistence), {"tf_octaves", each.octaves}, {"tf_delta", each.step}}) {
            client.tap(field);
            client.command("repeat 8 press backspace");
            client.type(text);
            client.command("press return");
        }
        const DebugLog log;
        client.tap("Button_Apply");
        std::string points;
        for (const std::string& line : log.lines)
            if (const size_t at = line.find("points: "); at != line.npos) points = line.substr(at + 8);
        EXPECT_EQ(points, each.points) << each.persistence << " " << each.octaves << " " << each.step;
    }
}

TEST(TestPanels, APressTellsWhatOfEachPreyWouldBeHit) {
    TestClient client;
    client.open("allianceHuntTestView");
    const DebugLog log;
    client.command("tap 335 205");
    EXPECT_THAT(log.lines, Contains(HasSubstr("head of 1600")));
    client.command("tap 300 600");
    EXPECT_THAT(log.lines, Contains(HasSubstr("body of 1604")));
}

TEST(TestPanels, AFingerTurnsTheEagleAndItsStream) {
    TestClient client;
    client.open("EffekseerTestView");
    const auto* eagle = dynamic_cast<engine::Solid*>(play::find("Bip001 Spine")->parent());
    ASSERT_TRUE(eagle);
    const float broad = play::find("Bip001 Spine")->scale().x;
    client.command("drag 300 500 301 500");
    EXPECT_EQ(eagle->turn().y, 0);
    client.command("drag 200 500 306.67 500");
    EXPECT_NEAR(eagle->turn().y, 90, 0.1);
    client.frames(1);
    EXPECT_LT(play::find("Bip001 Spine")->scale().x, broad / 2);  // it points away now
    client.command("drag 400 500 293.33 500");
    EXPECT_NEAR(eagle->turn().y, 0, 0.1);
}
