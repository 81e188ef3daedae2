#pragma once
#include "screens/alliance/science/allianceScienceBtn.h"

/// One size of a donation for popularity. It belongs to no science.
class allianceProsperityDonateBtn : public allianceScienceBtn {
public:
    explicit allianceProsperityDonateBtn(engine::Body body = "allianceScienceBtn");
    void initData() { updateView(); }
    void open(const engine::Value&) override { initData(); }

private:
    void updateView() override;
};
