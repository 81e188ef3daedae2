#pragma once
#include "screens/arena/arenaCards.h"
#include "ui/touchBaseView.h"

/// The three cards of a won challenge, alone: it closes once they are turned.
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
