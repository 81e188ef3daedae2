#pragma once
#include "state/alliance/activeness/allianceActiveltCtrl.h"
#include "ui/baseView.h"

/// A box over the bar of the day's activeness. A tap shows what is in it; it opens by itself.
class allianceActiveStageBox : public baseView {
public:
    explicit allianceActiveStageBox(engine::Body body = "allianceActiveStageBox");
    void initData(const allianceActiveltCtrl::Box& info, bool isOpen, bool isReceived);

private:
    std::vector<ItemStack> reward_;
    bool isReceived_ = false;
};
