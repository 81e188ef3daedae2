#pragma once
#include "engine/widget/widgets.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "ui/baseView.h"

/// One of the four places for treasures. A tap opens what is there, or leads to the fountain.
class endlessTreasureSingle : public baseView {
public:
    explicit endlessTreasureSingle(engine::Body body = "endlessTreasureSingle");
    void open(const engine::Value&) override { initData(1, {.tID = 1, .status = gEndlessTreasureStatus::READY}); }
    void initData(int index, const EndlessTreasure& data);

private:
    void btnTouchClick();
    void mirror();
    void showStatus();
    void showDiggingQueue();
    void showDark() { tint({200, 200, 200}); }
    void showNoraml() { tint({}); }
    void tint(engine::Colour colour);

    int index_ = 1;
    EndlessTreasure data_;
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& statusText_ = child<engine::Text>("Text_status");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Image& box_ = child<engine::Image>("Image_box");
    engine::Node& effect_ = child("Node_effect");  // the treasure's own
};
