/*
 * Lets a developer choose a count for one item on a slider, then requests that many or hands the
 * count to a caller. open() leads to initData, which shows the item and sets the default limits;
 * initSubmitData and setHandle adjust the panel after that. asked_ holds the requested count and
 * ties the success message to this panel.
 */
#include "screens/developer/cheatItemGetView.h"

#include "base/constants/gameIDDef.h"
#include "base/records/player.h"
#include "engine/object/value.h"
#include "state/descriptions/publicRead.h"
#include "state/developer/cheatCtrl.h"
#include "ui/animations/animationGainItem.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(cheatItemGetView)

cheatItemGetView::cheatItemGetView() : touchBaseView("cheatItemGetView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").hideTitle();
    get_.setTitle("来一波");
    get_.onClick([this] { btnClickCallBack(); });
}

void cheatItemGetView::open(const engine::Value& record) { initData(record.value("id", gIDDef::GOLD)); }
bool cheatItemGetView::judgeShowPanelPower() const { return cheatCtrl::mayCheat() && touchBaseView::judgeShowPanelPower(); }

void cheatItemGetView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHEAT_ADDITEM_SUCCESS>(this, [this](auto&) {
        // The same message also answers grants made from the console's own row. asked_ is 0 until
        // this panel has asked, so those do not close it.
        if (!asked_) return;
        VeskDPopGainItem(itemId_, asked_);
        closePanel();
    });
}

void cheatItemGetView::initData(ItemId itemId) {
    itemId_ = itemId;
    name_.setText(publicRead::getName(itemId));
    tile_.setFrame(publicRead::getBg(itemId));
    icon_.setFrame(publicRead::getIcon(itemId));
    // Puts the limits back to 1 and 999,999, so a caller's own initSubmitData has to follow
    // initData.
    initSubmitData({});
}

void cheatItemGetView::initSubmitData(const SubmitData& data) {
    // Missing texts leave the present ones, but the slider is set on each call: limits left out
    // fall back to their defaults.
    if (data.btnText) get_.setTitle(*data.btnText);
    if (data.msg) tip_.setText(*data.msg);
    slider_.initData({.maxValue = double(data.maxValue), .minValue = double(data.minValue), .curValue = double(data.curValue)});
    denominator_.setText("/" + std::to_string(data.maxValue));
}

/// A refused grant leaves it open: the count may be changed and asked for again.
void cheatItemGetView::btnClickCallBack() {
    VeskDPlaySound();
    const int64_t count = slider_.getSliderCurValue();
    // With a handle nothing is requested here; what becomes of the count is up to the caller.
    if (handle_) {
        handle_(count);
        return closePanel();
    }
    // Set before the request goes out, so that the listener recognises the answer.
    asked_ = count;
    VeskDShowLoading(&node());  // takes a second tap, until the answer comes or is lost
    // The second function forgets the count, so that a later success message for another grant is
    // not taken for this one.
    askOr([=, this] { VeskDGetCtrl<cheatCtrl>().reqAddGameItem({{itemId_, count}}); }, [this] { asked_ = 0; });
}
