/*
 * Builds a popup with a row for each category offered and reports the player's choice back to the
 * opener. init() stores the current choice before fill() lays out the rows, because fill()
 * compares with it to decide which row starts marked. A tap moves the mark and selFilterType_
 * only; confirm() then compares that with oriFilterType_ and calls the handler if they differ. The
 * two functions of skinFilters need no panel.
 */
#include "screens/wardrobe/castleFilterView.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/wardrobe/castleSkinRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(castleFilterView)

std::string skinFilters::captionOf(int filter) {
    static constexpr const char* captions[] = {"common_text_635", "recharge_label_011", "complete_text_02", "begging_text_02",
                                               "common_text_2697"};
    // The category's number is itself the index, so the captions must stand in the order of
    // gSkinFilterType; the clamp gives a number out of range the caption at the nearer end.
    return i18n(captions[size_t(std::clamp(filter, gSkinFilterType::ALL, gSkinFilterType::NORMAL))]);
}
bool skinFilters::passes(int quality, int filter) {
    if (filter == gSkinFilterType::ALL) return true;
    if (filter == gSkinFilterType::NORMAL) return quality == gSkinQuality::NONE || quality == gSkinQuality::OHTER;
    // Here a category and its quality share one number, which fill() also relies on when it looks
    // up a row's badge.
    return quality == filter;
}

castleFilterView::castleFilterView() : touchBaseView("castleFilterView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("gem_btn_01"));
    auto& go = child<engine::Button>("btn_go");
    go.setTitle(i18n("common_text_204"));
    onPress(go, [this] { confirm(); });
}

void castleFilterView::open(const engine::Value& record) {
    using namespace gSkinFilterType;
    // No handler is passed on this path, so confirming just closes the panel.
    init({.filterArray = {ALL, LIMIT, HOLIDAY, SUPREME, NORMAL}, .curFilterType = int(record.value("curFilterType", int64_t{ALL}))});
}

void castleFilterView::init(Choice data) {
    // Keeps front() below valid and leaves at least one row.
    if (data.filterArray.empty()) data.filterArray = {gSkinFilterType::ALL};
    selFilterType_ = oriFilterType_ = data.curFilterType.value_or(data.filterArray.front());
    selHandler_ = std::move(data.selHandler);
    for (int place = 0; const int filter : data.filterArray) {
        // The first row is the layout's own panel and later ones are clones of it.
        engine::Node& row = place ? rows_.add(single_.clone()) : single_;
        fill(row, place++, filter);
    }
}

void castleFilterView::fill(engine::Node& row, int place, int filter) {
    constexpr float firstY = 150, pitch = 85;
    row.tag = filter;
    // Rows run downwards: place 0 lies at y 150, place 1 at 65, place 2 at -20.
    row.setPosition({row.position().x, firstY - float(place) * pitch});
    if (auto* caption = row.find<engine::Text>("text_desc")) caption->setText(skinFilters::captionOf(filter));
    const auto* badge = castleSkinRead::getSkinQualityCfg(filter);
    if (auto* icon = row.find<engine::Image>("icon_quality")) {
        icon->setVisible(badge);
        if (badge) icon->setFrame(VeskDFIsRA() ? badge->ar : badge->en);
    }
    if (auto* ground = row.find("Item_Bg")) ground->setVisible(place % 2 == 0);
    // Each row starts unmarked, also one cloned from a first row that already carries the mark.
    if (auto* selected = row.find("img_selected")) selected->setVisible(false);
    if (filter == selFilterType_) mark(row);
    engine::onTap(row, [this, &row](engine::Touch&) {
        if (curSel_ == &row) return;
        mark(row);
        selFilterType_ = int(row.tag);
    });
}

void castleFilterView::mark(engine::Node& row) {
    // The list is evaluated from left to right, so it holds the former row, null at the first
    // call, and then the new one.
    for (engine::Node* each : {std::exchange(curSel_, &row), &row})
        if (engine::Node* selected = each ? each->find("img_selected") : nullptr) selected->setVisible(each == &row);
}

void castleFilterView::confirm() {
    // The handler runs before the panel closes.
    if (selFilterType_ != oriFilterType_ && selHandler_) selHandler_(selFilterType_);
    closePanel();
}
