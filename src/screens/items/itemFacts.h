#pragma once
#include <optional>

#include "base/records/items.h"
#include "base/records/serverTime.h"
#include "engine/scene/node.h"

// What the bag's cell and its information panel agree on.

constexpr double soonSeconds = 1800;  // what ends within them is shown red

/// Server time at which that copy ends; none for what lasts.
std::optional<int64_t> endOf(const BagItem& item);
/// Whether soldiers could wear that warframe.
bool canWear(ItemId armorId);
/// Sparks over an item that is used. They are made once and then begin anew.
void playUseEffect(engine::Ref<engine::Node>& effect, engine::Node& picture);
