#pragma once
#include "ui/basePanel.h"

/// The totals of the army, or of the traps, above their kinds.
class troopFlagHead : public basePanel {
public:
    explicit troopFlagHead(engine::Body body = "troopFlagHead");
    void initData(bool isTrap);
    float getMeHeight() const;
};
