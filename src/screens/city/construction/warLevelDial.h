#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// How far a building is on its way to the next war level: an arc that runs there from where it stood, with sparks at its tip.
class warLevelDial : public baseView {
public:
    explicit warLevelDial(engine::Body body = "warLevelDial");
    void open(const engine::Value& record) override;
    /// `progress` is a share; ten upgrades fill it.
    void initWarView(int level, int next, double progress);
    void startAgain() { firstRunWar = true; }

private:
    void showArc(float share);
    bool firstRunWar = true;
    float shown_ = 0, aim_ = 0;                                          // shares
    engine::RadialBar& warBarTo = child<engine::RadialBar>("warBarTo");  // with the next upgrade
    engine::RadialBar& warBarCur = child<engine::RadialBar>("warBarCur");
    engine::Node& sparks_ = child("Node_effect");
    engine::Image& current_ = child<engine::Image>("icon_warCur");
    engine::Image& next_ = child<engine::Image>("icon_warTo");
    engine::Text& percent_ = child<engine::Text>("Text_warPro");
};
