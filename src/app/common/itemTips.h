#pragma once
#include "app/records/ids.h"
#include "engine/scene/node.h"

class commonItemTips;

struct ItemTipOptions {
    std::function<bool(commonItemTips&, ItemId)> initFunc;  // fills it in another way; false: there is nothing to show
    engine::Vec2 tipsOffset{0};
};
/// What an item is, beside the finger that touched `target`. One tip serves the whole scene. Null when there is nothing to show.
commonItemTips* VeskDShowCommonTips(const engine::Node& target, ItemId itemId, const ItemTipOptions& otherData = {});
void VeskDCloseCommonTips();
