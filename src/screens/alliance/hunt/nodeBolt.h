#pragma once
#include <vector>

#include "engine/time/clock.h"
#include "ui/baseView.h"

class allianceHuntBattleView;
class nodeJiannu;

/// The hunter's crossbow. It slides under the aim and shoots one bolt at a time.
class nodeBolt : public baseView {
public:
    explicit nodeBolt(engine::Body body = "nodeBolt");
    ~nodeBolt() override;
    void setBattleView(allianceHuntBattleView* screen) { battleView_ = screen; }
    void initSchedulerAndManager(const engine::Ref<engine::Clock>& clock);
    void setPowerMode(int mode) { powerMode_ = mode; }  // a HUNTING_POWER_MODE
    int getPowerMode() const { return powerMode_; }

    /// Points are on the screen.
    void updateBoltPos(engine::Vec2 point, bool reset = false);
    void playShotAnim(engine::Vec2 point, int speedMode);  // a gAllianceHuntSpeedMode; nothing while a bolt flies
    bool getIsInCD() const { return isInCD_; }             // a bolt flies

private:
    void launch();
    void land(nodeJiannu& bolt);
    void playShotEffect(engine::Vec2 point, int mode);

    int powerMode_;
    float speedScale_;
    bool isInCD_ = false;
    engine::Vec2 targetPos_{0};
    allianceHuntBattleView* battleView_ = nullptr;
    engine::Ref<engine::Clock> clock_;
    engine::Node* shot_ = nullptr;                   // the crossbow that shoots
    std::vector<engine::Ref<nodeJiannu>> tbJiannu_;  // idle bolts
    engine::Node& sp_arrow_ = child("sp_arrow");
};
