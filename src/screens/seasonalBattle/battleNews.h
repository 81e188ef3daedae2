#pragma once
#include "engine/widget/widgets.h"

/// The button of what is announced over the battlefield: leads to its place on the map.
void leadTo(engine::Button& go, engine::Fn<> jump);
