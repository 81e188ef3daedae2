#pragma once
#include "engine/scene/node.h"

/// After the screen's height has changed from `before`: what fills the screen goes on doing so, and what stands in it moves and grows
/// as when it was opened.
void refitToScreen(engine::Node& node, float before);
