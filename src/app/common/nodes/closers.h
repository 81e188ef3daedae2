#pragma once
#include "engine/object/fn.h"
#include "engine/scene/node.h"

/// Takes the touches beside what has dropped down in that area, and closes it. It is shown as long as that is open, and stands just below.
engine::Node& addCloser(engine::Node& area, engine::Fn<> close);
