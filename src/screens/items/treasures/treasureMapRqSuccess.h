#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// A treasure map was composed, or its search has begun: then a trail runs across the map. Each leads on to the screen of the search.
class treasureMapRqSuccess : public touchBaseView {
public:
    enum VIEW_TYPE { COMPOSE_SUCCESS = 1, USE_SUCCESS = 2 };
    treasureMapRqSuccess();
    void initData(VIEW_TYPE viewType, ItemId tressureMapID);
    void open(const engine::Value& record) override;
    void onExitPanel() override;

private:
    void showWay();
    bool hasTime() const;
    void openSearch();

    VIEW_TYPE viewType_ = COMPOSE_SUCCESS;
    ItemId tressureMapID_ = 0;
    std::optional<int64_t> ends_;  // the map fades, or its search is over; none: it is an example
    engine::Node& map_ = child("Node_Map");
    engine::Image& title_ = child<engine::Image>("frame_title");
    engine::Button& sure_ = child<engine::Button>("Button_Sure");
};
