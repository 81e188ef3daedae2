#include "ui/widgets/queueBlock.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/records/items.h"
#include "base/text/i18n.h"
#include "state/queues/queueCtrl.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(queueBlock)

queueBlock::queueBlock(engine::Body body)
    : baseView(furnished(std::move(body), "queueBlock")), time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    gold_.setColor(gBtnColorDef::YELLOW);
    gold_.setBtnSize(gold_.node().size());
    gold_.setTitleStr(i18n("queue_text_finish"));
    tools_.setTitle(i18n("queue_text_items"));
    gold_.getBtnInstance().onClick([this] { speedUpWithGold(); });
    tools_.onClick([this] { speedUpWithItems(); });
    time_.setTimeLast([this](const std::string& time, double left) {
        const double total = double(queue_.ottime.value_or(queue_.totaltime));
        bar_.setPercent(total > 0 ? float(100 * (total - left) / total) : 100);
        gold_.showPrice(queueCtrl::getSpeedUpGold(queue_));
        return time;
    });
    time_.setTimeEndListener([this] { ended_(); });
}

void queueBlock::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { arrange(); });
    VeskDAddMessage<MESSAGE_ITEM_SPEED_UP_BACK>(this, [this](auto& back) {
        if (back.qtype != queue_.qtype) return;
        if (const auto running = VeskDGetCtrl<queueCtrl>().queryQueue(queue_.qtype)) return initData(*running);
        stop();
        spedUp_();
    });
}

void queueBlock::initData(const Queue& queue) {
    queue_ = queue;
    arrange();
    time_.beginTimeNode([queue] { return double(queue.remaining()); });
}
void queueBlock::stop() {
    time_.removeTime();
    queue_ = {};
}

void queueBlock::setForbidden(bool forbidden) {
    forbidden_ = forbidden;
    arrange();
}
engine::Button& queueBlock::goldButton() const { return gold_.getBtnInstance(); }

void queueBlock::arrange() {
    const bool hasTools = hasSpeedUpItems(queue_.qtype);
    const float middle = node().size().w / 2;
    tools_.setVisible(hasTools);
    gold_.node().setPosition({hasTools ? 2 * middle - tools_.position().x : middle, tools_.position().y});
    for (engine::Button* button : {&gold_.getBtnInstance(), &tools_}) {
        setUsable(*button, !forbidden_);
    }
}

void queueBlock::speedUpWithGold() {
    VeskDPlaySound();
    VeskDShowSpeedUpBox(queue_, {}, i18n("common_text_765"));
}

void queueBlock::speedUpWithItems() {
    VeskDPlaySound();
    openSpeedUpItems(queue_.qtype);
}
