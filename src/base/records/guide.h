#pragma once
#include <cstdint>
#include <string>

// A step is the number of its module x 1000 + its own.

/// Show this step now.
struct MESSAGE_SERVER_GUIDE_STEP_ON { int step = 0; };
/// The player did it. Of a step that is not shown it is only remembered.
struct MESSAGE_SERVER_GUIDE_STEP_END { int step = 0; };
/// Start a module at this step, unless it is finished.
struct MESSAGE_SERVER_GUIDE_START_BY_STEP { int step = 0; };
/// A module has ended.
struct MESSAGE_SERVER_GUIDE_END {};
/// Ends the guide without finishing its module.
struct MESSAGE_SERVER_CLOSE_GUIDE {};
/// The opening of a chapter was seen.
struct MESSAGE_CHAPTERTASK_CLOSE { int64_t id = 0; };
/// Removes the hand at the current task.
struct MESSAGE_NEW_PLAYER_QUEST_NOTICE_HAND_CLEAN {};
/// After `delay` seconds the ring points at its button for that operation.
struct MESSAGE_SHOW_BUILD_TIP_BUTTON_HAND { float delay = 0; std::string btnName; };
/// Starts the hint how materials are dragged in the workshop.
struct MESSAGE_UI_MATERIAL_FACTORY_GUIDE_STAR {};
