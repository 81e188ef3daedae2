#pragma once
#include "base/records/arena.h"
#include "engine/widget/widgets.h"

// What several of the arena's screens show alike.

/// A player's picture on an empty node, or on one that has it already. It takes no touch.
void showArenaHead(engine::Node& place, const ArenaPlayer& player, bool isGrey = false);
/// The highest levels first.
void sortArenaTroops(std::vector<TroopCount>& troops);
