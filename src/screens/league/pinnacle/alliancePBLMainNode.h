#pragma once
#include "screens/league/leagueHubPanel.h"

/// The hub's panel during a pinnacle season, in which legions also draw their places. One that isn't in it sees the regular season's steps.
class alliancePBLMainNode : public leagueHubPanel {
public:
    explicit alliancePBLMainNode(engine::Body body = "alliancePBLMainNode");

    enum class PBLState { READ_APPLY = 1, START_APPLY, WAIT_APPLY_END, WAIT_MATCH, WAIT_DRAW, START_DRAW, EMPTY, PREPARE, ENTER };
    /// By the legion's state, the season's, and the kind of its matches. `isOut`: in group C, whose legions reach no finals.
    static PBLState change2state(int legion, int season, int match, bool isOut);
    /// On low screens the season's emblem stands right on the board.
    static float height() { return isHighScreen() ? 1090 : 800; }

protected:
    void fitToScreen() override;
    void redraw() override;
    void tick() override;
    bool lacksLegion() const override;
    void showCreate() override;
    void showStep(std::string_view head) override;
    void showWaiting() override;
    void changeBg(bool isEnter) override;

private:
    static bool isHighScreen() { return engine::screenSize().h >= 1200; }
    void showSeason();
    void initWaitApply();
    void initStarApply();
    void initWaitMatch();
    void initStarDraw();
    void updatePoint();
    void btnApplyClick();

    engine::Node& points_ = child("Node_point");
};
