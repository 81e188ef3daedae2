#pragma once
#include "screens/league/pinnacle/leaguePrizeRows.h"
#include "ui/touchBaseView.h"

/// What pinnacle points bring at the season's end, and what a battle brings in either season.
class alliancePBLPrizeView : public touchBaseView {
public:
    alliancePBLPrizeView();

private:
    void initTab();
    void OnBtnChangeClick(int tag);

    engine::VirtualList& list_;
    LeaguePrizeRows rows_;
};
