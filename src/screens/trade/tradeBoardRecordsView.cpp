#include "screens/trade/tradeBoardRecordsView.h"

#include "base/records/trade.h"
#include "base/text/i18n.h"
#include "screens/trade/newTradeBoardRecordsSingle.h"
#include "screens/trade/tradeBoardMoneyView.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(tradeBoardRecordsView)

tradeBoardRecordsView::tradeBoardRecordsView()
    : touchBaseView("tradeBoardRecordsView"), list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3368"));
    furnishTabs(*this, widget<commonTabBtnEX>("CCS_commonTabBtnEX_tabs"), AuctionTab::Bids);
    list_.setScrollBottomFun([this] {
        if (nextPage_) VeskDGetCtrl<salesRoomAgCtrl>().sendLogMsg(nextPage_);
    });
    VeskDAskForPage(list_.node(), [] { VeskDGetCtrl<salesRoomAgCtrl>().sendLogMsg(1); });
}

void tradeBoardRecordsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MARKET_TRADEBOARDRETURN_RECORD>(this, [this](auto& page) {
        nextPage_ = page.wget ? page.idx : 0;
        list_.updateScrollView<tradeBoardRecordsSingle>({530, 80}, page.datalog);
    });
}
