#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/errDef.h"
#include "base/text/i18n.h"
#include "state/kingdom/lords.h"
#include "state/seasonalWar/warTeam.h"

namespace {
struct WarTeamScreens : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();

    WarTeamScreens() {
        client.command("cheat city 120");
        client.command("cheat season setteam");
        client.command("cheat warClass admin");
    }
    void change(const std::function<void(WarTeam&)>& change) {
        realm.perform("test", [&](Realm&) { return change(realm.of<WarTeam>(homeKingdom)), gErrDef::Err_None; });
    }
    const WarTeam& team() const { return realm.read<WarTeam>(homeKingdom); }
    Uid warrior(size_t place) const {
        std::vector<Uid> others = warriorsOf(realm, homeKingdom);
        std::erase(others, realm.uid());
        return others.at(place);
    }
};
}  // namespace

TEST_F(WarTeamScreens, FillingAFreePlaceReplacesNoManager) {
    const Uid second = warrior(0), fifth = warrior(1), chosen = warrior(2);
    change([&](WarTeam& team) { team.managers = {{2, second}, {5, fifth}}; });
    client.open("atlantisManagerView");
    client.wait(0.5f);
    client.tap("Top_VirtualList_team/row:3/Button_change");
    client.wait(0.5f);
    client.tap("lordSelectView/text:" + cardOf(realm, chosen).nickName);
    client.tap("Button_ok");
    client.wait(0.5f);
    EXPECT_EQ(team().managers, (std::map<int, Uid>{{1, chosen}, {2, second}, {5, fifth}}));
}

TEST_F(WarTeamScreens, AClassIsChangedOnlyFromTheOneThatTheQuestionShowed) {
    using namespace gAtlantisRankType;
    const Uid player = warrior(0);
    change([&](WarTeam& team) { team.managers.clear(), team.classes[player] = R2; });
    client.open("atlantisMemberSetting", {{"uid", player}});
    client.tap("CCS_allianceSettingIcon_right_2/Button_icon");
    EXPECT_TRUE(
        client.sees("text:" + i18n("atlantiswar_text_0228", {{"name", cardOf(realm, player).nickName}, {"fromLv", R2}, {"toLv", R3}})));
    EXPECT_EQ(realm.perform("test", [&](Realm&) { return setMemberClass(realm, realm.uid(), player, R1, R2); }), gErrDef::Err_None);
    client.wait(0.1f);
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.2f);
    EXPECT_EQ(memberClassOf(realm, player), R1);
    EXPECT_TRUE(client.sees("key:notice_0026"));
    EXPECT_EQ(client.panels().find("atlantisMemberSetting"), std::string::npos);
}
