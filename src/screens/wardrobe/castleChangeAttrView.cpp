/*
 * Adds up the attributes of the looks the player owns and shows the sums as sections of one list.
 * Both tabs call showTotals with a flag: with true an owned look counts as worn whether it is or
 * not, with false it has to be active. The flag stays in isAll_, so the message about a changed
 * dress redraws the tab that is open.
 */
#include "screens/wardrobe/castleChangeAttrView.h"

#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/wardrobe/castleChangeAttrNode.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonScrollView.h"

REGISTER_VIEW(castleChangeAttrView)

castleChangeAttrView::castleChangeAttrView()
    : touchBaseView("castleChangeAttrView"), list_(castleChangeAttrNode::listOn(child("ScrollView"))) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("skin_text_14"));
    auto& tabs = widget<commonTabBtnEX>("CCS_commonTabBtnEX");
    tabs.setContentSize({518, 56});
    tabs.setNewStyle();
    tabs.initView(
        {.tabsetArray = {{.title = i18n("skin_text_15"), .tag = 1, .handle = [this](int, auto&) { showTotals(true); }, .fontSize = 22},
                         {.title = i18n("skin_text_16"), .tag = 2, .handle = [this](int, auto&) { showTotals(false); }, .fontSize = 22}}});
}

void castleChangeAttrView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_DRESS_CHANGE>(this, [this](auto&) { showTotals(isAll_); });
}

void castleChangeAttrView::showTotals(bool isAll) {
    // exchange stores the new tab and gives back the old one. A redraw of the same tab leaves
    // isOther false, and the list then doesn't jump to the top.
    const bool isOther = std::exchange(isAll_, isAll) != isAll;
    std::map<int64_t, int64_t> held, worn;
    const auto add = [](std::map<int64_t, int64_t>& totals, const castleSkinRead::Attributes& attributes) {
        // A missing id starts at 0, so one attribute from several looks becomes one row: 5 and 3
        // give 8.
        for (const auto& [id, value] : attributes) totals[id] += value;
    };
    for (const auto& [kind, dresses] : VeskDGetCtrl<dressCtrl>().getDressWardrobeData())
        for (const DressRecord& dress : dresses) {
            if (!dress.isOwn) continue;
            add(held, castleSkinRead::getOwnAttrBySubType(dress.subType));
            if (isAll || dress.active) add(worn, castleSkinRead::getUseAttrBySubType(dress.subType));
        }

    castleChangeAttrNode::Rows rows;
    // An empty sum gets no section, so rows can stay empty.
    if (!held.empty()) castleChangeAttrNode::addSection(rows, "skin_title_02", {held.begin(), held.end()});
    if (!worn.empty()) castleChangeAttrNode::addSection(rows, "skin_title_01", {worn.begin(), worn.end()});
    float height = 0;
    // The height has to be summed before rows is moved into the list.
    for (const castleChangeAttrNode::Row& row : rows) height += castleChangeAttrNode::measureSize(row).h;
    engine::Node& place = child("ScrollView");
    engine::setEmptyNotice(place, i18n(isAll ? "skin_text_17" : "skin_text_04"));
    fitList(place, height);
    list_.refreshList<castleChangeAttrNode>(std::move(rows));
    if (isOther) list_.jumpToTop();
}
