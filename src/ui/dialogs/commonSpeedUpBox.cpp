#include "ui/dialogs/commonSpeedUpBox.h"

#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/prices.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/dialogs/dialogOptions.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(commonSpeedUpBox)

commonSpeedUpBox::commonSpeedUpBox()
    : touchBaseView("commonSpeedUpBox"), labelTime(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_speedUp"));
    btnSpeedUp.getBtnInstance().onClick([this] { btnClickCallBack(); });
    labelTime.setTimeUpdateListener([this](double) { openTimeUp(1); });
    labelTime.setTimeEndListener([this] { buildTimerEnd(); });
    setCloseCallBack([this](int) { exitView(MSGBOX_CALLBACK_CANCEL); });
}

void commonSpeedUpBox::open(const engine::Value& record) {
    const int64_t type = record.value("qtype", int64_t{gQueueTypeDef::free_build_queue}), seconds = 5400;
    initData({.data = VeskDGetCtrl<queueCtrl>().queryQueue(type).value_or(
                  Queue{.qtype = type, .totaltime = seconds, .endTime = serverTime() + seconds})});
}

void commonSpeedUpBox::initData(SpeedUpData data) {
    data_ = std::move(data);
    tableQueueData = data_.data;
    isOwnQueue_ = tableQueueData && VeskDGetCtrl<queueCtrl>().queryQueue(tableQueueData->qtype);
    std::string question = i18n("common_text_speedUpAsk");
    if (tableQueueData && queueCtrl::isTooLate(*tableQueueData, 0)) question = worldMapDefine::withFreeHealing(question);
    message_.setMarkup(data_.msg.pieces().empty() ? engine::Markup(question) : data_.msg);
    const std::string& title = data_.tableArgv.speedUpName;
    btnSpeedUp.initData({.title = title.empty() ? i18n("common_text_426") : title, .gold = price()});
    labelTime.beginTimeNode([this] { return secondsLeft(); });
    openTimeUp(0);
}

/// It may have been shortened meanwhile, or finished by the alliance's help.
Queue commonSpeedUpBox::asItRuns() const {
    if (const auto running = VeskDGetCtrl<queueCtrl>().queryQueue(tableQueueData->qtype)) return *running;
    Queue queue = *tableQueueData;
    if (isOwnQueue_) queue.endTime = serverTime();
    return queue;
}

double commonSpeedUpBox::secondsLeft() const {
    if (data_.tableArgv.timeHandler) return data_.tableArgv.timeHandler();
    return tableQueueData ? double(asItRuns().remaining()) : 0;
}

int64_t commonSpeedUpBox::price() const {
    using enum serviceFunctions::GoldWork;
    const SpeedUpOptions& options = data_.tableArgv;
    if (options.isBySelf && tableQueueData) return queueCtrl::getSpeedUpGold(asItRuns());
    return serviceFunctions::timeConvertToGold(secondsLeft(), options.isAllianceTech      ? AllianceTech
                                                              : options.isMaterialFactory ? MaterialFactory
                                                                                          : Any);
}

void commonSpeedUpBox::openTimeUp(float) {
    btnSpeedUp.showPrice(price());
    const double total = tableQueueData ? double(tableQueueData->ottime.value_or(tableQueueData->totaltime)) : 0;
    bar_.setVisible(total > 0);
    if (total > 0) bar_.setPercent(float(100 * (1 - secondsLeft() / total)));
}

void commonSpeedUpBox::buildTimerEnd() {
    closePanel();
    exitView(MSGBOX_CALLBACK_TIME_END);
}

void commonSpeedUpBox::btnClickCallBack() {
    VeskDPlaySound();
    const int64_t gold = price();
    if (!VeskDEnoughGold(gold)) return;
    btnSpeedUp.setGoldText(gold);
    if (data_.tableArgv.isBySelf && tableQueueData && !endsForNothing(asItRuns()))
        VeskDGetCtrl<queueCtrl>().speedUpQueueReq(tableQueueData->qtype, SPEEDUP_TYPE::GOLD);
    labelTime.endTime();
    closePanel();
    exitView(MSGBOX_CALLBACK_SPEEDUP);
}

void commonSpeedUpBox::exitView(int code) { std::exchange(data_.handle, {})(code, btnSpeedUp.getGoldValue()); }

engine::Ref<commonSpeedUpBox> VeskDShowSpeedUpBox(const Queue& queue, engine::Fn<int, int64_t> handle, const engine::Markup& msg,
                                                  const SpeedUpOptions& options) {
    auto box = engine::create<commonSpeedUpBox>();
    box->initData({msg, std::move(handle), queue, options});
    box->show();
    return box;
}
