#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class timerLabel;

/// The treasure maps that were found whole, one on each page: how good the treasure is, where it lies, and the way there.
class treasureMapView : public touchBaseView {
public:
    treasureMapView();
    void setItemCount(ItemId itemID);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void begin();
    void draw();
    void showSketch(int treasureMapType);
    void turn(int step);
    void askFor(int first, int last);
    void gotoTreasure();

    ItemId itemID_ = 0;
    int page_ = 1, count_ = 0;
    std::set<int> asked_;   // pages whose maps were asked for
    std::set<int> placed_;  // ... whose maps had no place, and were given one
    timerLabel& remaining_;
    timerLabel& pause_;
    engine::Node& pauseRow_ = child("Node_time");
    engine::Button& go_ = child<engine::Button>("Button_Go");
    engine::Button& move_ = child<engine::Button>("Button_refreshPos");
};
