#pragma once
#include "app/game/buildView/arenaView/arenaCards.h"
#include "app/game/commonView/touchBaseView.h"
#include "app/records/arena.h"

/// A fight in the arena: both lords while it is decided, then who won, three cards and the report.
class arenaResultView : public touchBaseView {
public:
    arenaResultView();
    void initData(const ArenaPlayer& myInfo, const ArenaPlayer& enemyInfo, int battleType);
    void open(const engine::Value& record) override;  // an example
    void onMessageListener() override;
    void onExitPanel() override;

private:
    void resultBack(const MESSAGE_SERVER_ARENA_RESULTBACK& result);
    void refused();
    void showReport();
    void waitForResult(bool waits);

    ArenaPlayer myInfo_, enemyInfo_;
    int battleType_ = 0;
    FightReport report_;
    ArenaCards cards_{node()};
};

/// The same three cards alone: it closes once they are turned.
class arenaChooseCard : public touchBaseView {
public:
    arenaChooseCard();
    void initData(std::vector<ItemStack> randFlipAward) { cards_.setAwards(std::move(randFlipAward)); }
    void open(const engine::Value& record) override;  // {awards: [{id, count}]}
    void endShow() override;
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

private:
    ArenaCards cards_{node()};
};
