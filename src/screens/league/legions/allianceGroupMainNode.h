#pragma once
#include "screens/league/leagueHubPanel.h"

/// The hub's panel during the regular season, with the legion's place among all, and the way to a pinnacle season that is near.
class allianceGroupMainNode : public leagueHubPanel {
public:
    explicit allianceGroupMainNode(engine::Body body = "allianceGroupMainNode");
    void onMessageListener() override;

protected:
    void redraw() override;
    void tick() override;
    void showStep(std::string_view head) override;
    void showWaiting() override;

private:
    void showMatch();
    void showRank(const LegionRanking& ranking);

    engine::Node& rank_ = child("Node_rank");
};
