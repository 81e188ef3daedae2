/*
 * Keeps one waiting sign over the place where the player's touch asked for something. At each
 * update placeOf() turns the awaited touch into a node, and the sign is put there, left standing
 * or removed.
 */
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
static engine::Node* placeOf(uint64_t touch) {
    static uint64_t lastTouch = 0;
    static std::vector<engine::WeakRef<engine::Node>> places;
    // The places are listed once for each new touch; later calls only drop those that have gone,
    // so a panel opened meanwhile doesn't get the sign.
    if (std::exchange(lastTouch, touch) != touch) {
        places.clear();
        for (const auto& panel : VeskDPanelManager())
            if (!panel->isLeaving()) places.emplace_back(&panel->node());
        if (places.empty()) places.emplace_back(&engine::scene());
    }
    const auto isLeft = [](const auto& place) { return !place.get() || !place.get()->inScene(); };
    while (!places.empty() && isLeft(places.back())) places.pop_back();
    if (!touch || places.empty()) return nullptr;
    engine::Node* place = places.back().get();
    // An open panel covers the scene, which then gets no sign.
    return place == &engine::scene() && VeskDCurrentTopPanelFromManager() ? nullptr : place;
}

void updateAwaitedSign() {
    static engine::WeakRef<commonLoading> shown;
    engine::Node* place = placeOf(awaitedTouch());
    const bool stands = shown.get() && shown.get()->node().parent() == place;
    if (shown.get() && !stands) shown.get()->node().remove();
    // The old sign is removed before this search, or it would be found itself and keep the new one
    // away.
    if (place && !stands && !showsLoading(engine::scene())) shown = &VeskDShowLoading(place, {.timeOut = 0, .isShadow = true});
}
