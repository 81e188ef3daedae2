#pragma once
#include "base/records/trade.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;
class commonTabBtn;

/// Gold that came back to the player from the earlier auction, to be collected one by one or all together.
class tradeBoardMoneyView : public touchBaseView {
public:
    tradeBoardMoneyView();
    void onMessageListener() override;

private:
    void refreshGold();
    int nextPage_ = 0;  // 0: there is none
    commonAutoScrollList& list_;
    engine::Button& collect_ = child<engine::Button>("Button_all");
};

enum class AuctionTab { Returns = 1, Bids = 2 };
/// This pop-up and that of his bids are tabs of each other: the one gives way to the other. Both end with the auctions' board.
void furnishTabs(touchBaseView& view, commonTabBtn& tabs, AuctionTab chosen);

/// One such return.
class tradeBoardMoneySingle : public baseView {
public:
    explicit tradeBoardMoneySingle(engine::Body body = "tradeBoardMoneySingle");
    void initData(const GoldReturn& entry);

private:
    GoldReturn entry_;
};
