#include "app/game/buildView/marketView/tradeBoardRecordsView.h"

#include "app/common/helpers/loading.h"
#include "app/game/buildView/marketView/newTradeBoardRecordsSingle.h"
#include "app/game/buildView/marketView/tradeBoardMoneyView.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/controls/commonTabBtn.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/viewClass.h"
#include "app/records/trade.h"
#include "app/text/i18n.h"
#include "state/trade/salesRoomAgCtrl.h"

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
