#include "ui/widgets/controls/commonGoldSmallBtn.h"

#include "base/text/colours.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(commonGoldSmallBtn)

static constexpr commonGoldBtn::Form smallForm{.layout = "commonGoldSmallBtn",
                                               .button = "Button_small",
                                               .skin = "small",
                                               .rowBelowTop = 20,
                                               .badge = {64, 20},
                                               .price = COLOR3::WHITE};
commonGoldSmallBtn::commonGoldSmallBtn(engine::Body body) : commonGoldBtn(std::move(body), smallForm) {}

void commonGoldSmallBtn::showOwn(const Param& param) {
    icon_.setFrame("icon_hourglass.png");
    icon_.setScale(0.75f);
    timerLabel& timer = VeskDCreateTimerLabel(gold_);
    timer.setTimeLast(param.timeLast);
    timer.setTimeEndListener(param.timeEndListener);
    timer.beginTime(param.time);
    showAmount(gold_.text());
}
