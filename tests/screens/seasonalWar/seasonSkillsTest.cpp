#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/errDef.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "state/seasonalWar/warSkills.h"

namespace {
class SeasonSkills : public testing::Test {
protected:
    SeasonSkills() {
        client.command("cheat city 120");
        client.command("give 839601 5");
        client.command("cheat warSkill 1 108");
    }
    int64_t cards() const { return client.realm().count(ATLANTIS_WAR_SKILL_CAR); }
    int draws() const { return warSkillsOf(Realm::running(), Realm::running().uid()).draws; }
    TestClient client;
};
}  // namespace

TEST_F(SeasonSkills, AnImpatientSecondTapSpendsNoSecondCard) {
    client.open("atlantisSkillView");
    client.wait(1);
    const int64_t before = cards();
    client.realm()->befallNextRequest({.request = "reqSkillLottery", .delay = 1});
    const engine::Node& draw = *play::find("CCS_atlantisSkillSingle_2/Button_get");
    const engine::Vec2 middle = draw.toWorld({draw.size().w / 2, draw.size().h / 2});
    client.tap("CCS_atlantisSkillSingle_2/Button_get");
    engine::input::press(middle), engine::input::lift(middle);
    client.wait(3);
    EXPECT_EQ(before - cards(), 1);
    EXPECT_TRUE(client.sees("CCS_atlantisSkillSingle_2/Button_change"));
}

TEST_F(SeasonSkills, ARefusedDrawCanBeMadeAgain) {
    client.open("atlantisSkillView");
    client.wait(1);
    client.realm()->befallNextRequest({.request = "reqSkillLottery", .refusal = gErrDef::ERR_NO_PERMISSION});
    client.tap("CCS_atlantisSkillSingle_2/Button_get");
    client.wait(1);
    EXPECT_EQ(draws(), 0);
    client.tap("CCS_atlantisSkillSingle_2/Button_get");
    client.wait(1);
    EXPECT_EQ(draws(), 1);
}

TEST_F(SeasonSkills, NobodyDrawsMoreThanTheSeasonAllows) {
    client.command("cheat warDraws 249");
    client.open("atlantisSkillChange", {{"index", 1}});
    client.wait(1);
    client.tap("Button_normal");
    client.wait(1);
    EXPECT_EQ(client.text("Text_times"), "Draws left: 0/250");
    EXPECT_THROW(client.tap("Button_normal"), std::runtime_error);
    const auto& again = dynamic_cast<engine::Button&>(*play::find("Button_normal"));
    EXPECT_FALSE(again.bright());
    client.tap("Button_accept");  // what he has drawn is still his
    client.wait(3);
    EXPECT_FALSE(client.sees("Button_accept"));
    EXPECT_FALSE(again.bright());
}

TEST_F(SeasonSkills, AllOfThemCloseWhenTheSeasonGoesOn) {
    client.open("atlantisSkillView");
    client.wait(1);
    client.tap("CCS_atlantisSkillSingle_1/Button_change");
    client.wait(1);
    client.command("cheat season match");
    client.wait(1);
    for (const char* panel : {"atlantisSkillView", "atlantisSkillChange"}) EXPECT_FALSE(client.sees(panel)) << panel;
}
