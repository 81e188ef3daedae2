#pragma once
#include "ui/touchBaseView.h"

class commonAutoScrollList;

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
