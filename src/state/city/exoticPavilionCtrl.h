#pragma once
#include "state/ctrl.h"

/// How far he is with the exotic pavilion. Only a cheat opens it.
struct PavilionVisit {
    static constexpr std::string_view name = "pavilionVisit";
    bool rewardWaits = false;
    int stage = 0, step = 0;
    KEPT(rewardWaits, stage, step)
};

class exoticPavilionCtrl : public Ctrl {
public:
    bool getIsGetDailyReward() const { return !player<PavilionVisit>().rewardWaits; }
    int getCurStage() const { return player<PavilionVisit>().stage; }
    int getCurStep() const { return player<PavilionVisit>().step; }
};
