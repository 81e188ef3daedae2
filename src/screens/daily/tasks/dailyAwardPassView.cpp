#include "screens/daily/tasks/dailyAwardPassView.h"

#include "base/constants/wholeDefineTask.h"
#include "base/text/i18n.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/daily/everydayTaskRead.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/periods.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(dailyAwardPassView)

dailyAwardPassView::dailyAwardPassView() : touchBaseView("dailyAwardPassView") {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("Actpass_text_01"));
    frame.showCard();
    use_.getBtnInstance().onClick([this] { confirm(); });
}

void dailyAwardPassView::open(const engine::Value& record) {
    const auto task = VeskDGetCtrl<everydayTaskCtrl>().getEventInfoByTaskID(record.value("taskType", gEverydayTaskType::COLLECT_FOOD));
    if (!task.isCanPass) return refuseRecord("no task that can be passed");
    askFor(task.type, int64_t{task.passNum} * (task.limitTime - task.count));
}

void dailyAwardPassView::askFor(int taskType, int64_t needNum) {
    const int64_t have = ownCount(everydayTaskRead::fastPass), missing = needNum - have;
    if (missing <= 0)
        return initData(i18n("Actpass_text_05", {{"num", needNum}}),
                        {.gold = needNum, .title = "Actpass_text_04", .icon = passIcon, .taskType = taskType}, true);
    const int64_t gold = missing * shopltCtrl::getPrice(everydayTaskRead::fastPassGood);
    initData(i18n("Actpass_text_08", {{"num", have}, {"count", missing}}),
             {.gold = gold, .title = "common_text_4436", .checkGold = true, .taskType = taskType});
}

void dailyAwardPassView::initData(const std::string& message, const Param& param, bool isEnough) {
    param_ = param;
    isEnough_ = isEnough;
    child<engine::Text>("Text_message").setText(message);
    use_.initData({.title = i18n(param.title), .gold = param.gold, .icon = param.icon});
    use_.setTitleFontSize(titleSize);
    if (param.checkGold) use_.checkEnoughGold(param.gold);
    // After midnight the task has begun anew, and would cost more than was asked.
    onlyWhile([day = numberOf(Period::Day, serverTime())] { return numberOf(Period::Day, serverTime()) == day; }, "daily_text_newDay");
    onlyWhile([type = param.taskType] { return !VeskDGetCtrl<everydayTaskCtrl>().isTaskCompleted(type); }, "Actpass_text_07");
}

void dailyAwardPassView::confirm() {
    VeskDPlaySound();
    if (closesAsEnded()) return;
    closePanel();
    if (!isEnough_ && !VeskDEnoughGold(param_.gold)) return;
    VeskDGetCtrl<everydayTaskCtrl>().sendUseFastPassMsg(param_.taskType,
                                                        isEnough_ ? std::nullopt : std::optional(everydayTaskRead::fastPassGood));
}
