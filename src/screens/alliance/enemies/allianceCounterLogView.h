#pragma once
#include "base/records/ids.h"
#include "ui/touchBaseView.h"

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
