#include "screens/alliance/mobilization/allianceMobAwardView.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/city/mainCityFunctions.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/ornaments.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rankMarks.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(allianceMobAwardView)
REGISTER_VIEW(allianceMobAwardSingle)

namespace {
constexpr float rowHeight = 190, firstPlaceHeight = 350;
int ownMatchLevel() { return VeskDGetCtrl<playerMobilizationCtrl>().getAllianceMatchlev(); }
}  // namespace

allianceMobAwardView::allianceMobAwardView()
    : basePanel("allianceMobAwardView"), list_(child("Top_Size_ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("alliance_mobilize_text_01"));
    list_.setSingleCreate([this] {
        const auto row = engine::create<allianceMobAwardSingle>();
        row->setOwnView(*this);
        return engine::Ref(&row->node());
    });
    widget<commonTabBtn>("CCS_commonTabBtn_tab")
        .initView({.tabsetArray = {{.title = i18n("common_text_3143"), .handle = [this](int, const std::string&) { showStages(); }},
                                   {.title = i18n("common_text_3050"), .handle = [this](int, const std::string&) { showPlaces(); }}}});
}

static void fillAwardRow(engine::Node& row, const allianceMobAwardSingle::Row& award) {
    row.attach<allianceMobAwardSingle>().initData(award);
}

void allianceMobAwardView::showStages() {
    const bool isTooLow = mainCityFunctions::getCastleLv() < CASTLE_LV15_LIMITED;
    child<engine::Text>("Text_notice")
        .setText(isTooLow ? i18n("legendaryking_text_22", {{"lv", CASTLE_LV15_LIMITED}}) : i18n("alliance_mobilize_text_02"));
    std::vector<allianceMobAwardSingle::Row> rows;
    for (const auto& stage : mobilizationltCtrl::getStagesAwardByLv(ownMatchLevel())) rows.push_back({stage.stage, true, stage.reward});
    list_.updateScrollView({640, rowHeight}, rows, fillAwardRow);
    list_.list().scrollTo(engine::ScrollView::Edge::Top);
}

void allianceMobAwardView::showPlaces() {
    child<engine::Text>("Text_notice").setText(i18n("common_text_3594"));
    std::vector<allianceMobAwardSingle::Row> rows;
    for (const auto& place : mobilizationltCtrl::getAllianceRankAwardByLv(ownMatchLevel()))
        rows.push_back({place.rank, false, place.reward});
    constexpr float more = firstPlaceHeight - rowHeight;  // the first place stands higher than its row
    list_.updateScrollView({640, rowHeight}, rows, fillAwardRow, {.offSetY = -more});
    list_.list().scrollTo(engine::ScrollView::Edge::Top);
}

// --- A row

allianceMobAwardSingle::allianceMobAwardSingle(engine::Body body) : baseView(std::move(body)) {
    child<engine::Text>("Text_topOne").setText(i18n("alliance_flagname_01"));
}

void allianceMobAwardSingle::initData(const Row& row) {
    child<engine::Text>("Text_rank").setText(i18n(row.isStage ? "common_text_3198" : "common_text_617", {{"num", row.rank}}));
    showMedal(child<engine::Sprite>("Sprite_index"), row.isStage ? 0 : row.rank);
    child("Image_keyPoint").setVisible(row.isStage && row.rank <= RANK_TOP_SPECIAL);
    showFlag(row.rank == 1 && !row.isStage);
    VeskDToCenter(title_, 10, VeskDFIsRA());

    showRewardTiles(child("Node_items"), row.reward,
                    {.pitch = {120, 120}, .scale = 1, .oneLine = true, .screen = screen_ ? &screen_->node() : nullptr});
}

void allianceMobAwardSingle::showFlag(bool isFirst) {
    if (isFirst && flag_.children().empty()) flag_.add(VeskDGetAllianceFlagByFid(allianceDesRead::mobiBestAllianceFlag));
    flag_.setVisible(isFirst);
    child("Text_topOne").setVisible(isFirst);
    engine::Node& upper = child("Node_Top");
    upper.setPosition({upper.position().x, isFirst ? firstPlaceHeight : rowHeight});
}
