#pragma once
#include "base/records/mobilization.h"
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"

class commonItemTips;

/// The rewards of all stages. While the points are counted, the player chooses one of each reached stage and claims them together.
class allianceTaskReward : public basePanel {
public:
    allianceTaskReward();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    enum class Lock { Open, Next, Later };  // Next: it can be looked at; Later: not even that
    void buildStages();
    void fillSlot(engine::Node& slot, const StageChoice& choice);
    void listenTo(engine::Node& slot, const StageChoice& choice, Lock lock);
    void choose(const StageChoice& choice);
    void showChosen(int stage);
    int reachedStage() const;
    Lock lockOf(int stage) const;
    void claim();
    void showClaimed();
    void jumpToStage(int stage);

    MobilizationPhase phase_;
    int stageRank_ = 0;  // as it was when it opened
    PersonalMission mission_;
    StageChoices selTable_;
    std::vector<engine::Ref<engine::Node>> tblPanels_;  // stage by stage
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_node");
    engine::Node &template_ = child("Panel_single"), &bottom_ = child("Bottom_Node");
    engine::Button& award_ = child<engine::Button>("btn_award");
};
