#pragma once
#include <string>

#include "engine/scene/node.h"

/// Shows the brave statue as its stars make it: its picture, and from the eleventh quality on light that moves over it.
void showStatueBrave(engine::Sprite& statue, int starLv);
/// Its quality, once it has a star.
std::string statueBraveName(int starLv);
