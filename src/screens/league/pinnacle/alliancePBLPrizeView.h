#pragma once
#include "app/game/buildView/pyramidBattleView/alliancePBLView/leaguePrizeRows.h"
#include "app/game/commonView/touchBaseView.h"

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
