#pragma once
#include "ui/touchBaseView.h"
#include "ui/widgets/lists/commonRankingSingle.h"

/// The members of the player's alliance by their power, as it is when this opens.
class allianceMemberBattlePointView : public touchBaseView {
public:
    allianceMemberBattlePointView();

private:
    void showPodium();
    void showList();
    void showOwnRow();

    std::vector<RankingRow> ranking_;
};
