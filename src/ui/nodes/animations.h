#pragma once
#include <optional>
#include <string_view>

#include "engine/layout/layout.h"
#include "ui/nodes/arrange.h"

/// How the motion that a layout holds is played: from frame to frame, at so many times its speed.
struct LayoutMotion {
    bool loop = true;
    float speed = 1;
    std::optional<int> startIndex, endIndex;  // of a part; unless both are given, the whole is played
};
/// Loads a layout and plays its motion; null when there is none of that name.
engine::Ref<engine::Node> VeskDCreatAnimation(std::string_view layout, bool loop = true);
/// The same for a part of the motion, or at another speed.
engine::Ref<engine::Node> VeskDCreatAnimationEx(std::string_view layout, const LayoutMotion& motion);
/// Plays it on a node that stands already: its children are found by their names.
engine::Ref<engine::Timeline> VeskDCreatAnimation(std::string_view layout, engine::Node& node, bool loop = true);
/// The same for a part of it.
engine::Ref<engine::Timeline> VeskDCreatAnimationEx(std::string_view layout, engine::Node& node, const LayoutMotion& motion);
/// Puts the node into the state of one frame.
void VeskDResetCsbAnimation(std::string_view layout, engine::Node& node, int frame = 1);

/// Motion and timers of the node, and of what stands in it, go by the clock of a screen that pauses or slows its play.
void VeskDSetNodeSchedulerAndManager(engine::Node& node, const engine::Ref<engine::Clock>& clock);
void VeskDSetNodesSchedulerAndManager(NodeList nodes, const engine::Ref<engine::Clock>& clock);  // the same for several
struct ClockedMotion {
    std::string_view cssFileName;
    engine::Ref<engine::Node> animationNode;
    LayoutMotion motion;
    engine::Ref<engine::Clock> clock;
    bool bForceResetScheduler = false;  // also for a node that stands already
};
/// The same for a layout's motion from its first frame on; without a node for a new one.
engine::Ref<engine::Node> VeskDCreatAnimationParam(const ClockedMotion& param);
