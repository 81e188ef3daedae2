#include "screens/trade/tradeBoardView.h"

#include "base/constants/activityDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/records/activities.h"
#include "base/records/guide.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/trade/tradeBoardViewSingle.h"
#include "state/activities/activityShowCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(tradeBoardView)

static void learn() {
    auto& guide = VeskDGetCtrl<guideCtrl>();
    guide.updateGuideModule(gGuideModule::AUCTION_INSIDE, true);
    if (guide.isGuideNotCompleted(gGuideModule::AUCTION)) guide.testCompleteGuide(gGuideStep::AUCTION_COMPLETE);
}

tradeBoardView::tradeBoardView()
    : basePanel("tradeBoardView"),
      boards_(widget<commonTabBtn>("Top_CCS_commonTabBtn_board")),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_title");
    title.setTitle(i18n("common_text_2768"));
    title.setBtnHelpClickCallBack([] { VeskDShowFixWindow(i18n("common_text_2768"), {i18n("common_text_2829")}); });
    widget<commonGoldTop>("Top_CCS_commonGoldTop_gold").updateGold();
    auto& records = child<engine::Button>("Button_records");
    records.setTitle(i18n("common_text_3368"));
    records.onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("tradeBoardMoneyView");
    });
    boards_.initView({.defaultClick = 1,
                      .unDefaultClick = true,
                      .tabsetArray = {{.title = i18n("auction_title_01")},
                                      {.title = i18n("activity_name_174"), .handle = [this](int, auto&) { openNewerBoard(); }}}});
    boards_.setRedPointState(2, VeskDGetCtrl<salesRoomAgCtrl>().getHint());
    gold_.setVisible(false);
    VeskDAskForPage(node(), [] { VeskDGetCtrl<salesRoomAgCtrl>().sendInitMsg(); });
    learn();
}

void tradeBoardView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MARKET_TRADEBOARDRETURN>(this, [this](auto&) { redraw(); });
    VeskDAddMessage<MESSAGE_MARKET_TRADEBOARDRETURN_CLOSE>(this, [this](auto&) { closePanel(); });
    VeskDAddMessage<MESSAGE_MARKET_TRADEBOARDRETURN_CLOSELOADING>(this, [](auto&) { VeskDCloseLoading(); });
    onlyDuring([] { return VeskDGetCtrl<activityShowCtrl>().isActivityOpen(gActivityTimeActivityID::SALESROOM_ACTIVITY); });
}

void tradeBoardView::endShow() {
    basePanel::endShow();
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) closePanel();
}

void tradeBoardView::onExitPanel() { VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{}); }

void tradeBoardView::redraw() {
    const auto& house = VeskDGetCtrl<salesRoomAgCtrl>();
    listings_ = house.getAllItemsInfo();
    order_.sort(listings_, [](const Listing& each) { return !each.ownUid; });
    lastGold_ = house.getNotReceiveGold();
    showTiming();
    showRows();
    child<engine::Text>("Text_gold").setText(formatnumberthousands(lastGold_));
    gold_.setVisible(true);
    VeskDToCenter(gold_, 8, VeskDFIsRA());
}

void tradeBoardView::showTiming() {
    const auto [time, status] = VeskDGetCtrl<salesRoomAgCtrl>().getTimeAndStatus();
    const bool ends = status == gSalesRoomStatus::WILL_END_STATUS;
    if (ends || status == gSalesRoomStatus::WILL_BEGIN_STATUS) isOpen_ = ends;
    time_.setTimeLast([ends](const std::string& left, double) {
        return i18n(ends ? "common_text_607" : "common_text_2818", {{"time", left}});
    });
    time_.beginTime(double(std::max<int64_t>(0, time - serverTime())));
}

void tradeBoardView::showRows() {
    engine::setEmptyNotice(list_, isOpen_ ? "" : i18n("common_text_2847"));
    const size_t count = isOpen_ ? listings_.size() : 0;
    for (; rows_.size() > count; rows_.pop_back()) rows_.back()->node().remove();
    while (rows_.size() < count) {
        auto& row = list_.content().add(engine::create<tradeBoardViewSingle>());
        row.setOwnView(node());
        rows_.push_back(&row);
    }
    for (size_t place = 0; place < count; ++place) rows_[place]->initData(listings_[place]);
    placeRows();
}

void tradeBoardView::placeRows() {
    constexpr float pitch = 170;
    const float height = std::max(list_.size().h, pitch * float(rows_.size()));
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Top);
    for (size_t place = 0; place < rows_.size(); ++place) {
        rows_[place]->node().setPosition({0, height - pitch * float(place + 1)});
        rows_[place]->node().setZ(float(rows_.size() - place));
    }
}

void tradeBoardView::openNewerBoard() {
    VeskDRemoveAllAfterPanelFromManager(this);
    VeskDOpenPanel("newTradeBoardView");
}
