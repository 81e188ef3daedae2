#pragma once
#include "app/game/basePanel.h"
#include "app/records/seasonalWar.h"
#include "engine/text/text.h"

class anchorSearchBase;

/// One line that names the latest attack in the watched battle.
class remainsWarAttackWidget : public baseView {
public:
    explicit remainsWarAttackWidget(engine::Body body = "remainsWarAttackWidget");
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void updateAttackInfo(const RemainsAttack& attack);
};

/// Over a watched battle: its score, and the way to both teams.
class anchorTopView : public basePanel {
public:
    explicit anchorTopView(engine::Body body = "anchorTopView");

private:
    anchorSearchBase& score_ = widget<anchorSearchBase>("CCS_anchorSearchBase_title");
};

/// Below it: settings, players, and what both sides fight for. It also hears of attacks and of the end.
class anchorBottomView : public basePanel {
public:
    explicit anchorBottomView(engine::Body body = "anchorBottomView");
    void onMessageListener() override;

private:
    void countContested();
    void showAttack(const RemainsAttack& attack);
    engine::Ref<remainsWarAttackWidget> attack_;
};
