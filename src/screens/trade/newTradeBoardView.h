#pragma once
#include "base/records/trade.h"
#include "screens/trade/listingOrder.h"
#include "ui/basePanel.h"

class commonAutoScrollList;
class commonGoldTop;
class commonTabBtn;
class commonTabBtnEX;
class timerLabel;
class timerLabelActivity;

/// The auction: the day's listings by category, first those on which the player was outbid, then those that he leads.
class newTradeBoardView : public basePanel {
public:
    newTradeBoardView();
    void onMessageListener() override;
    void onEnterOther() override;
    void endShow() override;

private:
    enum BoardTab { Earlier = 1, Newer = 2 };
    static constexpr int allCategories = 1;

    void initData();
    void showTimes(int64_t next);
    void updataScroll(bool needJump);
    void refreshBoreNum();
    void refreshRedPoint();
    void judgeClose();
    void openEarlierBoard();
    void openRecords();
    void getGiftInfo();

    bool activityOpen_ = false;
    bool isBidding_ = false;
    int curClassify_ = allCategories;
    ListingOrder order_;
    bool hint_ = false;  // there was news when it opened
    commonGoldTop& currency_;
    commonTabBtn& boards_;
    commonTabBtnEX& categories_;
    commonAutoScrollList& list_;
    timerLabel& time_;
    timerLabelActivity& waitTime_;
    engine::Node& header_ = child("Image_head");
    engine::Node& waiting_ = child("Node_wait");
};
