#pragma once
#include "ui/baseView.h"

/// A bolt of the hunt's crossbow. It glows when it was shot in strafe mode.
class nodeJiannu : public baseView {
public:
    explicit nodeJiannu(engine::Body body = "nodeJiannu");
    void init(int powerMode);  // a HUNTING_POWER_MODE
    void setPowerMode(int mode) { powerMode_ = mode; }
    int getPowerMode() const { return powerMode_; }
    void setPowerVisible(bool visible);

private:
    int powerMode_;
    engine::Node &shine1_ = child("nushi_p1"), &shine2_ = child("nushi_p2"), &light_ = child("dh_nushi_light");
};
