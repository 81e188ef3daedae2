#include "app/game/buildView/dailyLoginView/timeTip.h"

#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/constdef/queueTypeDef.h"
#include "app/game/buildView/dailyLoginView/timeRewardDetail.h"
#include "app/game/commonUIWidget/timerLabel.h"
#include "app/game/viewClass.h"
#include "app/records/mainCity.h"
#include "engine/input/touch.h"
#include "state/queues/queueCtrl.h"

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
