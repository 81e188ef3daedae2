#pragma once
#include <vector>

#include "engine/scene/node.h"

/// What a panel shows, on the screen. Not what is meant to lie over it.
struct Shown {
    engine::Rect area;
    enum Kind { Words, ToTap, Picture } kind;
};
void collectShown(const engine::Node& panel, std::vector<Shown>& found);

/// At which height the adviser, who stands at `figureX` beside her speech, hides neither the target nor much of what a panel shows.
float quietHeight(const engine::Node& panel, const engine::Rect& target, float figureX);
