#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/ids.h"

/// Who has taken how much power from an enemy.
class allianceCounterLogView : public touchBaseView {
public:
    allianceCounterLogView();
    void open(const engine::Value& record) override;  // {uid}
    void onMessageListener() override;
    void initData(Uid enemy);

private:
    Uid enemy_ = 0;
    engine::Node& template_ = child("Node_copy");
};
