#pragma once
#include "ui/touchBaseView.h"

/// For which legion the player fights.
class alliancePBLMarkView : public touchBaseView {
public:
    alliancePBLMarkView();

private:
    void initData();
};
