#pragma once
#include "base/records/arena.h"
#include "ui/touchBaseView.h"
#include "ui/widgets/lists/rewardTiles.h"

class ctGridScroll;
class timerLabel;

/// The rewards that the player's ranks have earned in one arena. One button claims them all.
class arenaPriceView : public touchBaseView {
public:
    static constexpr engine::Size rowSize{580, 140};
    static constexpr RewardTiles prizes{.pitch = {100, 100}, .scale = 0.82f};

    arenaPriceView();
    void req4info(int battleType, int blockID);
    void open(const engine::Value& record) override;  // {battleType}
    void onMessageListener() override;

private:
    void initView();
    void countDown();
    engine::Ref<engine::Node> makeRow(const ArenaInfo::PendingReward& reward) const;

    int battleType_ = 0, blockID_ = 0;
    bool isListed_ = false;
    std::vector<ArenaInfo::PendingReward> rewards_;
    ctGridScroll& list_;
    timerLabel& time_;
    engine::Node& template_ = child("Node_single");
};
