#pragma once
#include "ui/touchBaseView.h"

/// What legend crystals are for, and where there are more.
class legendCrystalPopView : public touchBaseView {
public:
    legendCrystalPopView();
};
