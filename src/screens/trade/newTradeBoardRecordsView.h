#pragma once
#include "base/records/itemStack.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;

/// Who has bid on a listing, and when.
class newTradeBoardRecordsView : public touchBaseView {
public:
    newTradeBoardRecordsView();
    void onMessageListener() override;
    void setItemInfo(const ItemStack& item);  // the listing's

private:
    ItemStack item_;
    commonAutoScrollList& list_;
};
