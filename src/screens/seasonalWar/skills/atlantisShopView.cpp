#include "screens/seasonalWar/skills/atlantisShopView.h"

#include "base/constants/activityDef.h"
#include "base/records/activities.h"
#include "base/records/city.h"
#include "base/records/items.h"
#include "base/records/scenes.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "state/items/activityExchangeMallCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(atlantisShopView)

static constexpr int64_t warOfShop = gActivityTimeActivityID::ATLANTIS_WAR_ACTIVITY;

int64_t atlantisShopSingle::secondsLeft() const {
    const auto& season = VeskDGetCtrl<atlantisActivityCtrl>();
    return (row_.itemData.endsWithStage() ? season.getStageEndTime() : season.getActivityEndTime()) - serverTime();
}

atlantisShopView::atlantisShopView() : basePanel("atlantisShopView"), list_(child("Top_Size_ScrollView").attach<commonAutoScrollList>()) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_title");
    title.setTitle(i18n("allianceWar_shop_title"));
    title.setBtnHelpClickCallBack([] { VeskDShowHelpMsgTip(i18n("atlantiswar_text_0220")); });
    child<engine::Text>("Text_tip").setText(i18n("atlantiswar_text_0241"));
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
    atlantisWarUtil::playFireAnimation(child("Node_fire"));
    showBalance();
}

void atlantisShopView::onMessageListener() {
    const auto gained = [this](auto&) {
        showBalance();
        list_.refreshScroll();  // what he can pay now
    };
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, gained);
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, gained);  // the tokens themselves lie in no bag
    VeskDAddMessage<MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_REFRESH>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        updataScroll();
    });
    VeskDAddMessage<MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_CLOSELOADING>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        updataScroll();
        showBalance();
    });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto&) { list_.refreshScroll(); });  // a reminder's mark goes back
    // A new stage renews some offers.
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { updataScroll(); });
    onlyDuring([] { return clientEventMgr::judgeIsOpen(warOfShop); });
}

void atlantisShopView::fitToScreen() { updataScroll(); }

void atlantisShopView::showBalance() {
    const int64_t tokens = VeskDGetCtrl<activityExchangeMallCtrl>().getPurpleAgateNum();
    child<engine::Text>("Text_token").setText(i18n("common_text_063", {{"num", tokens}}));
}

void atlantisShopView::updataScroll() {
    constexpr engine::Size cell{205, 265};
    std::vector<atlantisShopSingle::Row> rows;
    for (const auto& offer : activityExchangeMallRead::getShopItemList(warOfShop)) rows.push_back({offer, &node()});
    list_.updateScrollView(cell, rows,
                           [](engine::Node& offer, const atlantisShopSingle::Row& row) {
                               offer.name = "offer_" + std::to_string(row.itemData.shopItemID);
                               offer.attach<atlantisShopSingle>().initData(row);
                           },
                           {.widthNum = 3});
}

/// The offers come up from below.
void atlantisShopView::endShow() {
    constexpr float seconds = 0.45f;
    basePanel::endShow();
    engine::VirtualList& list = list_.list();
    const engine::Vec2 way{0, list.size().h};
    list.setPosition(list.position() - way);
    list.run(engine::moveBy(seconds, way).ease(engine::Ease::QuadOut));
}
