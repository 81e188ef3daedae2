#pragma once
#include "screens/developer/testPanels/developerPanel.h"

class autoBaseMap;
namespace engine {
class ScrollView;
}

/// Ten groups of archers find and fight each other on a map.
class autoFightMapView : public developerPanel {
public:
    explicit autoFightMapView(engine::Body body = "autoFightMapView");
    autoBaseMap& map() const { return *firstMapViewCell_; }

protected:
    void fitToScreen() override;

private:
    engine::ScrollView& viewScrollView_;
    engine::Ref<autoBaseMap> firstMapViewCell_;
};
