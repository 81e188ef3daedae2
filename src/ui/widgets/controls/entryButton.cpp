#include "ui/widgets/controls/entryButton.h"

#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/widgets/timerLabel.h"

void showEntry(engine::Button& enter, std::string_view title, std::optional<int64_t> opens, engine::Fn<> waited) {
    timerLabel& wait = VeskDCreateTimerLabel(enter.title());
    const auto open = [&enter, title = i18n(title)] {
        enter.setTitle(title);
        setUsable(enter, true);
    };
    if (!opens || *opens <= serverTime()) {
        open();
        return enter.setBright(opens.has_value());
    }
    setUsable(enter, false);
    wait.setTimeLast([](const std::string& time, double) { return i18n("common_text_enterIn", {{"time", time}}); });
    wait.setTimeEndListener([open, waited = std::move(waited)] {
        open();
        waited();
    });
    wait.beginTime(double(*opens - serverTime()));
}

bool tellReturn(std::optional<int64_t> opens) {
    const int64_t left = opens.value_or(0) - serverTime();
    if (left > 0) VeskDShowMsgTip(i18n("common_text_backIn", {{"time", VeskDConvertSecondToString(double(left))}}));
    return left > 0;
}
