#include "app/game/commonUIWidget/controls/entryButton.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/press.h"
#include "app/game/commonUIWidget/timerLabel.h"
#include "app/records/serverTime.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "engine/widget/widgets.h"

void showEntry(engine::Button& enter, std::string_view title, int64_t opens, engine::Fn<> waited) {
    timerLabel& wait = VeskDCreateTimerLabel(enter.title());
    const auto open = [&enter, title = i18n(title)] {
        enter.setTitle(title);
        setUsable(enter, true);
    };
    if (opens <= serverTime()) return open();
    setUsable(enter, false);
    wait.setTimeLast([](const std::string& time, double) { return i18n("common_text_enterIn", {{"time", time}}); });
    wait.setTimeEndListener([open, waited = std::move(waited)] {
        open();
        waited();
    });
    wait.beginTime(double(opens - serverTime()));
}

bool tellReturn(int64_t opens) {
    const int64_t left = opens - serverTime();
    if (left > 0) VeskDShowMsgTip(i18n("common_text_backIn", {{"time", VeskDConvertSecondToString(double(left))}}));
    return left > 0;
}
