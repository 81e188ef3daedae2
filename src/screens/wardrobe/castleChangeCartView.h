#pragma once
#include "ui/basePanel.h"

class commonGoldTop;

/// The dress shop's cart as a whole screen.
class castleChangeCartView : public basePanel {
public:
    castleChangeCartView();

private:
    commonGoldTop& own_ = widget<commonGoldTop>("CCS_commonGoldTop_gold");
};
