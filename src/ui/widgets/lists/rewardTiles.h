#pragma once
#include "base/records/itemStack.h"
#include "engine/scene/node.h"

/// How rewards stand around the middle of a node, up to five in a line. Centred lines share them evenly, so that none is left alone.
struct RewardTiles {
    engine::Size pitch{90, 90};
    float scale = 0.8f;
    bool fromStart = false;          // a line begins where reading does, and isn't centred
    bool oneLine = false;            // what it has no room for isn't shown
    engine::Node* screen = nullptr;  // in which it is told what they are
};
/// Puts rewards on a node that the layout leaves free for them. They are commonItemAwards, and the next filling uses them again. Where they
/// may be more than fit, commonRewardRow scrolls. Returns their height.
float showRewardTiles(engine::Node& place, const std::vector<ItemStack>& rewards, const RewardTiles& look = {});
