#pragma once
#include "state/alliance/activeness/allianceActiveltCtrl.h"
#include "ui/touchBaseView.h"

/// The alliance's level of activeness, and what every level brings.
class allianceActiveLevelView : public touchBaseView {
public:
    allianceActiveLevelView();
};

class allianceActiveLevelSingle : public baseView {
public:
    explicit allianceActiveLevelSingle(engine::Body body = "allianceActiveLevelSingle");
    void initData(const allianceActiveltCtrl::Level& level);
};
