#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonItemAward;

/// The gifts of prosperity that wait for the player; he takes them all at once.
class allianceProsperityRewardPopView : public touchBaseView {
public:
    allianceProsperityRewardPopView();
    void onMessageListener() override;

private:
    void initData();
    void btnReceiveCallback();

    int64_t rewardsCount_ = 0;
    commonItemAward& reward_;
    engine::Button& receive_ = child<engine::Button>("Button_receive");
};
