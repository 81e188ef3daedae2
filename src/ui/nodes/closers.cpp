#include "ui/nodes/closers.h"

#include <algorithm>

#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"

namespace {
struct Closer : engine::Node {
    explicit Closer(engine::Fn<> closes) : close(std::move(closes)) {}
    engine::Fn<> close;
};
}  // namespace

engine::Node& addCloser(engine::Node& area, engine::Fn<> close) {
    constexpr float farther = 3000;  // than any screen reaches
    auto& closer = area.parent()->add(engine::create<Closer>(std::move(close)), area.z() - 1);
    closer.setSize({2 * farther, 2 * farther});
    closer.setPosition({-farther, -farther});
    closer.setVisible(false);
    engine::setOverlaps(closer);
    engine::onTouch(closer, [&area, &closer](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Ended && !area.contains(touch.point)) closer.close();
        return true;
    });
    return closer;
}

bool closeOpenList(engine::Node& within) {
    if (!within.visible()) return false;
    if (auto* closer = dynamic_cast<Closer*>(&within)) return closer->close(), true;
    const std::vector<engine::Ref<engine::Node>> children = within.children();  // closing may change them
    return std::ranges::any_of(children, [](const auto& child) { return closeOpenList(*child); });
}
