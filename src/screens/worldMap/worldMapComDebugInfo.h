#pragma once
#include "ui/baseView.h"

class worldMapView;

/// For developers: every tile's coordinates, and a box of figures about the view.
class worldMapComDebugInfo : public baseView {
public:
    explicit worldMapComDebugInfo(worldMapView& map);
    /// Shows the box, or hides it again: zoom, the map's steps of detail, what is in view.
    void initDebugView();
    void toggleCoordinates();
    void onMessageListener() override;

private:
    void showCoordinates();
    void showFigures();

    worldMapView& map_;
    engine::Ref<engine::Node> coordinates_;
    engine::Node& box_ = child("Image_box");
};
