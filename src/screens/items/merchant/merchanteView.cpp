#include "screens/items/merchant/merchanteView.h"

#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/items/merchant/merchanteSingle.h"
#include "state/descriptions/publicRead.h"
#include "state/items/storesCtrl.h"
#include "ui/animations/animationGainItem.h"
#include "ui/costs.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonResourcesMenu.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(merchanteView)

merchanteView::merchanteView() : basePanel("merchanteView") {
    isHideCurrentSceneView = true;
    const auto explain = [] { VeskDShowHelpMsgTip(i18n("common_text_443")); };
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_title");
    title.setTitle(i18n("merchant_text_title"));
    title.setBtnHelpClickCallBack(explain);
    bindBtnClose();
    widget<commonResourcesMenu>("Top_CCS_commonResourcesMenu_merchante").setNeedScale(true);
    widget<commonGoldTop>("Top_CCS_commonGoldTop_merchante").updateGold();
    child<engine::Text>("Text_timeTitle").setText(i18n("common_text_439", {{"time", ""}}));
    engine::onTap(recommended_, [explain](engine::Touch&) {
        VeskDPlaySound();
        explain();
    });
    refresh_.onClick([this] { refreshTapped(); });

    for (const StoreOffer& offer : VeskDGetCtrl<storesCtrl>().getShopItemArray()) {
        auto& row = list_.content().add(engine::create<merchanteSingle>());
        row.setFatherClass(*this);
        row.initData(offer);
        rows_.push_back(&row);
    }
    showRecommended();
    showRefreshPrice();
}

void merchanteView::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) {
        constexpr float afterTheCount = 0.3f;
        VeskDDelayCallOnce(
            id(), "prices", [this] { redraw(false); }, afterTheCount);
    });
    VeskDAddMessage<MESSAGE_STORES_PURCHASE>(this, [this](auto& answer) { purchased(answer); });
    VeskDAddMessage<MESSAGE_STORES_REFRESH>(this, [this](auto&) { redraw(true); });
    VeskDAddMessage<MESSAGE_STORES_ALLREFRESH>(this, [this](auto&) { redraw(false); });
}

void merchanteView::showRecommended() {
    constexpr float gap = 20;
    const auto& store = VeskDGetCtrl<storesCtrl>();
    const StoreOffer best = store.getBestShopItem();
    auto& cell = engine::part(recommended_, "CCS_commonItemAward_item").attach<commonItemAward>();
    cell.initData(best.itemId, best.itemNum);
    cell.setOwnView(node());
    cell.setCoolSquare();
    engine::part<engine::Text>(recommended_, "Text_name").setText(publicRead::getName(best.itemId));
    showStruckPrice(engine::part(recommended_, "Node_oldPrice"), best.primeprice);
    auto& price = engine::part<engine::Text>(recommended_, "Text_price");
    price.setText(formatnumberthousands(best.price));
    price.setColour(VeskDEnoughGold(best.price, true) ? COLOR3::YELLOW : COLOR3::RED);

    auto& time = child<engine::Text>("Text_time");
    VeskDCreateTimerLabel(time).beginTime(double(store.getRefreshRemainTime()));
    VeskDAlignNodeArray(std::array<engine::Node*, 2>{&child("Text_timeTitle"), &time}, VeskDFIsRA(), gap);
}

void merchanteView::showRefreshPrice() {
    constexpr float gap = 10;
    const int64_t gold = VeskDGetCtrl<storesCtrl>().updateRefreshGold();
    refresh_.setTitle(gold ? "" : i18n("common_text_434", {{"gold", i18n("common_text_049")}}));
    auto& words = child<engine::Text>("Text_refreshPrice");
    words.setText(i18n("common_text_434", {{"gold", gold}}));
    showPayable(words, VeskDEnoughGold(gold, true), COLOR3::WHITE);
    engine::Node& price = child("Node_refreshPrice");
    price.setVisible(gold > 0);
    VeskDToCenter(price, gap, VeskDFIsRA());
}

void merchanteView::placeRows() {
    constexpr float pitch = 160, firstMiddle = 71;
    const float height = std::max(list_.size().h, pitch * float(rows_.size()));
    list_.setContentSize({list_.size().w, height});
    for (size_t place = 0; place < rows_.size(); ++place)
        rows_[place]->node().setPosition({list_.size().w / 2, height - pitch * float(place) - firstMiddle});
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void merchanteView::redraw(bool flips) {
    constexpr float stagger = 0.2f, allTurned = 1;
    showRecommended();
    showRefreshPrice();
    const auto offers = VeskDGetCtrl<storesCtrl>().getShopItemArray();
    if (rows_.size() > offers.size()) {
        for (; rows_.size() > offers.size(); rows_.pop_back()) rows_.back()->node().remove();
        placeRows();
    }
    for (size_t place = 0; place < rows_.size(); ++place) rows_[place]->refreshMyData(offers[place], flips, stagger * float(place));
    if (flips)
        VeskDDelayCallOnce(
            id(), "release", [this] { VeskDCloseLoading(&node()); }, allTurned);
    else VeskDCloseLoading(&node());
}

/// It asks before one of the best offers is given up, and before the day's first refresh that costs gold.
void merchanteView::refreshTapped() {
    VeskDPlaySound();
    const int64_t gold = VeskDGetCtrl<storesCtrl>().updateRefreshGold();
    const bool losesTheBest = std::ranges::any_of(rows_, [](auto* row) { return row->returnQuality() >= MAX_QUALITY; });
    if (!losesTheBest && gold != MERCHANTE_REFRESH_MIN_GOLD) return refresh();
    VeskDShowBuyBox({.msg = i18n(losesTheBest ? "common_text_435" : "common_text_564"), .gold = gold, .title = i18n("common_text_911")},
                    [view = engine::WeakRef<merchanteView>(this)](int answer, bool) {
                        if (answer == MSGBOX_CALLBACK_YES && view.get()) view.get()->refresh();
                    })
        .onlyWhile(
            [offers = VeskDGetCtrl<storesCtrl>().getShopItemArray()] {
                return std::ranges::equal(offers, VeskDGetCtrl<storesCtrl>().getShopItemArray(), {}, &StoreOffer::shopItemID,
                                          &StoreOffer::shopItemID);
            },
            "notice_0026");
}

void merchanteView::refresh() {
    auto& store = VeskDGetCtrl<storesCtrl>();
    if (!VeskDEnoughGold(store.updateRefreshGold())) return;
    store.refresh();
    VeskDShowLoading(&node());
}

void merchanteView::purchased(const MESSAGE_STORES_PURCHASE& answer) {
    VeskDCloseLoading(&node());
    if (!answer.newData) return tellLimit(answer.Err);
    for (merchanteSingle* row : rows_) {
        if (row->getMyShopID() != answer.oldShopID) continue;
        if (const StoreOffer& bought = row->offer(); bought.pricetype != gIDDef::GOLD) VeskDPopGainItem(bought.itemId, bought.itemNum);
        row->refreshMyData(*answer.newData, true);
    }
}

void merchanteView::tellLimit(ErrCode err) const {
    const bool isLimit = err == gErrDef::Err_CUR_DAY_RES_MAX || err == gErrDef::Err_RES_TOTAL_MAX;
    if (curClickItem_ && isLimit) tellWhyNotSold(err, *curClickItem_);
}
