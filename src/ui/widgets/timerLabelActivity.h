#pragma once
#include "app/game/commonUIWidget/timerLabel.h"

/// A countdown in the plate that activities have, with an hourglass.
class timerLabelActivity : public timerLabel {
public:
    explicit timerLabelActivity(engine::Body body = "timerLabelActivity");
};
