/*
 * Declares the trade dialog, which keeps one line and the number of times it is to be traded.
 */
#pragma once
#include "state/army/braveStatue/armorSystemRead.h"
#include "ui/touchBaseView.h"

class commonItemAward;
class commonSlider;

/// Asks how often a line of the exchange is traded.
class warframeExchangePop : public touchBaseView {
public:
    warframeExchangePop();
    void initData(const armorSystemRead::Exchange& line);
    void open(const engine::Value& record) override;

private:
    armorSystemRead::Exchange line_;
    // Follows the slider and goes out with the request; it starts at the slider's lowest value.
    int64_t exchageNum = 1;
    commonItemAward& to_ = widget<commonItemAward>("CCS_commonItemAward_To");
    commonItemAward& from_ = widget<commonItemAward>("CCS_commonItemAward_From");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
};
