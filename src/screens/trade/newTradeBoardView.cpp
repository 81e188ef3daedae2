#include "screens/trade/newTradeBoardView.h"

#include "base/constants/activityDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/records/activities.h"
#include "base/records/purchases.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/purchases/rechargeView.h"
#include "screens/trade/newTradeBoardViewSingle.h"
#include "state/activities/activityCenterUICtrl.h"
#include "state/activities/activityShowCtrl.h"
#include "state/player/gametop.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"
#include "ui/widgets/timerLabelActivity.h"

REGISTER_VIEW(newTradeBoardView)

using namespace gActivityTimeActivityID;

static salesRoomAgCtrl& auctionHouse() { return VeskDGetCtrl<salesRoomAgCtrl>(); }

newTradeBoardView::newTradeBoardView()
    : basePanel("newTradeBoardView"),
      currency_(widget<commonGoldTop>("Top_CCS_commonGoldTop_bore")),
      boards_(widget<commonTabBtn>("Top_CCS_commonTabBtn_board")),
      categories_(widget<commonTabBtnEX>("Top_CCS_commonTabBtnEX_class")),
      list_(child("Top_Size_ScrollView_list").attach<commonAutoScrollList>()),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))),
      waitTime_(widget<timerLabelActivity>("CCS_timerLabelActivity_wait")) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_title");
    title.setTitle(i18n("common_text_2768"));
    title.setBtnHelpClickCallBack([] { VeskDShowFixWindow(i18n("activity_name_174"), {i18n("auction_text_01")}); });
    boards_.initView({.defaultClick = Newer,
                      .unDefaultClick = true,
                      .tabsetArray = {{.title = i18n("auction_title_01"), .handle = [this](int, auto&) { openEarlierBoard(); }},
                                      {.title = i18n("activity_name_174")}}});
    commonTabBtn::Tabs shelves{.unDefaultClick = true};
    for (const char* name : {"common_text_635", "recharge_label_001", "common_text_018", "common_text_311", "common_text_312"})
        shelves.tabsetArray.push_back({.title = i18n(name), .handle = [this](int tag, auto&) {
                                           curClassify_ = tag;
                                           updataScroll(true);
                                       }});
    shelves.defaultClick = allCategories;
    categories_.initView(shelves);
    categories_.setNewStyle();
    time_.setTimeLast([](const std::string& time, double) { return i18n("auction_text_05", {{"time", time}}); });
    child<engine::Text>("Text_waitTitle").setText(i18n("auction_text_03", {{"time", ""}}));
    child<engine::Button>("Button_records").onClick([this] { openRecords(); });
    list_.setSingleCreate([] { return makeCell<newTradeBoardViewSingle>(); });

    activityOpen_ = VeskDGetCtrl<activityShowCtrl>().isActivityOpen(NEW_SALESROOM_ACTIVITY);
    for (engine::Node* part : std::initializer_list<engine::Node*>{&categories_.node(), &header_, &waiting_}) part->setVisible(false);
    refreshBoreNum();
    VeskDAskForPage(node(), [] { auctionHouse().sendNewInitMsg(); });
    VeskDGetCtrl<activityCenterUICtrl>().sendClearNewMsg(NEW_SALESROOM_ACTIVITY);
}

void newTradeBoardView::onMessageListener() {
    const auto redrawRows = [this] {
        refreshBoreNum();
        updataScroll(false);
    };
    VeskDAddMessage<MESSAGE_MARKET_NEW_TRADEBOARDRETURN>(this, [=, this](auto& answer) {
        if (answer.name == "bore") return redrawRows();
        activityOpen_ = VeskDGetCtrl<activityShowCtrl>().isActivityOpen(NEW_SALESROOM_ACTIVITY);
        initData();
    });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { judgeClose(); });
    VeskDAddMessage<MESSAGE_MARKET_NEW_TRADEBOARD_CLEARHINT>(this, [this](auto&) { refreshRedPoint(); });
    VeskDAddMessage<MESSAGE_MARKET_NEW_TRADEBOARD_UI, MESSAGE_SERVER_RECHARGECENTER_REFRESH>(this, [=](auto&) { redrawRows(); });
}

void newTradeBoardView::onEnterOther() {
    basePanel::onEnterOther();
    VeskDCreateDelayTimer(
        id(),
        [this] {
            hint_ = auctionHouse().getHint();
            refreshRedPoint();
        },
        0.01f);
    VeskdCreateTimer(id(), [this](float) {
        if (!activityOpen_) updataScroll(false);  // which tells how long that lasts
    });
}

void newTradeBoardView::endShow() {
    basePanel::endShow();
    if (worldMapDefine::isInWarForbidSoldier()) closePanel();
}

void newTradeBoardView::judgeClose() {
    const bool open = VeskDGetCtrl<activityShowCtrl>().isActivityOpen(NEW_SALESROOM_ACTIVITY);
    if (std::exchange(activityOpen_, open) != open) initData();
}

// --- What it shows

void newTradeBoardView::initData() {
    refreshBoreNum();
    if (!activityOpen_) {
        for (engine::Node* part : std::initializer_list<engine::Node*>{&categories_.node(), &header_, &waiting_}) part->setVisible(false);
        return updataScroll(false);
    }
    const auto [time, status] = auctionHouse().getTimeAndStatus(NEW_SALESROOM_ACTIVITY);
    isBidding_ = status == gSalesRoomStatus::WILL_END_STATUS;
    categories_.node().setVisible(isBidding_);
    showTimes(time);
    updataScroll(false);
}

/// Counts to what comes next: the bidding or its end.
void newTradeBoardView::showTimes(int64_t next) {
    constexpr float underTheTime = 35, besideNothing = 56;
    const Activity activity = VeskDGetCtrl<activityShowCtrl>().getActivityData(NEW_SALESROOM_ACTIVITY);
    waiting_.setVisible(!isBidding_);
    header_.setVisible(isBidding_);
    engine::Node& notes = child("Node_notes");
    notes.setPosition({notes.position().x, isBidding_ ? underTheTime : besideNothing});
    time_.beginTime(double(next - serverTime()));
    waitTime_.beginTime(double(next - serverTime()));

    const auto dayOf = [](int64_t time) { return VeskDConverTimeStr(time).substr(0, std::string_view("2000-01-01").size()); };
    const std::string between = VeskDFIsRA() ? "\u200f----\u200f" : "----";  // the marks keep the dates in reading order
    child<engine::Text>("Text_period")
        .setText(i18n("common_text_1694", {{"time", dayOf(activity.begintime) + between + dayOf(activity.endtime - 1)}}));
}

/// Where he was outbid comes first, then what he leads.
static int groupOf(const Listing& listing) {
    const Uid own = gametop::getPlayerID();
    if (!listing.ownUid || !listing.bidders.contains(own)) return 2;
    return listing.ownUid == own ? 1 : 0;
}

void newTradeBoardView::updataScroll(bool needJump) {
    const bool isBidding = activityOpen_ && isBidding_;
    std::vector<Listing> shown;
    if (isBidding) {
        shown = auctionHouse().getSalesRoomData();
        if (curClassify_ != allCategories) std::erase_if(shown, [this](const Listing& each) { return each.classify != curClassify_ - 1; });
    }
    if (needJump) order_.forget();
    order_.sort(shown, groupOf);
    const int64_t closed = std::max<int64_t>(0, auctionHouse().getTimeAndStatus(NEW_SALESROOM_ACTIVITY).time - serverTime());
    engine::setEmptyNotice(
        list_.node(), !activityOpen_ ? i18n("devilvalley_text_08") + "\n" + i18n("auction_text_03", {{"time", durationInWords(closed)}})
                      : isBidding && shown.empty() ? i18n("auction_text_32")
                                                   : "");
    list_.updateScrollView({640, 170}, std::move(shown), [this](engine::Node& row, const Listing& listing) {
        auto& single = row.attach<newTradeBoardViewSingle>();
        single.setOwnView(node());
        single.initData(listing);
    });
    if (needJump) list_.jumpIndexToTop();
}

void newTradeBoardView::refreshBoreNum() {
    currency_.initWithData({.rid = gIDDef::BORE, .rcount = auctionHouse().getBoreNum(), .handle = [this] { getGiftInfo(); }});
}

/// News that was there when the board opened is told once, and then counts as read.
void newTradeBoardView::refreshRedPoint() {
    const bool hasNews = auctionHouse().getHint();
    boards_.setRedPointState(Newer, hasNews);
    hint_ = hint_ && hasNews;
    if (!hint_) return;
    VeskDShowMsgBox(i18n("auction_text_35"));
    auctionHouse().sendClearHintMsg();
}

// --- Where it leads

void newTradeBoardView::openEarlierBoard() {
    if (VeskDGetCtrl<activityShowCtrl>().isActivityOpen(SALESROOM_ACTIVITY)) {
        VeskDRemoveAllAfterPanelFromManager(this);
        VeskDOpenPanel("tradeBoardView");
        return;
    }
    VeskDShowMsgTip(i18n("common_text_699"));
    boards_.clickByIndex(Newer);
}

void newTradeBoardView::openRecords() {
    VeskDPlaySound();
    auctionHouse().sendNewSuccessLogMsg();
    if (auctionHouse().getHint()) auctionHouse().sendClearHintMsg();  // there he reads the news
    VeskDOpenPanel("newTradeBoardSelfRecord");
}

void newTradeBoardView::getGiftInfo() {
    const auto offers = VeskDGetCtrl<rechargeActivityCtrl>().getHotActivityList();
    for (const int64_t gift : auctionGifts) {
        const auto offer = offers.find(gift);
        if (offer == offers.end() || std::atoi(offer->second.extraData.c_str()) < 1) continue;
        const auto shop = engine::create<rechargeView>();
        shop->jumpToLimitNode(offer->second.category, offer->second.ID);
        shop->show();
        return;
    }
    VeskDShowMsgTip(i18n("HeroVault_text_03"));
}
