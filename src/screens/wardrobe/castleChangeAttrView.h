#pragma once
#include "ui/touchBaseView.h"

class commonScrollView;
class commonTabBtnEX;

/// What all looks that the player holds give together: if each were worn, and as he is dressed now.
class castleChangeAttrView : public touchBaseView {
public:
    castleChangeAttrView();
    void onMessageListener() override;

private:
    void showTotals(bool isAll);

    bool isAll_ = true;
    commonScrollView& list_;
};
