#pragma once
#include "base/records/allianceEvents.h"
#include "ui/touchBaseView.h"

/// Asks for help against an enemy: the alliance, or single friends.
class allianceCounterMsgBox : public touchBaseView {
public:
    allianceCounterMsgBox();
    void open(const engine::Value& record) override;
    void initData(const CounterEnemy& enemy) { data_ = enemy; }

private:
    void askAlliance();
    void askFriends();
    CounterEnemy data_;
    engine::Button& alliance_ = child<engine::Button>("Button_alliance");
};
