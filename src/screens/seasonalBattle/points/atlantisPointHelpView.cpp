/*
 * Builds a list of headings and rule lines and shows it in a card with a title. The fixed lines
 * are put together in initData() from texts and one constant, the building rules are appended from
 * the activity's configuration, and the list calls fill() to write each line into a copy of the
 * hidden template node.
 */
#include "screens/seasonalBattle/points/atlantisPointHelpView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/constantRead.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(atlantisPointHelpView)

using engine::part;
using engine::Text;

atlantisPointHelpView::atlantisPointHelpView() : touchBaseView("atlantisPointHelpView") {
    scaleActTarget = &child("Center_Node");
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
}

void atlantisPointHelpView::open(const engine::Value&) {
    initData({.detailStr = i18n("atlantiswar_text_0128"), .title = i18n("atlantiswar_text_0247")});
}

void atlantisPointHelpView::initData(const Rules& rules) {
    // Players get text 0343 and any other rankType 0344; open() leaves the type at 1 and so shows
    // 0344.
    constexpr int ofPlayers = 2;
    // This number goes into the line's text, while its value column shows 1.
    const int64_t soldiers = constantRead::getConstValue("ATLANTISWAR_SCORE_KILL_ARMY", 0);
    auto& box = widget<commonPopBox>("CCS_commonPopBox_bg");
    box.setTitleName(rules.title);
    box.showCard(commonPopBox::cardSide);
    child<Text>("Text_Title").setText(rules.detailStr);

    std::vector<atlantisActivityRead::PointRule> lines{
        {.isTitle = true, .titleStr = i18n("atlantiswar_text_0129")},
        {.paramStr = i18n("atlantiswar_text_0130", {{"var", soldiers}}), .value = 1},
        {.isTitle = true, .titleStr = i18n("atlantiswar_text_0249")},
        {.paramStr = i18n(rules.rankType == ofPlayers ? "atlantiswar_text_0343" : "atlantiswar_text_0344")},
        {.isTitle = true, .titleStr = i18n("atlantiswar_text_0182")}};
    // Appended last, since these rules belong under the heading that closes the fixed lines.
    std::ranges::copy(atlantisActivityRead::getBuildPointRule(), std::back_inserter(lines));
    list_.updateScrollView({520, 34}, std::move(lines),
                           [this](engine::Node& line, const atlantisActivityRead::PointRule& rule) { fill(line, rule); });
}

// Sets each part either way, so nothing remains of what the cell showed before.
void atlantisPointHelpView::fill(engine::Node& line, const atlantisActivityRead::PointRule& rule) const {
    part(line, "Node_Title").setVisible(rule.isTitle);
    part(line, "Node_Param").setVisible(!rule.isTitle);
    part(line, "Image_2").setVisible(rule.isBgVisit);
    part<Text>(line, "Text_Title").setText(rule.titleStr);
    part<Text>(line, "Text_Modulus").setText(rule.paramStr);
    // A value of 0 is still written as a number; only a missing value leaves the column empty.
    part<Text>(line, "Text_Param").setText(rule.value ? formatnumberthousands(*rule.value) : "");
}
