#pragma once
#include "app/game/baseView.h"
#include "engine/text/text.h"

/// Stands in place of the alliance's chat while the player has none.
class chatJoinAlliance : public baseView {
public:
    explicit chatJoinAlliance(engine::Body body = "chatJoinAlliance");
    void onMessageListener() override;

private:
    void fitToScreen() override;

    engine::Text& tip_ = child<engine::Text>("textTip");
};
