#include "screens/seasonalWar/team/atlantisTeamView.h"

#include <fmt/format.h>

#include "base/constants/atlantisWarDef.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/seasonalWar/team/atlantisMemberSingle.h"
#include "state/commonCheck.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/warTeam.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(atlantisTeamView)

using namespace gAtlantisRankType;

namespace {
constexpr int classesFromTheTop[] = {Manager, R3, R2, R1, R0};
std::string titleOfClass(int memberClass) {
    return memberClass == Manager ? i18n("atlantiswar_text_0141") : i18n("common_text_277", {{"lv", memberClass}});
}
}  // namespace

bool maySetTeam() { return commonCheck::isOn("ATLANTISWAR_ARM") && VeskDGetCtrl<atlantisWarCtrl>().getSelfMemberClass() >= Manager; }

atlantisTeamView::atlantisTeamView()
    : basePanel("atlantisTeamView"),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_team"),
            {.headHeight = atlantisMemberGroupSingle::height,
             .makeHead = [] { return makeCell<atlantisMemberGroupSingle>(); },
             .makeRow = [] { return makeCell<atlantisMemberSingle>(); },
             .fillHead =
                 [this](engine::Node& head, int place) {
                     auto& view = head.attach<atlantisMemberGroupSingle>();
                     CampGroup& group = groups_[size_t(place)];
                     view.initData(group);
                     view.setClickCallBack([this, &group] {
                         group.isOpen = !group.isOpen;
                         showGroups();
                     });
                 },
             .fillRow =
                 [this](engine::Node& card, int group, int player) {
                     card.attach<atlantisMemberSingle>().initData(groups_[size_t(group)].playerList[size_t(player)]);
                 },
             .cardsApart = 300}) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("atlantiswar_text_0139"));
    atlantisWarUtil::playFireAnimation(child("Node_fire"));
    onPress(settings_, [] { VeskDOpenPanel("atlantisSettingPopView"); });
    settings_.setVisible(maySetTeam());
    onPress(child<engine::Button>("Bottom_Button_privilege"), [] { VeskDOpenPanel("atlantisMemberRankInfoView"); });
    for (const int memberClass : classesFromTheTop) groups_.push_back({titleOfClass(memberClass)});
    VeskDAskForPage(child("Top_Size_ScrollView_team"), [] { VeskDGetCtrl<atlantisWarCtrl>().reqCampPlayerList(); });
}

void atlantisTeamView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_CAMPPLAYERLIST>(this, [this](auto& answer) {
        rebuild();
        showKingdom(answer.kingdomInfo.value_or(Kingdom()));
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_MEMBERCLASS>(this, [this](auto&) {
        if (!maySetTeam()) settings_.setVisible(false);
        rebuild();
    });
}

void atlantisTeamView::initAtlantisWarView() {
    constexpr float tabsOfHost = 60;
    for (const char* ofHost : {"Top_CCS_commonFramTitle_title", "Bottom_Button_setting"}) child(ofHost).setVisible(false);
    engine::Node& list = child("Top_Size_ScrollView_team");
    list.setSize({list.size().w, list.size().h - tabsOfHost});
    for (engine::Node* below : {&list, &child("Top_Node_kingdom")})
        below->setPosition({below->position().x, below->position().y - tabsOfHost});
}

void atlantisTeamView::showKingdom(const Kingdom& kingdom) {
    size_t players = 0;
    for (const CampGroup& group : groups_) players += group.playerList.size();
    name_.setText(serviceFunctions::getKingdomFormatName(kingdom.kingdomName, kingdom.kid));
    allianceDesRead::getFlagWithParticle(kingdom.flag, flag_);
    count_.setText(fmt::format("{}({}/{})", i18n("remains_text_125"), players, teamPlaces));
}

void atlantisTeamView::rebuild() {
    for (CampGroup& group : groups_) group.playerList.clear();
    for (CampPlayer& player : VeskDGetCtrl<atlantisWarCtrl>().getCampPlayerList()) {
        const auto place = std::ranges::find(classesFromTheTop, player.memberClass) - std::begin(classesFromTheTop);
        groups_[size_t(place)].playerList.push_back(std::move(player));
    }
    showGroups();
}

void atlantisTeamView::showGroups() {
    std::vector<FoldingList::Section> sections;
    for (const CampGroup& group : groups_)
        sections.push_back(
            {.open = group.isOpen, .rows = int(group.playerList.size()), .rowHeight = atlantisMemberSingle::size.h, .columns = 2});
    list_.show(std::move(sections));
}
