#pragma once
#include "base/records/league.h"
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

namespace engine {
class ScrollView;
}

/// How a league battle ended for both sides and for the player. Nothing closes it: its button leads back into the game.
class pyramidBattleNewWinPopView : public touchBaseView {
public:
    pyramidBattleNewWinPopView();
    /// The player's last battle; without one an example.
    void open(const engine::Value& record) override;
    void fitToScreen() override;
    void initData(const LeagueResult& result);
    /// Its parts wait beside the screen, and slide in.
    void prepare4Action();
    void start2Action();

    void close(engine::Node* = nullptr, engine::Phase = engine::Phase::Ended) override {}
    void onExitPanel() override;

private:
    /// What a side's names in the layout begin with, and who fought there.
    struct Side {
        const char* name;
        const LeagueResult::Camp& camp;
        bool hasWon;
    };
    struct Entrance {
        engine::Node* part;
        engine::Vec2 from;  // beside its place
        float delay = 0, seconds = 0.3f;
    };
    void clipBanner(const char* banner, bool isLeft);
    void showSide(const Side& side);
    void showRewards(const std::vector<ItemStack>& rewards);
    void showEnd(bool isWin);
    void btnOkClick() { leave(); }
    void endTime(float) { leave(); }
    void leave();

    std::vector<Entrance> entrances_;
    std::vector<std::pair<engine::Text*, int64_t>> counted_;  // points that roll in
    bool isLeaving_ = false;
    engine::Node &top_ = child("Top_Node"), &fighters_ = child("Top_Panel_list");
    engine::ScrollView& rewards_;
};
