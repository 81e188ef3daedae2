#pragma once
#include "base/records/trade.h"
#include "ui/baseView.h"

/// A bid on a listing, in words.
class newTradeBoardRecordsSingle : public baseView {
public:
    explicit newTradeBoardRecordsSingle(engine::Body body = "newTradeBoardRecordsSingle");
    void initData(const BidLog& entry, const ItemStack& item);  // the listing's goods

protected:
    void show(const std::string& text, std::string_view time, bool isLoss);
};

/// What happened in an earlier auction that the player took part in.
class tradeBoardRecordsSingle : public newTradeBoardRecordsSingle {
public:
    using newTradeBoardRecordsSingle::newTradeBoardRecordsSingle;
    void initData(const AuctionLog& entry);
};

std::string auctionGoods(ItemId item, int64_t count);  // Name x5
