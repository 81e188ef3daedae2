#include "screens/trade/newTradeBoardRecordsView.h"

#include "base/records/trade.h"
#include "base/text/i18n.h"
#include "screens/trade/newTradeBoardRecordsSingle.h"
#include "state/descriptions/publicRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"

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
