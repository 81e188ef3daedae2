#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class atlantisBattlePointKindom;
class atlantisBattlePointPersonal;
class atlantisBattlePointTitle;
class timerLabel;

/// The points of the running battle: of kingdoms, of players, and of players by the battle's titles.
class atlantisBattlePointRank : public basePanel {
public:
    atlantisBattlePointRank();
    void open(const engine::Value& record) override;  // {"inOutWar": true} from outside the battlefield
    void onEnterPanel() override;
    void onMessageListener() override;

private:
    enum Tab { Kingdoms = 1, Players, Titles };
    void choose(int tab);
    void showTime();
    void explain() const;

    int rankType_ = Kingdoms, curState_;
    bool inOutWar_ = false;
    atlantisBattlePointKindom& kingdoms_ = widget<atlantisBattlePointKindom>("CCS_atlantisBattlePointKindom");
    atlantisBattlePointPersonal& players_ = widget<atlantisBattlePointPersonal>("CCS_atlantisBattlePointPersonal");
    atlantisBattlePointTitle& titles_ = widget<atlantisBattlePointTitle>("CCS_atlantisBattlePointTitle");
    engine::Node &glow_ = child("Node_EffectChoose"), &timeRow_ = child("Node_timer");
    timerLabel& time_;
};
