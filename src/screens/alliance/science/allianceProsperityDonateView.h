#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class allianceProsperityDonateBtn;
class timerLabel;

/// Donations that fill the bar of popularity, so many a day.
class allianceProsperityDonateView : public touchBaseView {
public:
    allianceProsperityDonateView();
    void onMessageListener() override;
    void onExitPanel() override;

private:
    void initData();
    void refreshTime();
    void refreshProsperity();
    void refreshPopularity();
    void donateBtnCallBack(int donateType);

    std::vector<allianceProsperityDonateBtn*> buttons_;
    double prePercent_ = 0;        // the highest that was seen
    bool needExitEffect_ = false;  // the bar has begun anew meanwhile
    bool isLock_ = false;
    timerLabel& time_;
    engine::Node& timePlate_ = child("Node_time");
};
