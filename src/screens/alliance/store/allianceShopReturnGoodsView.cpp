/*
 * Turns the shared store dialog into one for giving goods back. It hides the price, and the notice
 * tells instead what the chosen count will bring in; the base runs the slider and the button and
 * calls back into payGoldChange() and send().
 */
#include "screens/alliance/store/allianceShopReturnGoodsView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/store/allianceStore.h"
#include "state/descriptions/itemDesRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceShopReturnGoodsView)

allianceShopReturnGoodsView::allianceShopReturnGoodsView() {
    price_.setVisible(false);
    fitPart(child("Node_pay"), 0);
    button_.setTitle(i18n("alliance_store_returns_button"));
    // The style is copied and set again with another size, which leaves its other properties as
    // they were.
    engine::TextStyle title = button_.title().style();
    title.size = 22;
    button_.title().setStyle(title);
    // A fixed height, set before showGoods() measures the notice to make room for it.
    notice_.setSize({notice_.size().w, 56});
}

void allianceShopReturnGoodsView::open(const engine::Value&) { initData({allianceltCtrl::goods().front().item, 4}); }

void allianceShopReturnGoodsView::initData(const AllianceGood& good) {
    item_ = good.itemID;
    // A good without a count can be given back one at a time.
    showGoods(good.itemID, good.itemCount.value_or(1));
}

void allianceShopReturnGoodsView::payGoldChange(int64_t count) {
    notice_.setText(i18n("alliance_store_returns_description_1", {{"var1", count},
                                                                  {"var2", itemDesRead::getName(item_)},
                                                                  {"var3", count * allianceltCtrl::scoreForReturning(item_)},
                                                                  {"var4", i18n("common_text_032")}}));
}

void allianceShopReturnGoodsView::send() {
    // A count of 0 sends nothing, though the base still closes the panel.
    if (count_ > 0) VeskDGetCtrl<allianceStore>().reqReturnGoods(item_, count_);
}
