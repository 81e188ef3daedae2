#include "ui/dialogs/commonQuickUseView.h"

#include "base/text/i18n.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "ui/follow.h"
#include "ui/itemUse.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(commonQuickUseView)

static int64_t held(ItemId item) { return VeskDGetCtrl<backpackCtrl>().getItemCount(item); }
static bool isSold(ItemId item) { return VeskDGetCtrl<shopCtrl>().getShopItemByItemID(item).has_value(); }

commonQuickUseView::commonQuickUseView() : touchBaseView("commonQuickUseView") {
    use_.setTitle(i18n("common_text_314"));
    buy_.setTitle(i18n("Secret_explore_text_14"));
    use_.onClick([this] { use(); });
    buy_.onClick([this] { buy(); });
    VeskDFollow(
        id(), [this] { return itemLogic::getIdleReason(item_); }, [this] { refresh(); });
}

bool commonQuickUseView::offers(ItemId itemID) { return isSold(itemID) || (backpackltCtrl::canUse(itemID) && held(itemID) > 0); }

void commonQuickUseView::open(const engine::Value& record) {
    initData(record.value("itemID", ItemId{300103}), record.value("count", int64_t{3}));
}

void commonQuickUseView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {
        if (!backpackltCtrl::canUse(item_) && held(item_) >= enough_) closePanel();
        else refresh();
    });
}

void commonQuickUseView::initData(ItemId itemID, int64_t needed) {
    item_ = itemID, needed_ = needed, enough_ = held(itemID) + needed;
    const bool isForUse = backpackltCtrl::canUse(itemID);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(isForUse ? "common_text_314" : "common_text_337"));
    for (engine::Node* part : {&slider_.node(), static_cast<engine::Node*>(&use_)}) part->setVisible(isForUse);
    if (!isForUse) {
        constexpr float betweenButtonAndSlider = 120, sliderRow = 102;
        buy_.setPosition({(buy_.position().x + use_.position().x) / 2, commonPopBox::buttonsY});
        stretchAt(betweenButtonAndSlider, -sliderRow);
    }
    picture_.initData({itemID});
    name_.setText(publicRead::getName(itemID));
    refresh();
}

void commonQuickUseView::refresh() {
    const int64_t own = held(item_);
    const bool usable = own > 0 && backpackltCtrl::canUse(item_);
    count_.setText(i18n("common_text_owned", {{"count", own}}));
    slider_.initData({.maxValue = double(own), .minValue = 1, .curValue = double(std::min(own, needed_))});
    setUsable(use_, usable);
    if (usable) itemLogic::offer(use_, count_, itemLogic::getIdleReason(item_), colours::cardMissing);
    buy_.setVisible(isSold(item_));
}

void commonQuickUseView::use() {
    VeskDPlaySound();
    using_.ask([this] { VeskDGetCtrl<backpackCtrl>().reqUseItem(item_, slider_.getSliderCurValue()); },
               [this](bool accepted) {
                   VeskDCloseLoading(&node());
                   if (accepted) closePanel();
               });
    if (using_.isOpen()) VeskDShowLoading(&node());
}

void commonQuickUseView::buy() {
    VeskDPlaySound();
    VeskDOpenPanel("shopSingleBuy", {{"itemID", item_}, {"count", needed_}});
}
