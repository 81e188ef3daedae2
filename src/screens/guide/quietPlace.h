#pragma once
#include "engine/scene/node.h"

/// At which height the adviser, who stands at `figureX` beside her speech, hides neither the target nor much of what a panel shows.
float quietHeight(const engine::Node& panel, const engine::Rect& target, float figureX);
