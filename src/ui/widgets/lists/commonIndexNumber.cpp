/*
 * Shows a place among many pages with at most 13 dots and one light. initData() lays out the dots
 * and forgets the old light. With 13 pages or more, setCurLight() goes by the direction since the
 * last page, so a jump moves the light by at most one dot unless it lands on the first or last
 * page.
 */
#include "ui/widgets/lists/commonIndexNumber.h"

#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonIndexNumber)

static constexpr int most = 13, small = 3;                    // dots, and how many at each end shrink
static constexpr int first = small + 1, last = most - small;  // between these the light waits while the pages pass

commonIndexNumber::commonIndexNumber(engine::Body body) : baseView(furnished(std::move(body), "commonIndexNumber")) {
    dots_.push_back(&child("Image_bg"));
    while (dots_.size() < most) dots_.push_back(&row_.add(dots_.front()->clone()));
    initData({});
}

void commonIndexNumber::initData(const Pages& pages) {
    pages_ = pages;
    const int shown = std::min(pages.count, most);
    for (int i = 0; i < most; ++i) {
        // With all 13 shown, the scales run 0.25, 0.5, 0.75, 1 from either end.
        const int fromEnd = std::min(i, most - 1 - i) + 1;
        dots_[size_t(i)]->setVisible(i < shown);
        dots_[size_t(i)]->setScale(shown == most ? std::min(1.f, float(fromEnd) / (small + 1)) : 1);
    }
    VeskDToCenter(row_, pages.intervalWidth, VeskDFIsRA(), true);
    // 0 means no dot yet, so setCurLight() finds one from the page alone.
    current_ = pages.begin, lit_ = 0;
    setCurLight(pages.begin);
}

void commonIndexNumber::setCurLight(int page) {
    const int count = pages_.count, before = std::exchange(current_, page);
    // Of 30 pages, going forward: page 10 lights dot 10, which stays lit up to page 27; pages 28
    // and 29 light dots 11 and 12. Page 30 sets lit_ to 30, which setLightPoint() clamps to 13.
    if (page == 1 || page == count || count < most) lit_ = page;
    else if (page > before) lit_ = before >= last && before < count - small ? std::min(lit_ + 1, last) : lit_ + 1;
    else if (page < before) lit_ = before > first && before < count - 8 ? std::max(lit_ - 1, first) : lit_ - 1;
    else if (!lit_) lit_ = page <= last ? page : page >= count - 9 ? most - (count - page) : 7;
    setLightPoint();
}

void commonIndexNumber::setLightPoint() {
    lit_ = std::clamp(lit_, 1, most);
    const engine::Node& dot = *dots_[size_t(lit_) - 1];
    light_.setPosition({dot.position().x, light_.position().y});
    light_.setScale(dot.scale());
}
