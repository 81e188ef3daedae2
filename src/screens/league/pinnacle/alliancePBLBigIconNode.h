#pragma once
#include "ui/baseView.h"

/// The badge of the pinnacle season, with its number.
class alliancePBLBigIconNode : public baseView {
public:
    explicit alliancePBLBigIconNode(engine::Body body = "alliancePBLBigIconNode");
    void initData();
};
