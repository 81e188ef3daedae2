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
    auto& list = child<engine::ScrollView>("ScrollView_des");
    const auto gains = buildMoreInfoRead::getUpgradeStatueBraveInfoData(bid, 0);
    constexpr float height = 46;
    list.setContentSize({list.size().w, height * float(gains.size())});
    float top = list.contentSize().h;
    for (const auto& gain : gains) {
        auto& row = list.content().add(engine::create<buildInfoSingle>());
        row.initData({.title = gain.title, .value = gain.value, .plusValue = gain.plusValue}, bid);
        row.node().setPosition({(list.size().w - row.node().size().w) / 2, top -= height});
    }
}
