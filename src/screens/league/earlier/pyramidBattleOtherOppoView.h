#pragma once
#include "base/records/league.h"
#include "ui/basePanel.h"

class ctGridScroll;

/// Who fights whom in this round of the earlier league.
class pyramidBattleOtherOppoView : public basePanel {
public:
    pyramidBattleOtherOppoView();
    void onMessageListener() override;

protected:
private:
    using Match = std::array<LeagueAlliance, 2>;
    void initView(const std::vector<Match>& matches);

    engine::Node& model_ = child("Panel_single");
    ctGridScroll& list_;
};
