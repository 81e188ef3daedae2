#include "screens/army/braveStatue/buildStatueBraveNextLvInfo.h"

#include "base/constants/buildDef.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "state/city/buildMoreInfoRead.h"
#include "state/city/cityltCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(buildStatueBraveNextLvInfo)

buildStatueBraveNextLvInfo::buildStatueBraveNextLvInfo() : touchBaseView("buildStatueBraveNextLvInfo") { single_.setVisible(false); }
void buildStatueBraveNextLvInfo::open(const engine::Value&) { initData(BUILDID::STAR_BRAVE_STATUE); }

void buildStatueBraveNextLvInfo::initData(int64_t bid) {
    const int stars = VeskDGetBuildStarLv(bid);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(cityltCtrl::getStarBraveStatueLvStr(stars + 1));
    initUpgradeDes(bid);
}

void buildStatueBraveNextLvInfo::initUpgradeDes(int64_t bid) {
    const auto gains = buildMoreInfoRead::getUpgradeStatueBraveInfoData(bid, 0);
    const float line = single_.size().h;
    auto& list = child<engine::ScrollView>("ScrollView_des");
    list.content().removeChildren();
    list.setContentSize({list.size().w, std::max(list.size().h, line * float(gains.size()))}, engine::ScrollView::Hold::Top);
    float top = list.contentSize().h;
    for (const auto& gain : gains) {
        engine::Node& row = list.content().add(shownCopy(single_));
        row.setAnchor({0, 0});
        row.setPosition({0, top -= line});
        engine::part<engine::Text>(row, "Text_title").setText(gain.title);
        engine::part<engine::Text>(row, "Text_value").setText(gain.value);
        engine::part<engine::Text>(row, "Text_Addvalue").setText(gain.plusValue);
    }
}
