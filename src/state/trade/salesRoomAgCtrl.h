#pragma once
#include "base/constants/activityDef.h"
#include "base/records/trade.h"
#include "state/ctrl.h"

/// The auctions. Lists of the player's own come the latest first.
class salesRoomAgCtrl : public Ctrl {
public:
    bool checkOpenCond() const;  // the castle is high enough for them
    bool checkEnoughRes(int64_t amount, ItemId resId) const;
    int64_t getBoreNum() const;            // the auctions' own currency
    bool isOnSale(int64_t shopID) const;   // on either board
    bool isLeading(int64_t shopID) const;  // the player has bid the most for it

    struct Timing {
        int64_t time = 0;
        std::string_view status;  // gSalesRoomStatus: the bidding begins or ends then
    };
    /// Of that activity's board.
    Timing getTimeAndStatus(int64_t board = gActivityTimeActivityID::SALESROOM_ACTIVITY) const;

    // --- The newer board

    void sendNewInitMsg();  // MESSAGE_MARKET_NEW_TRADEBOARDRETURN
    std::vector<Listing> getSalesRoomData() const;
    /// The whole price, also from the leader; one at or above `fixedPrice` buys. MESSAGE_MARKET_NEW_TRADEBOARD_UI.
    void sendNewAddPlusMsg(int64_t shopID, int64_t price);
    void sendNewLogMsg(int64_t shopID);  // MESSAGE_MARKET_NEW_TRADEBOARDRETURN_RECORD
    void sendNewSuccessLogMsg();         // MESSAGE_MARKET_NEW_TRADEBOARD_SELFRECORD
    std::vector<AuctionResult> getSuccessInfo() const;
    bool getHint() const;  // the player was outbid, or an auction of his has ended
    void sendClearHintMsg();

    // --- The earlier board, where all is paid in gold

    void sendInitMsg();  // MESSAGE_MARKET_TRADEBOARDRETURN
    std::vector<Listing> getAllItemsInfo() const;
    /// MESSAGE_MARKET_TRADEBOARDRETURN_CLOSELOADING, after the new listings.
    void sendAddPlusMsg(int64_t shopID, int64_t amount);
    // Pages from 1. Each answer holds the earlier ones too: MESSAGE_MARKET_TRADEBOARDRETURN_RECORD, ..._GOLDRECORD.
    void sendLogMsg(int index);
    void sendGoldLogMsg(int index);
    int64_t getNotReceiveGold() const;  // that came back and waits for him
    void sendReceiveGold();
    void sendReceiveOneGold(const GoldReturn& entry);

private:
    int returnPages_ = 1;  // so many the list shows
};
