#pragma once
#include "app/game/commonView/touchBaseView.h"

struct Alliance;

/// The alliances that a player may join.
class allianceJoinView : public touchBaseView {
public:
    allianceJoinView();
    void onMessageListener() override;

private:
    void refresh();
    void fill(engine::Node& row, const Alliance& alliance);
};
