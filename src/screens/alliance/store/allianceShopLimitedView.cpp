/*
 * Counts down to the end of a limited sale and closes itself when the time is up. Opening it
 * starts a countdown of one day from the server's present time.
 */
#include "screens/alliance/store/allianceShopLimitedView.h"

#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "state/kingdom/periods.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceShopLimitedView)

allianceShopLimitedView::allianceShopLimitedView()
    : touchBaseView("allianceShopLimitedView"), time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("allianceShop_timeLimitDesc_title"));
    child<engine::Text>("Text_msg").setText(i18n("allianceShop_timeLimitDesc_text"));
}

void allianceShopLimitedView::open(const engine::Value&) { setTime(serverTime() + span::day); }

void allianceShopLimitedView::setTime(int64_t endTime) {
    // The label counts a duration, so the end is turned into seconds left on the server's clock.
    // An end that has passed starts no countdown.
    const int64_t left = endTime - serverTime();
    if (left <= 0) return;
    time_.setTimeLast([](const std::string& time, double) { return i18n("allianceShop_timeLimit_name", {{"var1", time}}); });
    time_.setTimeEndListener([this] { closePanel(); });
    time_.beginTime(double(left));
}
