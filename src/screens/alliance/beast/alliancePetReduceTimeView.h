#pragma once
#include "base/records/allianceEvents.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class timerLabel;

/// The wait for the alliance's next beast. Members shorten it for gold, and see who has done so.
class alliancePetReduceTimeView : public basePanel {
public:
    alliancePetReduceTimeView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void showData(const PetData& data);
    void refresh();
    void refreshRows();
    void restartCountdown();
    void openSelection();
    void reduce();

    std::vector<PetWaitCut> reduceList_;
    int64_t reduceNum_ = 0, totalTime_ = 0;
    timerLabel& remainTime_;
    engine::ProgressBar& progress_ = child<engine::ProgressBar>("LoadingBar_progress");
    engine::Node& template_ = child("Panel_combine");
};
