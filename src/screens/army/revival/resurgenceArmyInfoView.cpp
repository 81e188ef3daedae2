#include "screens/army/revival/resurgenceArmyInfoView.h"

#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/army/armyCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(resurgenceArmyInfoView)

resurgenceArmyInfoView::resurgenceArmyInfoView() : touchBaseView("resurgenceArmyInfoView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2505"));
}

void resurgenceArmyInfoView::open(const engine::Value&) {
    std::vector<TroopCount> troops;
    for (const auto& [id, count] : VeskDGetCtrl<armyCtrl>().getArmyList()) troops.push_back({id, count});
    initData(troops);
}

/// The sum stands above them as a row of its own.
void resurgenceArmyInfoView::initData(const std::vector<TroopCount>& troops) {
    constexpr float rowHeight = 100, sumWidth = 440, troopWidth = 280;  // all in the middle
    enum Kind { Sum, Troop };
    int64_t all = 0;
    for (const TroopCount& troop : troops) all += troop.num;
    auto& list = child<engine::VirtualList>("ScrollView_troops");
    fitList(list, rowHeight * float(troops.size() + 1));
    list.setSource(
        {.count = [count = int(troops.size())] { return count + 1; },
         .kind = [](int index) { return int{index ? Troop : Sum}; },
         .measure =
             [](int index) {
                 return engine::Size{index ? troopWidth : sumWidth, rowHeight};
             },
         .make = [](int kind) -> engine::Ref<engine::Node> {
             if (kind == Sum) return engine::loadLayout("worldMapTroopsDetailsSingle");
             return &engine::create<commonArmySingle>()->node();
         },
         .fill =
             [troops, all](engine::Node& row, int index) {
                 if (index) return row.attach<commonArmySingle>().initData({troops[size_t(index - 1)].id, troops[size_t(index - 1)].num});
                 engine::part<engine::Text>(row, "Text_name").setText(i18n("common_text_2515", {{"count", all}}));
                 engine::part(row, "Text_armyCount").setVisible(false);
             }});
    list.refresh(engine::ScrollView::Hold::Start);
}
