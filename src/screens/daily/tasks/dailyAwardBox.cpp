#include "screens/daily/tasks/dailyAwardBox.h"

#include "base/text/colours.h"
#include "screens/daily/tasks/dailyAwardBoxDetail.h"
#include "state/daily/everydayTaskCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(dailyAwardBox)

DailyBox DailyBox::ofToday(int index) {
    const auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    return {ctrl.getGoalArray().at(size_t(index - 1)), ctrl.calCurPoint(), index, ctrl.isReceiveNormalReward(index)};
}

dailyAwardBox::dailyAwardBox(engine::Body body) : baseView(furnished(std::move(body), "dailyAwardBox")) {
    button_.onClick([this] { tapped(); });
}

void dailyAwardBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_DAILYAWARD_REVEIVE_NORMAL>(this, [this](auto&) { VeskDCloseLoading(&button_); });
}

void dailyAwardBox::initWithData(const DailyBox& box) {
    box_ = box;
    goal_.setText(std::to_string(box.goal));
    goal_.setColour(box.isReached() ? COLOR3::GREEN : COLOR3::WHITE);
    button_.setFrames(box.isReceived ? "chest_mrhy_04.png" : "chest_mrhy_03.png");
    if (!box.isReached() || box.isReceived) glow_.removeChildren();
    else if (glow_.children().empty()) glow_.add(VeskDCreatAnimation("animationDASAct"));
}

void dailyAwardBox::tapped() {
    VeskDPlaySound();
    if (box_.isReached() && !box_.isReceived) {
        VeskDShowLoading(&button_);
        return VeskDGetCtrl<everydayTaskCtrl>().sendReceiveNormalMsg(box_.index);
    }
    const auto detail = engine::create<dailyAwardBoxDetail>();
    detail->initWithData(box_);
    detail->show();
}
