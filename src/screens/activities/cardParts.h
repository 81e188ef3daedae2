#pragma once
#include "app/common/helpers/activities/clientEventMgr.h"
#include "engine/scene/node.h"

/// What the centre's card and the activity's page both show: icon, name, state and the line that counts down.
namespace cardParts {
void show(engine::Node& parent, const ActivityCard& card);
void showLine(engine::Node& parent, const ActivityCard& card);
}  // namespace cardParts
