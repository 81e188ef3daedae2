#pragma once
#include "ui/touchBaseView.h"

/// How many pinnacle points a battle brings, by the legion's group.
class alliancePBLPointInfoView : public touchBaseView {
public:
    alliancePBLPointInfoView();

private:
    void initView();
};
