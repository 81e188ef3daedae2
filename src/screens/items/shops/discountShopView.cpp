/*
 * Fills the sale's panel and keeps its countdown running. The constructor sets the texts, places
 * the clock beside its label and starts the timer, whose end shows a tip and closes the panel. The
 * goods are read when the panel is built and again at MESSAGE_ITEM_DISCOUNT_BUY_BACK, both through
 * showGoods().
 */
#include "screens/items/shops/discountShopView.h"

#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/text/language.h"
#include "state/items/limitTimeDiscountShopAPI.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(discountShopView)

discountShopView::discountShopView()
    : basePanel("discountShopView"),
      shelves_(child<engine::VirtualList>("Top_Size_ScrollView_item"), 170),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    auto& title = widget<commonFramTitle>("CCS_commonFramTitle_discount");
    title.setTitleWidthHeight({450, 100});
    title.setTitle(i18n("common_text_3172"));
    widget<commonGoldTop>("CCS_commonGoldTop_gold");
    bindBtnClose();

    auto& notice = child<engine::Text>("Text_notice");
    notice.setText(i18n("common_text_3171", {{"h", 0}}));
    if (engine::language() == "ru") {
        engine::TextStyle style = notice.style();
        style.size = 18;
        notice.setStyle(style);
    }
    auto &label = child<engine::Text>("Text_activityTime"), &time = child<engine::Text>("Text_time");
    auto& clock = child("Image_time");
    label.setText(i18n("common_text_3173"));
    // The offset uses the label's drawn width, so its text must be set first; the time is then
    // placed from the clock's new position.
    clock.setPosition({label.position().x - VeskDFSign(label.drawnSize().w + 15), clock.position().y});
    time.setPosition({clock.position().x - VeskDFSign(20.f), time.position().y});

    time_.setTimeEndListener([this] {
        VeskDShowMsgTip(i18n("common_text_3171", {{"h", 0}}));  // the next sale has begun
        VeskDRemoveAllAfterPanelFromManager(this);
    });
    // The end is fixed once, here. With 90 remaining the timer gets 60 after serverTime() has
    // advanced by 30, and 0 once the end has passed.
    time_.beginTimeNode([ends = serverTime() + VeskDGetCtrl<limitTimeDiscountShopAPI>().getActivityInfo().remaining] {
        return double(std::max<int64_t>(0, ends - serverTime()));
    });
    showGoods();
}

void discountShopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_DISCOUNT_BUY_BACK>(this, [this](auto&) { showGoods(); });
}

/// What is sold out stands last, from behind.
void discountShopView::showGoods() {
    auto goods = VeskDGetCtrl<limitTimeDiscountShopAPI>().getShopItemList();
    // A good without cur counts as 1 and stays in front. With B and D sold out, A B C D becomes A
    // C B D here and A C D B after the reversal.
    const auto soldOut = std::stable_partition(goods.begin(), goods.end(), [](const ShopGood& good) { return good.cur.value_or(1) > 0; });
    std::reverse(soldOut, goods.end());
    shelves_.show(std::move(goods));
}
