#include "screens/alliance/science/allianceScienceMenuSingle.h"

#include <fmt/format.h>

#include "base/text/i18n.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/science/allianceScience.h"
#include "state/alliance/science/sciences.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(allianceScienceMenuSingle)

allianceScienceMenuSingle::allianceScienceMenuSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceScienceMenuSingle")) {}

void allianceScienceMenuSingle::open(const engine::Value&) { initData({.kind = ScienceCategory::Kind::Recommend}, true); }

void allianceScienceMenuSingle::initData(const ScienceCategory& category, bool isLaunched) {
    using enum ScienceCategory::Kind;
    mark_.setVisible(category.kind == Recommend);
    badge_.setVisible(category.kind != Recommend);
    showPreview(category);
    number_.setText(category.kind == Recommend ? "" : std::to_string(category.index));
    if (category.kind == Recommend)
        caption_.setText(i18n("alliance_text_01") + fmt::format(" ({}/{})", category.data.size(), AllianceSciences::mostRecommended));
    else if (category.kind == Open) caption_.setText("");
    else
        caption_.setText(i18n("common_text_278", {{"cur", VeskDGetCtrl<allianceScience>().getCurSciTotalLv()}, {"need", category.needLv}}));
    showFoldArrow(arrow_, isLaunched);
}

/// What an open group holds, in small.
void allianceScienceMenuSingle::showPreview(const ScienceCategory& category) {
    const auto& icons = child("Node_group").children();
    for (size_t i = 0; i < icons.size(); ++i) {
        icons[i]->setVisible(category.kind == ScienceCategory::Kind::Open && i < category.data.size());
        if (icons[i]->visible()) static_cast<engine::Image&>(*icons[i]).setFrame(allianceDesRead::getScienceIcon(category.data[i].id));
    }
}

void allianceScienceMenuSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(touch_, std::move(tapped)); }
