#include "screens/daily/login/timeTip.h"

#include "base/constants/queueTypeDef.h"
#include "base/records/mainCity.h"
#include "engine/input/touch.h"
#include "screens/daily/login/timeRewardDetail.h"
#include "state/queues/queueCtrl.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(timeTip)

timeTip::timeTip(engine::Body layout) : baseView(std::move(layout)) {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::time_reward);
    node().setAnchor({0.5f, 0.5f});
    node().setVisible(queue.has_value());
    if (!queue) return;
    timerLabel& time = VeskDCreateTimerLabel(child<engine::Text>("Text_time"));
    time.setTimeEndListener([] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_DELETE_MATOU_TIP{}); });
    time.beginTime(double(queue->remaining()));
    engine::onTap(node(), [](engine::Touch&) {
        VeskDPlaySound();
        VeskDOpenPanel("timeRewardDetail");
    });
}
