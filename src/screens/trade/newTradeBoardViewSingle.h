#pragma once
#include "base/records/trade.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class basePanel;
class commonItemAward;
class timerLabel;

/// A listing of the auction: bid on it, buy it out, or read who has bid.
class newTradeBoardViewSingle : public baseView {
public:
    explicit newTradeBoardViewSingle(engine::Body body = "newTradeBoardViewSingle");
    void setOwnView(engine::Node& view);  // in which the item's tip stands
    void initData(const Listing& listing);

private:
    void showMark(bool leads, bool wasOutbid);
    void showPrice(std::string_view button, int64_t amount, std::string_view label);
    void showRecords();
    void bid();
    void buyOut();

    Listing listing_;
    bool leads_ = false;
    int64_t addPrice_ = 0, fixedPrice_ = 0;  // what a bid and the buyout cost him now
    commonItemAward& item_;
    timerLabel& time_;
};

/// The offers that sell the auctions' currency, in the order in which they are shown.
inline constexpr int64_t auctionGifts[] = {13508, 13509, 13510};
inline constexpr int auctionGiftCategory = 12;
/// Asks before a price is bid, which buys the goods from `fixedPrice` on. It is meant for this listing and this price, whatever the
/// board shows when he answers.
void confirmBid(const Listing& listing, int64_t price, int64_t named, engine::Fn<> sent = {});
/// Closes it with the auction, and for whoever leads also when he is outbid: he alone pays only the difference.
void closeWithAuction(basePanel& panel, const Listing& listing);
/// Leads to where the currency is sold; with `atGift` to the offer itself.
void offerMore(ItemId currency, bool atGift);
