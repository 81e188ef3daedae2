#include "screens/league/pinnacle/alliancePBLDrawListView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(alliancePBLDrawListView)

using engine::part;
using engine::Text;

static constexpr int drawnAreas = 8, drawnGroups = 3;

alliancePBLDrawListView::alliancePBLDrawListView()
    : touchBaseView("alliancePBLDrawListView"),
      frame_(widget<commonPopBox>("CCS_commonPopBox_bg")),
      tabs_(widget<commonTabBtnEX>("CCS_commonTabBtnEX_tab")),
      list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    const auto own = VeskDGetCtrl<pyramidWarCtrl>().getOwnPBLLegion();
    ownLegion_ = own ? own->legionId : 0;
    child<Text>("Text_head_1").setText(i18n("pyramid_text_110"));
    child<Text>("Text_head_2").setText(i18n("pyramid_text_111"));
    flag_.setVisible(false);
    template_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(template_); });
    onPress(child<engine::Button>("Button_left"), [this] { btnBackClick(-1); });
    onPress(child<engine::Button>("Button_right"), [this] { btnBackClick(1); });
}

void alliancePBLDrawListView::open(const engine::Value& record) { initData(record.value("area", 1)); }

void alliancePBLDrawListView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_DRAW_BACK>(this, [this](auto& answer) { updateData(answer.data); });
}

void alliancePBLDrawListView::initData(int area) {
    curAid_ = area;
    tabs_.setContentSize({546, 56});
    tabs_.setNewStyle();
    const auto choose = [this](int tab, const std::string&) { OnBtnChangeClick(tab); };
    tabs_.initView({.tabsetArray = {{.title = i18n("pyramid_btn_09"), .handle = choose},
                                    {.title = i18n("pyramid_btn_10"), .handle = choose},
                                    {.title = i18n("pyramid_btn_11"), .handle = choose}}});
}

/// Shows what is known already, and asks anew.
void alliancePBLDrawListView::OnBtnChangeClick(int tab) {
    curGid_ = tab;
    frame_.setTitleName(i18n("pyramid_text_76", {{"num", curAid_}}));
    flag_.setVisible(false);
    updateFlag();
    updateScroll();
    VeskDAskForPage(
        list_.node(), [area = curAid_] { VeskDGetCtrl<pyramidWarCtrl>().newAreaGroupDataReq(area); }, !drawData_.contains(curAid_));
}

void alliancePBLDrawListView::btnBackClick(int step) {
    curAid_ = (curAid_ - 1 + step + drawnAreas) % drawnAreas + 1;
    tabs_.clickByTag(1);
}

void alliancePBLDrawListView::updateData(const AreaDraw& answer) {
    if (!answer.aid) return;
    auto& area = drawData_[answer.aid] = answer.data;
    for (auto& [group, legions] : area) std::ranges::sort(legions, std::greater{}, &DrawnLegion::power);
    updateFlag();
    updateScroll();
}

/// Over the tab of the own legion's group.
void alliancePBLDrawListView::updateFlag() {
    const auto area = drawData_.find(curAid_);
    if (area == drawData_.end()) return;
    flag_.setVisible(false);
    for (int group = 1; group <= drawnGroups && ownLegion_; ++group) {
        const auto legions = area->second.find(group);
        if (legions == area->second.end()) return;
        if (std::ranges::find(legions->second, ownLegion_, &DrawnLegion::legionId) == legions->second.end()) continue;
        flag_.setPosition({VeskDFPosX(570 - 175 * float(group - 1)), 310});
        flag_.setVisible(true);
        return;
    }
}

void alliancePBLDrawListView::updateScroll() {
    const auto area = drawData_.find(curAid_);
    const auto known = area == drawData_.end() ? std::vector<DrawnLegion>{} : area->second[curGid_];
    engine::setEmptyNotice(list_.list(), area == drawData_.end() ? "" : i18n("common_text_927"));
    std::vector<std::pair<int, DrawnLegion>> rows;
    for (const DrawnLegion& legion : known) rows.emplace_back(int(rows.size()) + 1, legion);
    list_.updateScrollView({550, 58}, std::move(rows),
                           [this](engine::Node& row, const auto& placed) { refreshSingle(row, placed.second, placed.first); });
}

void alliancePBLDrawListView::refreshSingle(engine::Node& row, const DrawnLegion& legion, int place) const {
    part(row, "Image_own").setVisible(legion.legionId == ownLegion_);
    part<Text>(row, "Text_rank").setText(formatnumberthousands(place));
    part<Text>(row, "Text_name").setText(leagueEntry::nameOfLegion(legion.abbr, legion.legionName, legion.kid));
    part<Text>(row, "Text_power").setText(formatnumberthousands(legion.power));
    allianceDesRead::getFlagWithParticle(legion.flag, part(row, "Node_flag"));
}
