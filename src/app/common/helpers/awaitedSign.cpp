#include "app/common/helpers/awaitedSign.h"

#include <algorithm>

#include "app/common/helpers/loading.h"
#include "app/common/helpers/panelManager.h"
#include "app/game/basePanel.h"
#include "app/game/commonView/commonLoading.h"
#include "state/realm/answers.h"

static bool showsLoading(const engine::Node& node) {
    return node.visible() &&
           (node.attached<commonLoading>() || std::ranges::any_of(node.children(), [](const auto& child) { return showsLoading(*child); }));
}

void updateAwaitedSign() {
    static engine::WeakRef<commonLoading> shown;
    static uint64_t lastTouch = 0;
    static size_t asking = 0;  // of the open panels, those that were open when he asked
    const Awaited awaited = awaitedSinceTouch();
    const auto panels = VeskDPanelManager();
    asking = std::exchange(lastTouch, awaited.step) == awaited.step ? std::min(asking, panels.size()) : panels.size();

    engine::Node& place = asking ? panels[asking - 1]->node() : engine::scene();
    commonLoading* sign = shown.get();
    if (sign && (!awaited.step || sign->node().parent() != &place)) sign->node().remove(), sign = nullptr;
    if (!awaited.step || (!sign && showsLoading(engine::scene()))) return;
    if (!sign) shown = sign = &VeskDShowLoading(&place, {.timeOut = 0, .isShadow = true});
    sign->takeTouches(asking && awaited.isPurchase);
}
