#pragma once
#include "ui/basePanel.h"

/// The dress shop's cart as a whole screen.
class castleChangeCartView : public basePanel {
public:
    castleChangeCartView();
};
