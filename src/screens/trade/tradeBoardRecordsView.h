#pragma once
#include "ui/touchBaseView.h"

class commonAutoScrollList;

/// What happened in the earlier auctions that he took part in.
class tradeBoardRecordsView : public touchBaseView {
public:
    tradeBoardRecordsView();
    void onMessageListener() override;

private:
    int nextPage_ = 0;
    commonAutoScrollList& list_;
};
