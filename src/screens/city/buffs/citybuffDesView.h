#pragma once
#include "ui/touchBaseView.h"

/// What the winners of the conquest war have, and how long.
class citybuffDesView : public touchBaseView {
public:
    citybuffDesView();
    void initKingBattleData();
    void open(const engine::Value&) override { initKingBattleData(); }
};
