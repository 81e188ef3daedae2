/*
 * Shows two lists about auctions: the bids on one listing, and the outcomes of the player's own.
 * The first stays empty until the server's answer brings its entries. The second draws at once
 * from what salesRoomAgCtrl holds and draws again when a message says that this has changed. Both
 * tell their list how to make a row before they give it data.
 */
#include "app/game/buildView/marketView/newTradeBoardRecordsView.h"

#include "app/common/core/calendar.h"
#include "app/common/nodes/copies.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/wholeDefineEvent.h"
#include "app/game/buildView/marketView/newTradeBoardRecordsSingle.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/commonUIWidget/lists/listRows.h"
#include "app/game/viewClass.h"
#include "app/records/trade.h"
#include "engine/scene/part.h"
#include "state/texts/resDesRead.h"
#include "state/trade/salesRoomAgCtrl.h"

REGISTER_VIEW(newTradeBoardRecordsView)
REGISTER_VIEW(newTradeBoardSelfRecord)

// --- The bids on a listing

newTradeBoardRecordsView::newTradeBoardRecordsView()
    : touchBaseView("newTradeBoardRecordsView"), list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("auction_text_07"));
    list_.setSingleCreate([] { return makeCell<newTradeBoardRecordsSingle>(); });
}

void newTradeBoardRecordsView::onMessageListener() {
    // item_ is read when the answer arrives, so setItemInfo has to be called before then.
    VeskDAddMessage<MESSAGE_MARKET_NEW_TRADEBOARDRETURN_RECORD>(this, [this](auto& answer) {
        list_.updateScrollView({530, 80}, answer.logInfo, [this](engine::Node& row, const BidLog& entry) {
            row.attach<newTradeBoardRecordsSingle>().initData(entry, item_);
        });
    });
}

// --- How his own auctions ended

newTradeBoardSelfRecord::newTradeBoardSelfRecord()
    : touchBaseView("newTradeBoardSelfRecord"), list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("auction_text_33"));
    auto& ok = child<engine::Button>("Button_ok");
    ok.setTitle(i18n("common_text_204"));
    // The press is passed on as a finished touch, so the button ends in the same handler as
    // layerClickCallBack's other callers.
    ok.onClick([this, &ok] { layerClickCallBack(&ok, engine::Phase::Ended); });
    // The pattern only serves as a model: it stays hidden, while the list gets visible copies of
    // it and takes its row size from it.
    pattern_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(pattern_); });
    showResults();
}

void newTradeBoardSelfRecord::onMessageListener() {
    // The message is just a signal; its content is unused and the results are read anew from the
    // controller.
    VeskDAddMessage<MESSAGE_MARKET_NEW_TRADEBOARD_SELFRECORD>(this, [this](auto&) { showResults(); });
}

void newTradeBoardSelfRecord::showResults() {
    // In spite of the getter's name, a result can be a failed auction, which isAuctionFail tells.
    const auto results = VeskDGetCtrl<salesRoomAgCtrl>().getSuccessInfo();
    list_.updateScrollView(pattern_.size(), results, [this](engine::Node& row, const AuctionResult& result) {
        auto& item = engine::part(row, "CCS_commonItemAward_item").attach<commonItemAward>();
        item.initData(result.itemID, result.itemCount);
        item.setOwnView(node());
        engine::part<engine::Text>(row, "Text_name").setText(publicRead::getName(result.itemID));
        engine::part(row, "Node_success").setVisible(!result.isAuctionFail);
        engine::part(row, "Node_fail").setVisible(result.isAuctionFail);
        // What follows describes a sale: the currency, the price and the time. A failed auction
        // stops here.
        if (result.isAuctionFail) return;
        engine::part<engine::Image>(row, "Image_res").setFrame(resDesRead::getIcon(result.costid));
        engine::part<engine::Text>(row, "Text_cost").setText(formatnumberthousands(result.costnum));
        engine::part<engine::Text>(row, "Text_date").setText(dateText("%Y.%m.%d %H:%M:%S", result.time));
    });
}
