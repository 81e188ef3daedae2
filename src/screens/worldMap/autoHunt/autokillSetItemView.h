#pragma once
#include <map>

#include "base/records/ids.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;

/// How many of each stamina item the hunt may use. Only what is confirmed counts.
class autokillSetItemView : public touchBaseView {
public:
    using Counts = std::map<ItemId, int64_t>;
    autokillSetItemView();
    void setHandle(engine::Fn<Counts> handle) { handle_ = std::move(handle); }

private:
    void showTotal();

    Counts counts_;
    engine::Fn<Counts> handle_;
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("Size_ScrollView_item");
    engine::Button& set_ = child<engine::Button>("Button_set");
};
