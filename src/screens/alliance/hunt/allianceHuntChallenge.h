#pragma once
#include "screens/alliance/hunt/allianceHuntRank.h"

/// Where the player chooses a rival, and then the hero who leads his hunt.
class allianceHuntChallenge : public huntRanking {
public:
    allianceHuntChallenge();
    void initChallengeTimes(int times) { times_ = times; }  // challenges spent on the next battle
    void open(const engine::Value& record) override;        // {times}

private:
    void prepareRow(nodeRankItem& row) override;
    void challenge(const HuntRival& rival);
    int times_ = 1;
};
