#include "app/common/helpers/awaitedSign.h"

#include <algorithm>

#include "app/common/helpers/loading.h"
#include "app/game/commonView/commonLoading.h"
#include "state/realm/answers.h"

static bool showsLoading(const engine::Node& node) {
    return node.visible() &&
           (node.attached<commonLoading>() || std::ranges::any_of(node.children(), [](const auto& child) { return showsLoading(*child); }));
}

void updateAwaitedSign() {
    static engine::WeakRef<commonLoading> shown;
    const Awaited awaited = awaitedSinceTouch();
    commonLoading* sign = shown.get();
    if (awaited == Awaited::Nothing) {
        if (sign) sign->node().remove();
        return;
    }
    if (!sign && showsLoading(engine::scene())) return;
    if (!sign) shown = sign = &VeskDShowLoading(nullptr, {.isTransparent = true});
    sign->takeTouches(awaited == Awaited::Purchase);
}
