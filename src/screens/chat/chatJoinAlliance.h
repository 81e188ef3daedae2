#pragma once
#include "engine/text/text.h"
#include "ui/baseView.h"

/// Stands in place of the alliance's chat while the player has none.
class chatJoinAlliance : public baseView {
public:
    explicit chatJoinAlliance(engine::Body body = "chatJoinAlliance");
    void onMessageListener() override;

private:
    void fitToScreen() override;

    engine::Text& tip_ = child<engine::Text>("textTip");
};
