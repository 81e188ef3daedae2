#pragma once
#include <functional>

#include "base/records/ids.h"
#include "engine/scene/node.h"

class commonItemTips;

struct ItemTipOptions {
    std::function<bool(commonItemTips& tips, ItemId id)> initFunc;  // fills it in another way; false: nothing to show
    engine::Vec2 tipsOffset{0};
    engine::Node* parent = nullptr;  // it stands inside of that, so far from its sides; else anywhere on the screen
    float edge = 0;
};
/// What an item is, beside the finger that holds `target`. Null when nothing is known of it.
commonItemTips* VeskDShowCommonTips(const engine::Node& target, ItemId id, const ItemTipOptions& options = {});
void VeskDCloseCommonTips();  // when the finger lets go

/// The same for the mark of a kingdom to which players may move, by its kind.
commonItemTips* VeskDShowYulMigrateIconTips(const engine::Node& target, int iconType, engine::Vec2 tipsOffset = {0, 0});
void VeskDCloseYulMigrateIconTips();  // when the finger lets go
