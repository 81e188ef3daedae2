/*
 * Declares the panel for one march, filled either by id through req4info or directly with an
 * already filtered march through afterInitData.
 */
#pragma once
#include "screens/worldMap/watchTower/marchDetail.h"

struct MarchKind;

/// All that the watch tower reveals of one march.
class watchTowerDetailView : public marchDetail {
public:
    watchTowerDetailView();
    void req4info(int64_t id);
    void afterInitData(const WatchView& march);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showHead();
    void class2Load(const MarchKind& kind);
    void showRally();
    void showSkills();
    void checkIgnoreBtn();
    void btnHideClick();

    // Stays 0 until a march is requested or shown.
    int64_t myQueueID = 0;
};
