#pragma once
#include "base/records/tile.h"
#include "ui/touchBaseView.h"

/// Reveals where the ancient treasure lies and what its boxes may hold, and leads there.
class ancientSecretMapView : public touchBaseView {
public:
    ancientSecretMapView();
    void open(const engine::Value& record) override;
    /// Without a place, (0, 0).
    void initData(std::optional<Tile> data);
    void onExitPanel() override;

private:
    void reveal();
    void showMap();
    void explore();

    Tile position_;
    engine::Ref<engine::Node> shield_;  // while it opens, touches do nothing
    engine::Ref<engine::Node> opening_;
    engine::Node& content_ = child("Center_Node");
    engine::Node& effects_ = child("Center_Node_effect");
};
