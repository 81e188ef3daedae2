#include "ui/panels/awaitedSign.h"

#include <algorithm>

#include "state/realm/answers.h"
#include "ui/basePanel.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"

static bool showsLoading(const engine::Node& node) {
    return node.visible() &&
           (node.attached<commonLoading>() || std::ranges::any_of(node.children(), [](const auto& child) { return showsLoading(*child); }));
}

/// Of the panels that his touch left open, the highest that still is; the scene if it left none, and he is there.
static engine::Node* placeOf(const Awaited& awaited) {
    static uint64_t lastTouch = 0;
    static std::vector<engine::WeakRef<engine::Node>> places;
    if (std::exchange(lastTouch, awaited.step) != awaited.step) {
        places.clear();
        for (const auto& panel : VeskDPanelManager())
            if (!panel->isLeaving()) places.emplace_back(&panel->node());
        if (places.empty()) places.emplace_back(&engine::scene());
    }
    const auto isLeft = [](const auto& place) { return !place.get() || !place.get()->inScene(); };
    while (!places.empty() && isLeft(places.back())) places.pop_back();
    if (!awaited.step || places.empty()) return nullptr;
    engine::Node* place = places.back().get();
    return place == &engine::scene() && VeskDCurrentTopPanelFromManager() ? nullptr : place;
}

void updateAwaitedSign() {
    static engine::WeakRef<commonLoading> shown;
    const Awaited awaited = awaitedSinceTouch();
    engine::Node* place = placeOf(awaited);
    commonLoading* sign = shown.get();
    if (sign && sign->node().parent() != place) sign->node().remove(), sign = nullptr;
    if (!place || (!sign && showsLoading(engine::scene()))) return;
    if (!sign) shown = sign = &VeskDShowLoading(place, {.timeOut = 0, .isShadow = true});
    sign->takeTouches(awaited.isPurchase && place != &engine::scene());
}
