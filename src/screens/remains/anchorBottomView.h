#pragma once
#include "base/records/seasonalWar.h"
#include "screens/remains/remainsWarAttackWidget.h"
#include "ui/basePanel.h"

/// Below a watched battle: settings, players, and what both sides fight for. It also hears of attacks and of the end.
class anchorBottomView : public basePanel {
public:
    explicit anchorBottomView(engine::Body body = "anchorBottomView");
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void countContested();
    void showAttack(const RemainsAttack& attack);
    engine::Ref<remainsWarAttackWidget> attack_;
    bool hasCard_ = false;
};
