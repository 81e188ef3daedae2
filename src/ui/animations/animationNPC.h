#pragma once
#include "ui/basePanel.h"

/// A character who moves a little and blinks. Whoever shows it places it.
class animationNPC : public basePanel {
public:
    animationNPC();
    void setNPCScale(float scale = 1) { figure_.setScale(scale); }
    void setNPCPosition(std::optional<engine::Vec2> pos = {});  // default: the middle of the screen
    void setNPCFlippedX();

private:
    void fitToScreen() override;
    void playBlinkAction();
    engine::Node& figure_ = child("Center_Node_npc");
    engine::Node& eyelid_ = child("et_MM_yanpi");
};
