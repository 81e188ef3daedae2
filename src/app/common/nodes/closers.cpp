#include "app/common/nodes/closers.h"

#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"

engine::Node& addCloser(engine::Node& area, engine::Fn<> close) {
    constexpr float farther = 3000;  // than any screen reaches
    auto& closer = area.parent()->add(engine::create<engine::Node>(), area.z() - 1);
    closer.setSize({2 * farther, 2 * farther});
    closer.setPosition({-farther, -farther});
    closer.setVisible(false);
    engine::setOverlaps(closer);
    engine::onTouch(closer, [&area, close = std::move(close)](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Ended && !area.contains(touch.point)) close();
        return true;
    });
    return closer;
}
