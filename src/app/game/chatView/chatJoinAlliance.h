#pragma once
#include "app/game/baseView.h"

/// Stands in place of the alliance's chat while the player has none.
class chatJoinAlliance : public baseView {
public:
    explicit chatJoinAlliance(engine::Body body = "chatJoinAlliance");

private:
    void fitToScreen() override;
};
