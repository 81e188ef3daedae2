#pragma once
#include "base/records/allianceEvents.h"
#include "ui/touchBaseView.h"

/// An enemy of the alliance: how far it has struck back, for which reward, whom he attacked, and how long there is time.
class allianceCounterInfoView : public touchBaseView {
public:
    allianceCounterInfoView();
    void open(const engine::Value& record) override;  // {uid}
    void onMessageListener() override;
    void initData(const CounterEnemy& enemy);

private:
    void fill();
    void showRewards();
    void showAttacked();
    void countDown();

    CounterEnemy data_;
    bool isCounting_ = false;
    engine::Node& lose_ = child("ScrollView_lose");
    engine::Node& template_ = child("Node_copy");
};
