#pragma once
#include "engine/scene/node.h"
#include "ui/activities/clientEventMgr.h"

/// What the centre's card and the activity's page both show: icon, name, state and the line that counts down.
namespace cardParts {
void show(engine::Node& parent, const ActivityCard& card);
void showLine(engine::Node& parent, const ActivityCard& card);
}  // namespace cardParts
