#pragma once
#include "ui/widgets/timerLabel.h"

/// A countdown in the plate that activities have, with an hourglass.
class timerLabelActivity : public timerLabel {
public:
    explicit timerLabelActivity(engine::Body body = "timerLabelActivity");
};
