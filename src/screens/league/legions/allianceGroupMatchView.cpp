#include "screens/league/legions/allianceGroupMatchView.h"

#include "base/constants/mapDef.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/league/legions/legionSides.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceGroupMatchView)

using engine::part, engine::Text;

static std::string stageOf(const Legion& legion) {
    if (legion.pinnacleCompetitionGroup > 0) return pyramidWarltCtrl::getGroupName(legion.pinnacleCompetitionGroup);
    if (legion.pinnacleArea > 0) return pyramidWarltCtrl::getGroupName(legion.pinnacleBreakoutGroup);
    return i18n("pyramid_btn_15");
}

allianceGroupMatchView::allianceGroupMatchView()
    : touchBaseView("allianceGroupMatchView"), list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("pyramid_btn_04"));
    template_.setVisible(false);
}

void allianceGroupMatchView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK>(this, [this](auto& answer) { show(answer.info); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(
        this, [](auto&) { VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetMatchAllianceInfoReq(); });
}
void allianceGroupMatchView::endShow() {
    touchBaseView::endShow();
    VeskDAskForPage(node(), [] { VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetMatchAllianceInfoReq(); });
}

void allianceGroupMatchView::show(const std::map<int64_t, LegionOpponent>& foes) {
    std::vector<Match> matches;
    for (Legion& legion : VeskDGetCtrl<pyramidWarCtrl>().getLegionInfoList()) {
        if (legion.number <= 0) continue;
        const auto foe = foes.find(legion.legionId);
        matches.push_back({std::move(legion), foe == foes.end() ? std::nullopt : std::optional(foe->second)});
    }
    list_.setSingleCreate([this] { return shownCopy(template_); });
    list_.updateScrollView({550, 205}, std::move(matches), [this](engine::Node& row, const Match& match) { fill(row, match); });
    list_.jumpIndexToTop();
}

void allianceGroupMatchView::fill(engine::Node& row, const Match& match) const {
    using namespace gAllianceWarCampType;
    const auto& [own, foe] = match;
    part<Text>(row, "Text_time").setText(pyramidWarltCtrl::getWeedTimeStrByData(own, "\n"));
    part<Text>(row, "Text_stage").setText(stageOf(own));
    const int camp = !foe ? own.camp : foe->camp == red ? blue : red;
    showLegionSide(
        part(row, "Node_own"),
        {.abbr = own.abbr, .name = own.legionName, .kid = own.kid, .flag = own.flag, .members = int(own.memberList.size()), .camp = camp},
        true);
    for (const char* ofBattle : {"Node_foe", "Image_bg", "Image_vs", "Text_time", "Text_stage"})
        part(row, ofBattle).setVisible(foe.has_value());
    part(row, "Text_empty").setVisible(!foe);
    if (!foe) return;
    showLegionSide(
        part(row, "Node_foe"),
        {.abbr = foe->abbr, .name = foe->legionName, .kid = foe->kid, .flag = foe->flag, .members = foe->curmem, .camp = foe->camp}, false);
}
