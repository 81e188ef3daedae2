/*
 * Draws a value against its maximum as a filling, a text and, where the layout has one, a mark at
 * the filling's end. The maximum is remembered, so updateData can pass the current value alone.
 */
#include "ui/widgets/commonProgressBar.h"

#include "base/text/i18n.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonProgressBar)

commonProgressBar::commonProgressBar(engine::Body body) : baseView(furnished(std::move(body), "commonProgressBar")) {
    bar_.setSize({node().size().w, bar_.size().h});
    bar_.setPosition({node().size().w / 2, bar_.position().y});
    // The first of these names that the layout has is used.
    for (const char* name : {"Text_time", "Text_leftTime", "Text_timer"})
        if (!text_) text_ = node().find<engine::Text>(name);
    if (text_) text_->setPosition({node().size().w / 2, text_->position().y});
    setProgressDate({});
}

void commonProgressBar::setProgressDate(const ProgressData& data) {
    most_ = data.maxValue;
    // Without a positive maximum the bar is empty and nothing is divided by zero. Only the filling
    // is limited; the text below shows the values as given.
    const double share = most_ > 0 ? std::clamp(data.curValue / most_, 0.0, 1.0) : 0;
    bar_.setPercent(float(share * 100));
    if (text_) text_->setText(i18n("common_text_155", {{"member", int64_t(data.curValue)}, {"total", int64_t(most_)}}));
    if (!mark_) return;
    mark_->setVisible(share > 0);
    const float end = float(share) * bar_.size().w;
    // A bar 200 wide and a quarter full has its end at 50: the mark stands 50 left of the bar's
    // middle, or 50 right of it when filled from the right.
    mark_->setPosition({bar_.position().x + (bar_.fromRight() ? bar_.size().w / 2 - end : end - bar_.size().w / 2), bar_.position().y});
}
