#include "screens/alliance/mobilization/tasks/allianceTaskRankingsView.h"

#include "base/text/i18n.h"
#include "screens/alliance/mobilization/tasks/allianceTaskRankingsSingle.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "ui/nodes/nodes.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceTaskRankingsView)

using engine::Text;
using namespace gMobilizationRankType;

static constexpr const char* rankingsAsker = "allianceTaskRankingsView";
static playerMobilizationCtrl& rankingCtrl() { return VeskDGetCtrl<playerMobilizationCtrl>(); }

allianceTaskRankingsView::allianceTaskRankingsView()
    : basePanel("allianceTaskRankingsView"),
      notice_(alliances_, child<Text>("Text_notice"), [this] { rankingCtrl().reqGroupRankInfo(int(tableRankDataAlliance_.size()) + 1); }) {
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_node");
    title.setTitle(i18n("common_text_3571"));
    title.setTitleSize();
    title.setEmblem("btn_alliance_mobilization");
    for (const auto& [name, key] :
         {std::pair("Text_name_alliance", "common_text_3155"), std::pair("Text_score_alliance", "common_text_3156"),
          std::pair("Text_rank_alliance", "common_text_3154"), std::pair("Text_name", "common_text_3155"),
          std::pair("Text_score", "common_text_3156"), std::pair("Text_rank_user", "common_text_3154"),
          std::pair("Text_donation", "common_text_3693")})
        child<Text>(name).setText(i18n(key));
    constexpr float donationWidth = 150;
    VeskDGetAutoHeightLabel(child<Text>("Text_donation"), donationWidth);
    onPress(child<engine::Button>("Button_award"), [] { VeskDOpenPanel("allianceTaskGroupRankView"); });

    const auto makeRow = [this](int) {
        const auto row = engine::create<allianceTaskRankingsSingle>();
        row->setHandle([this](int64_t aid) { askForAllianceCard(*this, aid, rankingsAsker); });
        return engine::Ref(&row->node());
    };
    alliances_.setSource(
        {.count = [this] { return int(tableRankDataAlliance_.size()); },
         .measure =
             [](int) {
                 return engine::Size{640, 120};
             },
         .make = makeRow,
         .fill = [this](engine::Node& row,
                        int index) { row.attach<allianceTaskRankingsSingle>().init(tableRankDataAlliance_[size_t(index)]); }});
    members_.setSource(
        {.count = [this] { return int(tableRankData_.size()); },
         .measure =
             [](int) {
                 return engine::Size{640, 122};
             },
         .make = makeRow,
         .fill = [this](engine::Node& row, int index) { row.attach<allianceTaskRankingsSingle>().init(tableRankData_[size_t(index)]); }});
    showTabs();
    requestData();
}

void allianceTaskRankingsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_RANK_INFO_BACK>(this, [this](auto& answer) {
        notice_.answered(answer.hasMore);
        hasNewAlliances_ |= answer.hasMore;
        if (curType_ == ALLIANCE) reloadScrollViewAlliance();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_USER_INFO_BACK>(this, [this](auto&) {
        if (curType_ == PLAYER) reloadScrollView();
    });
    openAllianceCardsAskedFor(*this, rankingsAsker);
}

void allianceTaskRankingsView::switchTo(int type) {
    curType_ = type;
    showTabs();
    if (!requestFlag_[type]) requestData();
    if (type == ALLIANCE) reloadScrollViewAlliance();
    else reloadScrollView();
}

void allianceTaskRankingsView::showTabs() {
    const bool isAlliance = curType_ == ALLIANCE;
    tabs_.choose(isAlliance ? 0 : 1);
    for (engine::Node* shown : {&child("node_title_alliance"), &child("Image_1"), static_cast<engine::Node*>(&alliances_)})
        shown->setVisible(isAlliance);
    for (engine::Node* shown : {&child("node_title_user"), static_cast<engine::Node*>(&members_)}) shown->setVisible(!isAlliance);
}

void allianceTaskRankingsView::requestData() {
    requestFlag_[curType_] = true;
    if (curType_ == ALLIANCE) VeskDAskForPage(alliances_, [] { rankingCtrl().reqGroupRankInfo(1); });
    else VeskDAskForPage(members_, [] { rankingCtrl().reqRankInfo(); });
}

/// Places change while he reads: a further page brings the earlier ones as they are now.
void allianceTaskRankingsView::reloadScrollViewAlliance() {
    if (std::exchange(hasNewAlliances_, false)) {
        const auto& ranking = rankingCtrl().getGroupRankInfo();
        ownRankAlliance_ = ranking.currank;
        tableRankDataAlliance_ = ranking.rankdata;
        alliances_.refresh();
    }
    updateRank();
}

void allianceTaskRankingsView::reloadScrollView() {
    const auto& ranking = rankingCtrl().getAllianceRankInfo();
    ownRank_ = ranking.currank;
    tableRankData_ = ranking.rankdata;
    members_.refresh(engine::ScrollView::Hold::Start);
    updateRank();
}

void allianceTaskRankingsView::updateRank() {
    const char* const ownName = "ownRankSingle";
    engine::Node& foot = child("Bottom_Node");
    const bool isAlliance = curType_ == ALLIANCE;
    const int place = isAlliance ? ownRankAlliance_ : ownRank_;
    const size_t held = isAlliance ? tableRankDataAlliance_.size() : tableRankData_.size();
    const bool isHeld = place >= 1 && size_t(place) <= held;
    auto& tip = child<Text>("text_no_rank_tip");
    tip.setVisible(!isHeld);
    const bool isUnknown = VeskDIsUnknown(isAlliance ? alliances_ : members_);
    const std::string rank = place > 0 ? std::to_string(place) : isUnknown ? "–" : i18n("common_text_827");
    tip.setText(i18n(isAlliance ? "common_text_3574" : "common_text_825", {{"rank", rank}}));
    engine::Node* own = foot.find(ownName, true);
    if (!isHeld) {
        if (own) own->remove();
        return;
    }
    if (!own) {
        own = &foot.add(engine::create<allianceTaskRankOwn>()).node();
        own->name = ownName;
    }
    own->setPosition({0, 0});
    auto& row = own->attach<allianceTaskRankOwn>();
    if (isAlliance) row.init(tableRankDataAlliance_[size_t(place) - 1]);
    else row.init(tableRankData_[size_t(place) - 1]);
}
