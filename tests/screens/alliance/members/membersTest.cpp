#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/allianceDef.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/alliance/members/allianceMemberList.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceRank.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/membership.h"

namespace {
class AllianceMembers : public testing::Test {
protected:
    AllianceMembers() { play::leadTo("member"); }
    void cheat(const std::string& line) {
        client.command("cheat " + line);
        client.frames(3);
    }
    static Alliance own() { return *VeskDGetCtrl<allianceMgr>().getAlliance(); }
    static AllianceMember firstOfRank(int rank) {
        const auto members = VeskDGetCtrl<allianceMgr>().getMemberList(own().aid).at(rank);
        return *std::ranges::find_if(members, [](const AllianceMember& each) { return each.card.uid != Realm::running().uid(); });
    }
    bool reads(std::string_view key) { return client.sees("key:" + std::string(key)); }

    TestClient client;
};

/// All that can be seen of a node.
std::string lookOf(const engine::Node& node) {
    if (!node.visible()) return {};
    std::string look = node.name + (node.grey() ? " grey " : " ") + std::to_string(node.colour().r) + " ";
    if (const auto* text = dynamic_cast<const engine::Text*>(&node)) look += text->text();
    if (const auto* picture = dynamic_cast<const engine::Sprite*>(&node)) look += picture->frame();
    for (const auto& child : node.children()) look += "\n" + lookOf(*child);
    return look;
}
}  // namespace

TEST_F(AllianceMembers, ARecycledCardLooksLikeANewOne) {
    using Card = allianceMemberSingle;
    const int64_t aid = own().aid;
    AllianceMember away = firstOfRank(gAllianceRank::R1), abroad = away;
    away.online = 3600;
    abroad.card.sourceKid = 7;
    const PlayerCard stranger{.uid = 5, .nickName = "Lina", .kid = 3, .cityLevel = 40, .starLv = 2};
    const std::vector<std::function<void(Card&)>> records{
        [&](Card& card) { card.initData(gAllianceRank::R5, firstOfRank(gAllianceRank::R5), aid); },
        [&](Card& card) { card.initData(gAllianceRank::R1, away, aid); },
        [&](Card& card) { card.initData(gAllianceRank::R1, abroad, aid); },
        [&](Card& card) { card.initData(gAllianceRank::R1, away, aid + 1); },
        [&](Card& card) { card.initData(gAllianceRank::OFFICIAL, {.official = gAllianceOfficial::PLANNERS}, aid); },
        [&](Card& card) { card.initData(stranger); },
        [&](Card& card) {
            card.initSearchData(stranger, {.showStatusType = Card::gift_package, .limitListMap = {{5, 0}}});
        }};
    std::set<std::string> looks;
    for (const auto& show : records) {
        const auto fresh = engine::create<Card>();
        show(*fresh);
        looks.insert(lookOf(fresh->node()));
        for (const auto& showBefore : records) {
            const auto used = engine::create<Card>();
            showBefore(*used);
            show(*used);
            EXPECT_EQ(lookOf(used->node()), lookOf(fresh->node()));
        }
    }
    EXPECT_EQ(looks.size(), records.size());
}

TEST_F(AllianceMembers, AYesCountsOnlyForWhatTheButtonStillDoes) {
    cheat("rank 4");
    const Uid member = firstOfRank(gAllianceRank::R2).card.uid;
    client.open("allianceMemberSetting", {{"uid", member}});
    client.tap("key:alliance_permission_name_8");
    cheat("rank 2");
    client.tap("Button_yes");
    client.wait(1);
    EXPECT_TRUE(reads("common_text_203"));
    EXPECT_TRUE(VeskDGetCtrl<memberMgr>().getMember(member));
}

TEST_F(AllianceMembers, WhoHoldsAPostBuysNoFlagAndSetsNoColour) {
    cheat("post 2");
    client.open("allianceChangeFlagView");
    client.tap("ScrollView_flag/row:1");
    client.tap("CCS_commonGoldNormalBtn_change");
    client.wait(1);
    EXPECT_TRUE(reads("common_text_674"));
    client.tap("Button_yes");
    client.open("allianceSettingsView");
    client.tap("key:alliance_setting_name_7");
    client.frames(10);
    EXPECT_FALSE(client.sees("Node_colors"));
}

TEST_F(AllianceMembers, AChangeWithAnotherAllianceLeavesTheRelationDialogAlone) {
    cheat("rank 4");
    const int64_t shown = own().aid + 2, other = own().aid + 4;
    auto& relations = VeskDGetCtrl<allianceRelationCtrl>();
    client.open("allianceRelationApplyView", {{"aid", shown}});
    relations.reqAddFriendlyAlliance(other);
    client.wait(1);
    ASSERT_EQ(relations.getRelationTypeWith(other), gAllianceRelationType::FRIENDLY);
    EXPECT_EQ(client.panels(), "allianceRelationApplyView");
}

TEST_F(AllianceMembers, TheKnobSendsWhereItIsLetGo) {
    cheat("rank 5");
    client.open("allianceSettingsView");
    client.tap("key:alliance_setting_name_2");
    const auto dragKnob = [&](std::initializer_list<float> way) {
        client.wait(1);
        const engine::Node& knob = *play::find("Button_type");
        const engine::Vec2 start = knob.toWorld({knob.size().w / 2, knob.size().h / 2});
        engine::input::press(start);
        for (const float x : way) engine::input::move(start + engine::Vec2(x, 0));
        engine::input::lift(start + engine::Vec2(*std::rbegin(way), 0));
        client.frames(3);
        return own().recruitType;
    };
    EXPECT_EQ(dragKnob({-49}), "public");
    EXPECT_EQ(dragKnob({-60, 60}), "public");
    EXPECT_EQ(dragKnob({-60, 0}), "private");
}

TEST_F(AllianceMembers, TheInvitationsPlaceEndsWithTheList) {
    client.open("allianceMemberList", {{"inviteMoveCityPos", {{"x", 10}, {"y", 20}}}});
    EXPECT_EQ(allianceMemberList::getParam().inviteMoveCityPos, (Tile{10, 20}));
    client.tap("Button_close");
    EXPECT_FALSE(allianceMemberList::getParam().inviteMoveCityPos);
}

TEST_F(AllianceMembers, ADonorsRowOffersExpellingAsRankAndMatrixAllow) {
    using namespace gAllianceRank;
    const auto offersExpelling = [&](int rank) {
        const auto ranking = *VeskDGetCtrl<allianceRank>().getDonateRank(gARankType::DAY);
        const auto row = std::ranges::find(ranking, firstOfRank(rank).card.uid, [](const AllianceMember& each) { return each.card.uid; });
        client.tap("Top_Size_ScrollView_rank/row:" + std::to_string(row - ranking.begin() + 1));
        client.wait(1);
        const bool offers = reads("common_text_232");
        client.command("back");
        client.wait(1);
        return offers;
    };
    cheat("rank 5");
    VeskDGetCtrl<permissionCtrl>().reqModifyPermission({{gAPermission::EXPEL_MEMBER, {{R4, false}}}});
    client.open("allianceDonateRankingsView");
    cheat("post 2");
    EXPECT_TRUE(offersExpelling(R4));
    EXPECT_FALSE(offersExpelling(R5));
    cheat("rank 4");
    EXPECT_FALSE(offersExpelling(R1));
}

TEST_F(AllianceMembers, TheWordsForNoNoticeAreNeverPublished) {
    cheat("alliance OWL 5");
    client.open("allianceChangeNoticeView");
    ASSERT_TRUE(reads("common_text_194"));
    client.tap("Button_save");
    client.wait(1);
    EXPECT_EQ(client.panels(), "");
    EXPECT_EQ(own().notice, "");
}

TEST_F(AllianceMembers, TheRealmHoldsWhomTheScreensHoldBack) {
    Realm& realm = Realm::running();
    const auto quit = [&] { return realm.perform("test", [](Realm& realm) { return quitAlliance(realm, realm.uid()); }); };
    cheat("valleyTeam 12");
    EXPECT_EQ(quit(), allianceErrors::duringActivity);
    cheat("valleyTeam");
    for (const char* line : {"mapCity me 300 300", "mapPut fort 292 300", "mapOwner 292 300 SUN", "march me attack 292 300"}) cheat(line);
    EXPECT_EQ(quit(), allianceErrors::attacksBuilding);
    cheat("finishMarches mine");
    EXPECT_EQ(quit(), gErrDef::Err_None);
}

TEST_F(AllianceMembers, OnTheRemainsNoRelationsAreAskedFor) {
    cheat("mapMode remains");
    cheat("lose reqGetRelations");
    client.open("allianceRelationView");
    client.wait(1);
    EXPECT_TRUE(reads("common_text_3076"));
    client.tap("key:common_text_3078");
    EXPECT_FALSE(client.sees("allianceRelationSingle"));
}
