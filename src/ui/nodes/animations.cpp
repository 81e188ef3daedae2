/*
 * Loads layouts and starts the motion they hold, on a node built from the layout or on one that
 * stands already. Each way of playing ends in play(), which sets the speed before it starts the
 * timeline and hands a null timeline back untouched. Where a clock is given, the node takes it
 * before its motion starts.
 */
#include "ui/nodes/animations.h"

#include "engine/time/clock.h"

using engine::Node;
using engine::Ref;
using engine::Timeline;

static Ref<Timeline> play(Ref<Timeline> timeline, const LayoutMotion& motion) {
    if (!timeline) return timeline;
    timeline->setSpeed(motion.speed);
    // Asks whether the indices are given, not what they are, so a startIndex of 0 counts. With
    // only one of them the range falls back to 0 and -1.
    const bool isPart = motion.startIndex && motion.endIndex;
    timeline->play(motion.loop, isPart ? *motion.startIndex : 0, isPart ? *motion.endIndex : -1);
    return timeline;
}

Ref<Node> VeskDCreatAnimationEx(std::string_view layout, const LayoutMotion& motion) {
    auto node = engine::loadLayout(layout);
    if (node) play(node->timeline(), motion);
    return node;
}
Ref<Timeline> VeskDCreatAnimationEx(std::string_view layout, Node& node, const LayoutMotion& motion) {
    return play(Timeline::load(layout, node), motion);
}
Ref<Node> VeskDCreatAnimation(std::string_view layout, bool loop) { return VeskDCreatAnimationEx(layout, {.loop = loop}); }
Ref<Timeline> VeskDCreatAnimation(std::string_view layout, Node& node, bool loop) {
    return VeskDCreatAnimationEx(layout, node, {.loop = loop});
}

Ref<Node> VeskDCreatAnimationParam(const ClockedMotion& param) {
    const bool isNew = !param.animationNode;
    const Ref<Node> node = isNew ? engine::loadLayout(param.cssFileName) : param.animationNode;
    if (!node) return node;
    // A node that stands already keeps its clock unless the reset is forced.
    if (param.clock && (isNew || param.bForceResetScheduler)) VeskDSetNodeSchedulerAndManager(*node, param.clock);
    VeskDCreatAnimationEx(param.cssFileName, *node, param.motion);
    return node;
}

void VeskDSetNodeSchedulerAndManager(Node& node, const Ref<engine::Clock>& clock) { node.useClock(clock, true); }
void VeskDSetNodesSchedulerAndManager(NodeList nodes, const Ref<engine::Clock>& clock) {
    for (Node* node : nodes) VeskDSetNodeSchedulerAndManager(*node, clock);
}

void VeskDResetCsbAnimation(std::string_view layout, Node& node, int frame) {
    if (auto timeline = Timeline::load(layout, node)) timeline->holdAt(frame);
}
