#include "screens/league/prizes/pyramidBattlePriceView.h"

#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/league/prizes/PyramidBattlePriceSingle.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(pyramidBattlePriceView)

pyramidBattlePriceView::pyramidBattlePriceView()
    : basePanel("pyramidBattlePriceView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_price")) {
    constexpr float gap = 10;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("CCS_commonFramTitle_price").setTitle(i18n("common_text_2078"));

    template_.setVisible(false);
    list_.setSource(
        {.count = [this] { return int(tiers_.size()); },
         .measure =
             [this](int index) {
                 return engine::Size{template_.size().w, PyramidBattlePriceSingle::heightOf(tiers_[size_t(index)]) + gap};
             },
         .make = [this](int) { return shownCopy(template_); },
         .fill = [this](engine::Node& row, int index) { row.attach<PyramidBattlePriceSingle>().initData(tiers_[size_t(index)]); }});
    choose(gPersonalRewardType::WIN);
}

void pyramidBattlePriceView::choose(int kind) {
    tabs_.choose(kind == gPersonalRewardType::WIN ? 0 : 1);
    tiers_ = PyramidBattlePriceSingle::tiersOf(kind, gSeasonType::REGULAR_SEASON);
    list_.refresh(engine::ScrollView::Hold::Start);
}
