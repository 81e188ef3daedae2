#include "screens/trade/tradeBoardMoneyView.h"

#include "base/constants/gameIDDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/trade/newTradeBoardRecordsSingle.h"
#include "screens/trade/tradeBoardRecordsView.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(tradeBoardMoneyView)
REGISTER_VIEW(tradeBoardMoneySingle)

void furnishTabs(touchBaseView& view, commonTabBtn& tabs, AuctionTab chosen) {
    const auto other = [&view, chosen](int tab, const std::string&) {
        if (tab == int(chosen)) return;
        VeskDRemoveAllAfterPanelFromManager(&view);
        VeskDOpenPanel(AuctionTab(tab) == AuctionTab::Returns ? "tradeBoardMoneyView" : "tradeBoardRecordsView");
    };
    tabs.initView(
        {.defaultClick = int(chosen),
         .unDefaultClick = true,
         .tabsetArray = {{.title = i18n("common_text_3368"), .handle = other}, {.title = i18n("common_text_2813"), .handle = other}}});
    tabs.setNewStyle();
    view.closeWithAsker();
}

tradeBoardMoneyView::tradeBoardMoneyView()
    : touchBaseView("tradeBoardMoneyView"), list_(child("ScrollView_list").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3368"));
    furnishTabs(*this, widget<commonTabBtnEX>("CCS_commonTabBtnEX_tabs"), AuctionTab::Returns);
    collect_.setTitle(i18n("common_text_3369"));
    collect_.onClick([] {
        VeskDPlaySound();
        auto& house = VeskDGetCtrl<salesRoomAgCtrl>();
        if (house.getNotReceiveGold() <= 0) return;
        VeskDShowLoading();
        house.sendReceiveGold();
    });
    list_.setScrollBottomFun([this] {
        if (nextPage_) VeskDGetCtrl<salesRoomAgCtrl>().sendGoldLogMsg(nextPage_);
    });
    refreshGold();
    VeskDAskForPage(list_.node(), [] { VeskDGetCtrl<salesRoomAgCtrl>().sendGoldLogMsg(1); });
}

void tradeBoardMoneyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MARKET_TRADEBOARDRETURN_GOLDRECORD>(this, [this](auto& page) {
        VeskDCloseLoading();
        nextPage_ = page.wget ? page.idx : 0;
        std::vector<GoldReturn> shown = page.datalog;
        std::erase_if(shown, [](const GoldReturn& entry) { return !entry.show; });
        list_.updateScrollView<tradeBoardMoneySingle>({530, 120}, std::move(shown));
        refreshGold();
    });
    VeskDAddMessage<MESSAGE_MARKET_TRADEBOARDRETURN>(this, [this](auto&) { refreshGold(); });
}

void tradeBoardMoneyView::refreshGold() {
    const bool waits = VeskDGetCtrl<salesRoomAgCtrl>().getNotReceiveGold() > 0;
    setUsable(collect_, waits);
}

tradeBoardMoneySingle::tradeBoardMoneySingle(engine::Body body) : baseView(furnished(std::move(body), "tradeBoardMoneySingle")) {
    widget<commonItemAward>("CCS_commonItemAward_item").setTouchEnabled(false);
    auto& collect = child<engine::Button>("Button_collect");
    collect.setTitle(i18n("common_text_1146"));
    engine::setTouch(collect, engine::Touch::Pass);
    collect.onClick([this] {
        VeskDPlaySound();
        VeskDShowLoading();
        VeskDGetCtrl<salesRoomAgCtrl>().sendReceiveOneGold(entry_);
    });
}

void tradeBoardMoneySingle::initData(const GoldReturn& entry) {
    entry_ = entry;
    widget<commonItemAward>("CCS_commonItemAward_item").initData(gIDDef::GOLD, entry.gold);
    child<engine::Text>("Text_des").setText(i18n("common_text_3367", {{"item", auctionGoods(entry.item, entry.num)}}));
    child<engine::Text>("Text_time").setText(VeskDConvertTimeToDate(entry.time, {.appendPostfix = true}));
}
