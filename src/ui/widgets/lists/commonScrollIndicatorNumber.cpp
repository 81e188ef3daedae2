/*
 * Shows one dot per page and lights the current one. The first dot comes from the layout;
 * initData() clones it until there are enough and hides the surplus, so the number of dots kept
 * never falls.
 */
#include "ui/widgets/lists/commonScrollIndicatorNumber.h"

#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonScrollIndicatorNumber)

commonScrollIndicatorNumber::commonScrollIndicatorNumber(engine::Body body)
    : baseView(furnished(std::move(body), "commonScrollIndicatorNumber")) {
    dots_.push_back(&child("Node_single"));
}

void commonScrollIndicatorNumber::open(const engine::Value& record) {
    constexpr int mostDots = 100;
    // The limit stands before initData(), which makes a node for each page.
    if (record.value("count", 0) > mostDots) return refuseRecord("too many pages");
    initData({record.value("count", 5), float(record.value("intervalWidth", 10.0)), record.value("begin", 1)});
}

void commonScrollIndicatorNumber::initData(const Pages& pages) {
    while (int(dots_.size()) < pages.count) node().add(dots_.emplace_back(dots_.front()->clone()));
    for (int i = 0; i < int(dots_.size()); ++i) dots_[size_t(i)]->setVisible(pages.count > 1 && i < pages.count);
    VeskDToCenter(node(), pages.intervalWidth, VeskDFIsRA(), true);
    setCurLight(pages.begin);
}

void commonScrollIndicatorNumber::setCurLight(int page) {
    // A page outside the dots, such as 0, lights none.
    for (int i = 0; i < int(dots_.size()); ++i) engine::part(*dots_[size_t(i)], "Image_light").setVisible(i + 1 == page);
}
