#include "base/constants/cityBuildConstDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/records/activities.h"
#include "base/records/mainCity.h"
#include "base/records/trade.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/kinds/kindHelpers.h"
#include "state/guide/guideCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/trade/salesRoomAgCtrl.h"

using namespace cityBuildConstDef::topType;

/// The way to the auctions. One bubble for what matters most: the guide, news from the trade board, gold to collect.
class cityBuildMarket : public cityBuildBaseEntity {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_112"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH, MESSAGE_MAINCITYVIEW_UPDATE_MARKET_VIEW,
                        MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP, MESSAGE_MARKET_TRADEBOARDRETURN_CLOSE, MESSAGE_MARKET_UPDATE_GUIDE>(
            this, [this](auto&) { updateTopTip(); });
        VeskDAddMessage<MESSAGE_MAINCITY_VIEW_UPDATE_MARKET_AUCTION>(this, [this](auto&) { checkMarketAuction(); });
    }
    void onAfterInitWithBuildCell() override { checkMarketAuction(); }
    void updateTopTip() override { checkGuide(), checkMarketAuction(); }
    bool isCustomIdle() override { return !hasAuctionGold(); }

    static bool isAtHome() { return VeskDGetCtrl<lordInfoCtrl>().getSourceKid() <= 0; }
    static bool areAuctionsOpen() { return isActivityOpen(gActivityTimeActivityID::SALESROOM_ACTIVITY); }
    /// The lesson asks for a bid, and comes once.
    bool hasGuide() override {
        const auto& auctions = VeskDGetCtrl<salesRoomAgCtrl>();
        return getState() == "idle" && isAtHome() && areAuctionsOpen() && auctions.checkOpenCond() &&
               auctions.getTimeAndStatus().status == gSalesRoomStatus::WILL_END_STATUS &&
               VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::AUCTION);
    }
    static bool hasAuctionGold() {
        if (VeskDGetCtrl<salesRoomAgCtrl>().getNotReceiveGold() <= 0 || !areAuctionsOpen() || worldMapDefine::isInWar()) return false;
        return isAtHome() || !VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration();
    }

    void checkGuide() override { hasGuide() ? addGuideEffect() : removeGuideEffect(); }
    void addGuideEffect() {
        setEffect("et_Activity", true, 3, makeGuideGlow);
        showBubble(TOP_TYPE_PROMPT);
    }
    void removeGuideEffect() {
        setEffect("et_Activity", false, 3, makeGuideGlow);
        if (!hasQueueBubble()) hideBubble();
    }

    /// True while the trade board has news.
    bool refreshNewTradeBoardHint() {
        const bool news = VeskDGetCtrl<salesRoomAgCtrl>().getHint();
        if (news) showBubble(TOP_TYPE_PROMPT);
        else hideBubble(TOP_TYPE_PROMPT);
        return news;
    }
    void checkMarketAuction() {
        if (hasGuide() || refreshNewTradeBoardHint()) return;
        if (hasAuctionGold()) showBubble(TOP_TYPE_GOLD);
        else if (!hasQueueBubble()) hideBubble(TOP_TYPE_GOLD);
    }
};
REGISTER_BUILD(cityBuildMarket)
