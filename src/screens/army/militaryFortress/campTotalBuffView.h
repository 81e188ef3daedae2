#pragma once
#include "ui/touchBaseView.h"

/// What the camps of one type give in each fortress.
class campTotalBuffView : public touchBaseView {
public:
    campTotalBuffView();

private:
    void showCamps(int campType);
};
