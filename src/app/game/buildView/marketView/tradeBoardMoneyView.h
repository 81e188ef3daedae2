#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/trade.h"
#include "engine/widget/widgets.h"

class commonAutoScrollList;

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

/// One such return.
class tradeBoardMoneySingle : public baseView {
public:
    explicit tradeBoardMoneySingle(engine::Body body = "tradeBoardMoneySingle");
    void initData(const GoldReturn& entry);

private:
    GoldReturn entry_;
};

/// What happened in the earlier auctions that he took part in.
class tradeBoardRecordsView : public touchBaseView {
public:
    tradeBoardRecordsView();
    void onMessageListener() override;

private:
    int nextPage_ = 0;
    commonAutoScrollList& list_;
};
