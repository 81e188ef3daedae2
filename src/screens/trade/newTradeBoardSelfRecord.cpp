#include "screens/trade/newTradeBoardSelfRecord.h"

#include "base/calendar.h"
#include "base/records/trade.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/descriptions/resDesRead.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(newTradeBoardSelfRecord)

newTradeBoardSelfRecord::newTradeBoardSelfRecord()
    : touchBaseView("newTradeBoardSelfRecord"), list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("auction_text_33"));
    auto& ok = child<engine::Button>("Button_ok");
    ok.setTitle(i18n("common_text_204"));
    ok.onClick([this, &ok] { layerClickCallBack(&ok, engine::Phase::Ended); });
    pattern_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(pattern_); });
    showResults();
}

void newTradeBoardSelfRecord::onMessageListener() {
    VeskDAddMessage<MESSAGE_MARKET_NEW_TRADEBOARD_SELFRECORD>(this, [this](auto&) { showResults(); });
}

void newTradeBoardSelfRecord::showResults() {
    const auto results = VeskDGetCtrl<salesRoomAgCtrl>().getSuccessInfo();
    fitList(list_.node(), pattern_.size().h * float(results.size()));
    list_.updateScrollView(pattern_.size(), results, [this](engine::Node& row, const AuctionResult& result) {
        auto& item = engine::part(row, "CCS_commonItemAward_item").attach<commonItemAward>();
        item.initData(result.itemID, result.itemCount);
        item.setOwnView(node());
        engine::part<engine::Text>(row, "Text_name").setText(publicRead::getName(result.itemID));
        engine::part(row, "Node_success").setVisible(!result.isAuctionFail);
        engine::part(row, "Node_fail").setVisible(result.isAuctionFail);
        if (result.isAuctionFail) return;
        engine::part<engine::Image>(row, "Image_res").setFrame(resDesRead::getIcon(result.costid));
        engine::part<engine::Text>(row, "Text_cost").setText(formatnumberthousands(result.costnum));
        engine::part<engine::Text>(row, "Text_date")
            .setText(i18n("alliance_text_46", {{"time", dateText("%Y.%m.%d %H:%M:%S", result.time, true)}}));
    });
}
