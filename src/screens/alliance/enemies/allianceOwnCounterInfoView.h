#pragma once
#include "base/records/allianceEvents.h"
#include "ui/touchBaseView.h"

/// Who attacked the player, how often, and what that cost. An ally who was called for help sees the same of the caller's enemy.
class allianceOwnCounterInfoView : public touchBaseView {
public:
    allianceOwnCounterInfoView();
    void open(const engine::Value& record) override;  // a call for help
    void initData(const CounterEnemy& enemy, bool isHelp = false);

private:
    void showLosses();
    void fight();

    CounterEnemy data_;
    bool isHelp_ = false;
    engine::Button& help_ = child<engine::Button>("Button_help");
    engine::Button& fight_ = child<engine::Button>("Button_fight");
};
