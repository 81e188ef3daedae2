#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// The letter that leads a member into the alliance's land: to build the palace, to move his city beside it, to take the reward.
class AllianceBuildingGuideView : public touchBaseView {
public:
    AllianceBuildingGuideView();
    void initData(int kind);  // gGuideType
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void initUI();
    void initReward();
    void act();

    int kind_ = 0;
    engine::Text& step_ = child<engine::Text>("txtPs");
    engine::Text& label_ = child<engine::Text>("Text_go");
    engine::Node& ready_ = child("FileNode_ani");
    engine::Node& rewards_ = child("Node_award");
    engine::Ref<engine::Node> glow_;
};
