#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/columns.h"
#include "state/ctrl.h"

/// A red packet that is paid with money: res/tables/packetProducts.csv.
struct PacketProduct {
    int64_t id = 0, rid = 0;        // rid: the offer of the store
    double price = 0;               // in dollars
    std::vector<ItemStack> result;  // first the gold that it shares out
    COLUMNS(id, rid, price, result)
};

/// Votes on jokes, the candy of Halloween, and red packets that are paid with money.
class propCtrl : public Ctrl {
public:
    void likeJoke(int64_t id);
    void unlikeJoke(int64_t id);
    size_t getUnseenPranks() const;  // that were played on him in an absence
    void pranksSeen();
    /// Around Halloween his first look into the bag finds one each day.
    void getPumpkinCandy();

    static constexpr int64_t leastShares = 10, mostShares = 200;
    std::vector<PacketProduct> getRechargeRedEnvelopesList() const;
    static const std::vector<ItemId>& getPacketGoods();  // one of each comes with every packet, for who pays it
    /// Whether he may buy it now: MESSAGE_PURCHASE_ORDER, or MESSAGE_SERVER_RECHARGECENTER_REDPACKETNEXTCEHCKFAIL. When it is paid and
    /// posted, ...REDPACKETNEXTSUCCESS and ...REDPACKETSUCCESS. `type`: to whom (gChatTypeDef).
    void checkRechargeGoldGift(int type, int64_t num, const std::string& text, int64_t rid);
};
