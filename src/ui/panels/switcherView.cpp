#include "ui/panels/switcherView.h"

#include "engine/action/action.h"
#include "ui/nodes/refit.h"
#include "ui/timers.h"

namespace {
constexpr float fading = 0.25f, patience = 10;
}

switcherView::switcherView(engine::Fn<> covered, const char* layout) : ccsView(layout), covered_(std::move(covered)) {
    fillScreen(node());
    child("Node_sign").run(engine::forever(engine::rotateBy(3, -360)));
}

void switcherView::fitToScreen() { layoutRoot()->setPosition({0, (engine::screenSize().h - layoutRoot()->size().h) / 2}); }

void switcherView::showSwitcher(engine::Node& scene) {
    node().setOpacity(0);
    scene.add(engine::Ref<engine::Node>(&node()), 1000);
    node().run(engine::sequence({engine::fadeTo(fading, 255), engine::call([this] { covered_(); })}));
    VeskDCreateDelayTimer(
        id(), [this] { closeSwitcher(); }, patience);
}

void switcherView::closeSwitcher() {
    if (std::exchange(closing_, true)) return;
    node().stopActions();
    node().run(engine::sequence({engine::fadeTo(fading, 0), engine::removeSelf()}));
}
