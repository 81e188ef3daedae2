#include "app/game/buildPanels/buildStatueBraveNextLvInfo.h"

#include "app/constdef/buildDef.h"
#include "app/game/buildPanels/buildInfoSingle.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "engine/list/scrollView.h"
#include "state/city/buildMoreInfoRead.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"

REGISTER_VIEW(buildStatueBraveNextLvInfo)

buildStatueBraveNextLvInfo::buildStatueBraveNextLvInfo() : touchBaseView("buildStatueBraveNextLvInfo") {}
void buildStatueBraveNextLvInfo::open(const engine::Value&) { initData(BUILDID::STAR_BRAVE_STATUE); }

void buildStatueBraveNextLvInfo::initData(int64_t bid) {
    const int stars = VeskDGetCtrl<cityCtrl>().getBuildMaxStarLv(bid).lv;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(cityltCtrl::getStarBraveStatueLvStr(stars + 1));
    std::vector<buildMoreInfoRead::InfoRow> rows;
    for (const auto& gain : buildMoreInfoRead::getUpgradeStatueBraveInfoData(bid, 0))
        rows.push_back({.title = gain.title, .value = gain.value, .plusValue = gain.plusValue});
    constexpr float rowHeight = 46;
    auto& list = child<engine::ScrollView>("ScrollView_des");
    stretchAt(list.position().y, rowHeight * std::clamp(float(rows.size()), 1.f, 5.f) - list.size().h);
    buildInfoSingle::list(list, rows, bid);
}
