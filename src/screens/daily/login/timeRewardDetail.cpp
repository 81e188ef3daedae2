#include "screens/daily/login/timeRewardDetail.h"

#include "base/constants/queueTypeDef.h"
#include "base/text/i18n.h"
#include "state/daily/timeRewardCtrl.h"
#include "state/descriptions/publicRead.h"
#include "state/queues/queueCtrl.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(timeRewardDetail)

timeRewardDetail::timeRewardDetail() : touchBaseView("timeRewardDetail") {
    setBackGround(255 / 2.f);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("daily_text_cargo"));
    claim_.onClick([this] {
        VeskDPlaySound("uicontrol", 40);
        VeskDGetCtrl<timeRewardCtrl>().receiveReward();
        closePanel();
    });
}

void timeRewardDetail::open(const engine::Value&) {
    const auto reward = VeskDGetCtrl<timeRewardCtrl>().getTimeRewardData();
    if (!reward) return refuseRecord("no timed reward has begun");
    initData({reward->itemID, reward->num, reward->isReceive});
}

void timeRewardDetail::initData(const Data& data) {
    child<engine::Text>("Text_name").setText(i18n("common_text_938", {{"name", publicRead::getName(data.itemID)}, {"num", data.num}}));
    child<engine::Text>("Text_detail").setText(publicRead::getDes(data.itemID));
    child<engine::Image>("Image_item").setFrame(publicRead::getIcon(data.itemID));
    child<engine::Image>("Image_quality").setFrame(publicRead::getBg(data.itemID));
    if (data.isCanGetReward == timeRewardCtrl::counting) checkTime();
}

void timeRewardDetail::checkTime() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::time_reward);
    showClaim(!queue);
    if (!queue) return;
    timerLabel& time = VeskDCreateTimerLabel(time_);
    time.setTimeLast([](const std::string& left, double) { return i18n("common_text_698") + "\n" + left; });
    time.setTimeEndListener([this] { showClaim(true); });
    time.beginTime(double(queue->remaining()));
}

void timeRewardDetail::showClaim(bool isThere) {
    time_.setVisible(!isThere);
    claim_.setVisible(isThere);
}
