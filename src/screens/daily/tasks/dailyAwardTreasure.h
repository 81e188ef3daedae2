#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

struct DailyChest {
    int index = 1;
    int64_t score = 0;  // the points that unlock it
    bool isReceived = false;
};

/// A chest of the day, which offers one item cheaply once it is unlocked.
class dailyAwardTreasure : public baseView {
public:
    explicit dailyAwardTreasure(engine::Body body = "dailyAwardTreasure");
    void initWithData(const DailyChest& chest);

private:
    void tapped();

    DailyChest chest_;
    engine::Button& button_ = child<engine::Button>("Button_chest");
};
