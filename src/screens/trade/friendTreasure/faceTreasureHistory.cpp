#include "screens/trade/friendTreasure/faceTreasureHistory.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/trade/fbTreasureCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/GridScrollView.h"

REGISTER_VIEW(faceTreasureHistory)

faceTreasureHistory::faceTreasureHistory()
    : touchBaseView("faceTreasureHistory"), list_(child("ScrollView_list").attach<GridScrollView>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_836"));
    pattern_.setVisible(false);
    const auto copy = [this] { return shownCopy(pattern_); };
    list_.init({.w = pattern_.size().w, .h = pattern_.size().h}, 0, copy, [this](engine::Node& row, int place) {
        const FriendChest::Help& help = helps_[size_t(place)];
        engine::part<engine::Text>(row, "Text_time").setText(VeskDConvertTimeToDate(help.time, {.appendPostfix = true}));
        engine::part<engine::Text>(row, "Text_content").setText(i18n("common_text_2255", {{"name", help.name}}));
    });
}

void faceTreasureHistory::open(const engine::Value&) { initData(VeskDGetCtrl<fbTreasureCtrl>().getData().history); }

void faceTreasureHistory::initData(std::vector<FriendChest::Help> list) {
    helps_ = std::move(list);
    std::ranges::stable_sort(helps_, std::greater(), &FriendChest::Help::time);
    fitList(list_.node(), pattern_.size().h * float(helps_.size()));
    list_.updateNum(int(helps_.size()));
}
