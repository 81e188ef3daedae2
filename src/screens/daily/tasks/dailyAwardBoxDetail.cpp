#include "screens/daily/tasks/dailyAwardBoxDetail.h"

#include "base/constants/errDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(dailyAwardBoxDetail)

dailyAwardBoxDetail::dailyAwardBoxDetail() : touchBaseView("dailyAwardBoxDetail") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("mail_title_89"));
    pattern_.remove();
    claim_.onClick([this] { claim(); });
}

void dailyAwardBoxDetail::open(const engine::Value& record) {
    const int index = record.value("index", 1);
    if (index < 1 || index > std::ssize(VeskDGetCtrl<everydayTaskCtrl>().getGoalArray())) return refuseRecord("no such box");
    initWithData(DailyBox::ofToday(index));
}

void dailyAwardBoxDetail::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_DAILYAWARD_REVEIVE_NORMAL>(this, [this](auto& answer) {
        VeskDCloseLoading(&claim_);
        if (answer.err == gErrDef::Err_None) closePanel();
    });
    VeskDAddMessage<MESSAGE_UI_DAILYAWARD_REFRESH_VIEW>(this, [this](auto&) { initWithData(DailyBox::ofToday(box_.index)); });
}

void dailyAwardBoxDetail::initWithData(const DailyBox& box) {
    const auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    box_ = box;
    const bool isClaimed = ctrl.isReceiveNormalReward(box.index);
    claim_.setTitle(i18n(!box.isReached() ? "common_text_2139" : isClaimed ? "common_text_1892" : "common_text_854"));
    setUsable(claim_, box.isReached() && !isClaimed);

    auto& list = child("ScrollView_rewards").attach<commonAutoScrollList>();
    list.setSingleCreate([this] { return pattern_.clone(); });
    auto rewards = ctrl.getNormalRewardByIndex(box.index);
    fitList(list.node(), pattern_.size().h * float(rewards.size()));
    list.updateScrollView(pattern_.size(), std::move(rewards), [this](engine::Node& row, const ItemStack& reward) {
        auto& cell = engine::part(row, "CCS_commonItemAward_item").attach<commonItemAward>();
        cell.initData(reward.id);
        cell.setOwnView(node());
        engine::part<engine::Text>(row, "Text_name").setText(publicRead::getName(reward.id));
        engine::part<engine::Text>(row, "Text_count").setText(timesText(reward.count));
        engine::part(row, "Image_stripe").setVisible(row.tag % 2 == 1);  // the second, the fourth
    });
}

void dailyAwardBoxDetail::claim() {
    VeskDPlaySound();
    auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    if (!box_.isReached()) return VeskDShowMsgTip(i18n("common_text_2700"));
    if (ctrl.isReceiveNormalReward(box_.index)) return VeskDShowMsgTip(i18n("common_text_2701"));
    VeskDShowLoading(&claim_);
    ctrl.sendReceiveNormalMsg(box_.index);
}
