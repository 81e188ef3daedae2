#pragma once
#include "engine/action/action.h"
#include "engine/widget/widgets.h"
#include "state/army/armyLogic.h"
#include "ui/baseView.h"

/// A soldier or trap on its pedestal. The elite and star soldiers move; traps float in their fire and dust.
class soldierFigure : public baseView {
public:
    explicit soldierFigure(engine::Body body = "soldierFigure");
    void initData(const armyLogic::Trainable& entry);

private:
    void showMoving();
    void showPortrait();
    void showTrap();
    void addTrapEffectByArmyType();
    void soldierEnterAct(engine::Node& target);

    armyLogic::Trainable entry_;
    ItemId held_ = 0;     // who moves in the holder
    bool isOpen_ = true;  // until the first one has come in
    engine::Image& portrait_ = child<engine::Image>("Image_army");
    engine::Node& holder_ = child("Node_Spine_elite");
    engine::Node& star_ = child("Node_starArmy");
    engine::Node& base_ = child("Node_armyBase");
    const engine::Vec2 home_ = portrait_.position(), basePlace_ = base_.position();
};
