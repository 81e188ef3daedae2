#include "app/common/animations.h"

#include "engine/time/clock.h"

using engine::Node;
using engine::Ref;
using engine::Timeline;

static Ref<Timeline> play(Ref<Timeline> timeline, Node& node, const LayoutMotion& motion) {
    if (!timeline) return timeline;
    if (motion.clock) node.useClock(motion.clock, true);
    timeline->setSpeed(motion.speed);
    timeline->play(motion.loop, motion.startIndex, motion.endIndex);
    return timeline;
}

Ref<Node> VeskDCreatAnimation(std::string_view layout, const LayoutMotion& motion) {
    auto node = engine::loadLayout(layout);
    if (node) play(node->timeline(), *node, motion);
    return node;
}

Ref<Timeline> VeskDCreatAnimation(std::string_view layout, Node& node, const LayoutMotion& motion) {
    return play(Timeline::load(layout, node), node, motion);
}

void VeskDResetCsbAnimation(std::string_view layout, Node& node, int frame) {
    if (auto timeline = Timeline::load(layout, node)) timeline->holdAt(frame);
}
