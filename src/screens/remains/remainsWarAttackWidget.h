#pragma once
#include "base/records/seasonalWar.h"
#include "ui/baseView.h"

/// One line that names the latest attack in the watched battle.
class remainsWarAttackWidget : public baseView {
public:
    explicit remainsWarAttackWidget(engine::Body body = "remainsWarAttackWidget");
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void updateAttackInfo(const RemainsAttack& attack);
};
