/*
 * Lets the player spend speed-up items on the running dig. initData() reads the dig, the queue and
 * the items held, starts the countdown and sets the range of the slider. A use goes out through
 * use(), and the answer comes back as a message to answered(), which tells the other views to
 * refresh, then closes the box or fills it again for a further use.
 */
#include "screens/fountain/endlessTreasure/endlessTreasureSpeedUpBox.h"

#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/activities.h"
#include "base/records/items.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "state/fountain/endlessTreasureRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(endlessTreasureSpeedUpBox)

using gQueueTypeDef::endless_treasure_queue;

namespace {
constexpr ItemId speedUpItem = endlessTreasureCtrl::speedUpItem;
int64_t heldSpeedUps() { return VeskDGetCtrl<backpackCtrl>().getItemCount(speedUpItem); }
int64_t secondsOfSpeedUp() { return backpackltCtrl::getResult(speedUpItem).front().count; }
}  // namespace

endlessTreasureSpeedUpBox::endlessTreasureSpeedUpBox() : touchBaseView("endlessTreasureSpeedUpBox") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("endless_treasures_text_03"));
    child<engine::Text>("Text_des").setText(i18n("common_text_772"));
    auto& use = child<engine::Button>("Button_use");
    use.setTitle(i18n("common_text_314"));
    use.onClick([this] { btnUseClick(); });
    slider_.setSliderCallBack([this](int64_t count) { updateUseCount(count); });
    initData();
}

void endlessTreasureSpeedUpBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_SPEED_UP_BACK>(this, [this](auto& change) {
        // The message concerns speed-ups of any queue, so those for other queues are passed over.
        if (change.qtype == endless_treasure_queue) answered();
    });
}

void endlessTreasureSpeedUpBox::answered() {
    VeskDCloseLoading(&node());
    // Sent before the checks below, so the views behind are refreshed even when this box closes at
    // once.
    VeskDSendMessage(MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH{});
    if (!data_) return close();  // nothing was dug for, so it wasn't asked here
    showMsgTip();
    const auto running = VeskDGetCtrl<endlessTreasureCtrl>().getDigTreasureInfo();
    const bool isOver = !running || running->slot != data_->slot;  // the next one may have begun
    // It closes after a use that was confirmed as finishing the dig, when that dig no longer runs,
    // or when no item is left. Otherwise more can be used, with a new range.
    if (isColse_ || isOver || heldSpeedUps() < 1) return close();
    initData();
}

void endlessTreasureSpeedUpBox::showMsgTip() const {
    VeskDShowMsgTip(i18n("endless_treasures_text_12", {{"name", endlessTreasureRead::getTreasureName(data_->data.tID)},
                                                       {"time", VeskDConvertSecondToString(double(spTime_))}}));
}

void endlessTreasureSpeedUpBox::initData() {
    data_ = VeskDGetCtrl<endlessTreasureCtrl>().getDigTreasureInfo();
    const int64_t held = heldSpeedUps(), each = secondsOfSpeedUp();
    widget<commonItems>("CCS_commonItems_item").initData({speedUpItem, held});
    queue_ = VeskDGetCtrl<queueCtrl>().queryQueue(endless_treasure_queue);
    // A queue that has run over its end, or none at all, counts as 0 s left, so the division below
    // never starts from a negative number.
    const int64_t left = queue_ ? std::max<int64_t>(0, queue_->remaining()) : 0;

    timerLabel& countdown = VeskDCreateTimerLabel(child<engine::Text>("Text_timer"));
    countdown.setString(VeskDConvertSecondToString(0));
    if (queue_) {
        // The bar gets the time already passed: of 600 s with 150 s left it shows 450.
        const auto show = [this, total = double(queue_->totaltime)](double rest) { bar_.setProgressDate({total, total - rest}); };
        show(double(left));
        countdown.setTimeUpdateListener(show);
        countdown.setTimeEndListener([this] { close(); });
        countdown.beginTimeNode([ends = queue_->endTime] { return double(ends - serverTime()); });
    }
    // One more than fit in may be used, to finish the dig.
    const int64_t fits = left / each, most = std::min({fits + 1, held, backpackltCtrl::getUseMax(speedUpItem).value_or(held)});
    // With 700 s left, 300 s apiece and 5 held, 2 fit in whole, so 2 are suggested and up to 3
    // allowed if the item's own limit permits. With 100 s left none fits, yet 1 is still
    // suggested.
    suggested_ = std::max<int64_t>(1, std::min(held, fits));
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = double(suggested_)});
}

void endlessTreasureSpeedUpBox::updateUseCount(int64_t count) {
    speedTime_.setText(i18n("common_text_1161", {{"time", VeskDConvertSecondToString(double(count * secondsOfSpeedUp()))}}));
}

void endlessTreasureSpeedUpBox::btnUseClick() {
    VeskDPlaySound();
    const int64_t count = slider_.getSliderCurValue();
    if (!queue_ || count < 1) return;
    isColse_ = false;
    // Up to the suggested number it is used at once. Beyond that, part of the last item's time
    // would be lost, so the player is asked first.
    if (count <= suggested_) return use(count);
    VeskDShowMsgBox(i18n("common_text_1435"), i18n("common_text_204"), {},
                    [box = engine::WeakRef(this), count](int answer, commonPromptBox&) {
                        // The box closes by itself when the countdown ends, which can happen while
                        // the question is open; a yes is then dropped.
                        if (answer != MSGBOX_CALLBACK_YES || !box.get()) return;
                        box.get()->isColse_ = true;
                        box.get()->use(count);
                    });
}

void endlessTreasureSpeedUpBox::use(int64_t count) {
    VeskDShowLoading(&node());  // used twice, they might hasten the next dig
    // Noted before the request, since showMsgTip() reads it once the answer arrives and the slider
    // may have moved by then.
    spTime_ = count * secondsOfSpeedUp();
    VeskDGetCtrl<queueCtrl>().speedUpQueueReq(endless_treasure_queue, SPEEDUP_TYPE::TOOLS, {{speedUpItem, count}});
}
