#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/itemStack.h"

class commonAutoScrollList;

/// Who has bid on a listing, and when.
class newTradeBoardRecordsView : public touchBaseView {
public:
    newTradeBoardRecordsView();
    void onMessageListener() override;
    void setItemInfo(const ItemStack& item) { item_ = item; }  // the listing's

private:
    ItemStack item_;
    commonAutoScrollList& list_;
};

/// How the player's own auctions ended.
class newTradeBoardSelfRecord : public touchBaseView {
public:
    newTradeBoardSelfRecord();
    void onMessageListener() override;

private:
    void showResults();
    commonAutoScrollList& list_;
    engine::Node& pattern_ = child("Node_single");
};
