#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/arena.h"

class ctGridScroll;
class timerLabel;
namespace engine {
class VirtualList;
}

/// The rewards that the player's ranks have earned in one arena. One button claims them all.
class arenaPriceView : public touchBaseView {
public:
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

/// What the ranks of one section earn each day.
class arenaPriceShowView : public touchBaseView {
public:
    arenaPriceShowView();
    void initData(int battleType, int blockID, int index);
    void open(const engine::Value& record) override;  // {battleType, blockID}

private:
    engine::VirtualList& list_;
    engine::Node& template_ = child("Node_single");
};
