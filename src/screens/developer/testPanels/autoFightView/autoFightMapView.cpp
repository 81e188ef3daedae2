/*
 * Shows the battlefield in a view that scrolls both ways and zooms. The map is made with the
 * panel, so its groups set out at once; the button only starts the loss of life through starWar().
 */
#include "screens/developer/testPanels/autoFightView/autoFightMapView.h"

#include "engine/list/scrollView.h"
#include "screens/developer/testPanels/autoFightView/autoBaseMap.h"
#include "ui/viewClass.h"

REGISTER_VIEW(autoFightMapView)

static constexpr engine::Size containerSize{960, 1440};
static constexpr engine::Vec2 containerMiddle{containerSize.w / 2, containerSize.h / 2};

// The scroll view goes in at order -1, behind what the panel holds at 0 or above.
autoFightMapView::autoFightMapView(engine::Body body)
    : developerPanel(std::move(body)),
      viewScrollView_(node().add(engine::create<engine::ScrollView>(), -1)),
      firstMapViewCell_(engine::create<autoBaseMap>()) {
    viewScrollView_.setAnchor({0, 0});
    viewScrollView_.setAxis(engine::ScrollView::Axis::Both);
    viewScrollView_.setZoomRange(0.75f, 1.35f);
    viewScrollView_.setBounce(false);
    viewScrollView_.setInertia(0.35f);
    firstMapViewCell_->node().setAnchor({0.5f, 0.5f});
    // Middle lies on middle, so the map stays centred in the container whatever its own size.
    firstMapViewCell_->node().setPosition(containerMiddle);
    viewScrollView_.content().add(firstMapViewCell_);
    auto& btnStar = child<engine::Button>("Button_star");
    btnStar.setTitle("开战");
    btnStar.onClick([this] { firstMapViewCell_->starWar(); });
}

void autoFightMapView::fitToScreen() {
    viewScrollView_.setSize(engine::screenSize());
    viewScrollView_.setContentSize(containerSize);
    // Both sizes are set first, since the place to look at lies within them.
    viewScrollView_.lookAt(containerMiddle);
}
