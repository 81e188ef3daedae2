#pragma once
#include "screens/research/technologyNode.h"

/// A technology in a war tree. Every unmet building and prerequisite blocks it; while it is researched a gear of light turns.
class warTechnologyScrollSingle : public technologyNode {
public:
    warTechnologyScrollSingle();
    bool canStudy() const override;

private:
    void showState(State state) override;
    void showGear(bool on);

    static const Look look;
    engine::Node& front_ = child("Node_effect_fg");
    engine::Node& behind_ = child("Node_effect_bg");
    engine::Node& clock_ = child("icon_time");
};
