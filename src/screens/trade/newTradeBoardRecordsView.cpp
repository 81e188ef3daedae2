#include "app/game/buildView/marketView/newTradeBoardRecordsView.h"

#include "app/game/buildView/marketView/newTradeBoardRecordsSingle.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/commonUIWidget/lists/listRows.h"
#include "app/game/viewClass.h"
#include "app/records/trade.h"
#include "app/text/i18n.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(newTradeBoardRecordsView)

newTradeBoardRecordsView::newTradeBoardRecordsView()
    : touchBaseView("newTradeBoardRecordsView"), list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("auction_text_07"));
    list_.setSingleCreate([] { return makeCell<newTradeBoardRecordsSingle>(); });
}

void newTradeBoardRecordsView::setItemInfo(const ItemStack& item) {
    item_ = item;
    widget<commonItemAward>("CCS_commonItemAward_item").initData(item.id, item.count);
    child<engine::Text>("Text_item").setText(publicRead::getName(item.id));
}

void newTradeBoardRecordsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MARKET_NEW_TRADEBOARDRETURN_RECORD>(this, [this](auto& answer) {
        constexpr engine::Size row{530, 80};
        fitList(list_.node(), row.h * float(answer.logInfo.size()));
        list_.updateScrollView(row, answer.logInfo, [this](engine::Node& row, const BidLog& entry) {
            row.attach<newTradeBoardRecordsSingle>().initData(entry, item_);
        });
    });
}
