#pragma once
#include "base/records/trade.h"
#include "engine/list/scrollView.h"
#include "screens/trade/listingOrder.h"
#include "ui/basePanel.h"

class commonTabBtn;
class timerLabel;
class tradeBoardViewSingle;

/// The earlier auction, where bids are typed and all is paid in gold. Gold that came back waits behind its records.
class tradeBoardView : public basePanel {
public:
    tradeBoardView();
    void onMessageListener() override;
    void onExitPanel() override;
    void endShow() override;

private:
    void fitToScreen() override { placeRows(); }
    void redraw();
    void showTiming();
    void showRows();
    void placeRows();
    void openNewerBoard();

    bool isOpen_ = false;  // for bids
    int64_t lastGold_ = 0;
    std::vector<Listing> listings_;
    ListingOrder order_;                       // first what has a bidder
    std::vector<tradeBoardViewSingle*> rows_;  // by place, used again
    commonTabBtn& boards_;
    timerLabel& time_;
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_list");
    engine::Node& gold_ = child("Node_gold");
};
