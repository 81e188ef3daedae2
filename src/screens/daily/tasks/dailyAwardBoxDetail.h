#pragma once
#include "engine/widget/widgets.h"
#include "screens/daily/tasks/dailyAwardBox.h"
#include "ui/touchBaseView.h"

/// What a box on the bar of points holds.
class dailyAwardBoxDetail : public touchBaseView {
public:
    dailyAwardBoxDetail();
    void open(const engine::Value& record) override;  // {index}
    void onMessageListener() override;
    void initWithData(const DailyBox& box);

private:
    void claim();

    DailyBox box_;
    engine::Button& claim_ = child<engine::Button>("Button_claim");
    engine::Node& pattern_ = child("Node_single");
};
