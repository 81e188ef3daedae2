#pragma once
#include "screens/worldMap/watchTower/marchDetail.h"

/// What is known of one troop of Roman souls.
class watchTowerDetailSoulView : public marchDetail {
public:
    watchTowerDetailSoulView();
    void afterInitData(const WatchView& march);
    void open(const engine::Value& record) override;
    void onMessageListener() override;
};
