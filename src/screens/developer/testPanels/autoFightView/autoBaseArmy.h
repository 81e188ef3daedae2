#pragma once
#include "screens/developer/testPanels/autoFightView/autoFightDefine.h"
#include "ui/baseView.h"

/// One soldier. His group moves, turns and fights for him.
class autoBaseArmy : public baseView {
public:
    autoBaseArmy(int soliderType, std::string_view imgNameAngle);

    /// From where he stands; also in another node's space.
    engine::Rect getArmyRect() { return armyRect_ = {location_.x, location_.y, size_.w, size_.h}; }
    engine::Rect getArmyRect(const engine::Node& space) const;
    SoldierState getState() const { return state_; }

private:
    void updateArmyAction();
    void updateRotation();
    std::string_view getArmyActionName() const;

    int soliderType_;
    SoldierState state_ = SoldierStateNone;
    float rotation_ = -90;  // clockwise from the north: which of his pictures are shown
    engine::Size size_;
    engine::Vec2 location_{0};
    engine::Rect armyRect_;
    engine::Sprite& spriteArmy_;
};
