#pragma once
#include "base/records/trade.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonItemAward;
class timerLabel;

/// A listing of the earlier auction, with the field in which a bid is typed.
class tradeBoardViewSingle : public baseView {
public:
    explicit tradeBoardViewSingle(engine::Body body = "tradeBoardViewSingle");
    void setOwnView(engine::Node& view);  // in which the item's tip stands
    void initData(const Listing& listing);

    /// The first run of digits, as a whole number; empty for none, and for 0.
    static std::string cleanBid(std::string_view typed);

private:
    void bid();

    Listing myInfo_;
    bool isMyPrice_ = false;  // he leads
    commonItemAward& item_;
    timerLabel& time_;
    engine::EditBox& entry_ = child<engine::EditBox>("TextField_price");
};
