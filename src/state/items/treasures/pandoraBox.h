#pragma once
#include <optional>
#include <vector>

#include "state/items/possessions.h"

inline constexpr double fineCrystals = 0.25;  // of those that it gives

/// What that copy of a Pandora box holds besides its crystal: three of the things that res/tables/boxes.csv names for it. Only what he has
/// no use for by now gives way to the next. Nothing once the copy has gone.
std::optional<std::vector<ItemStack>> contentsOfPandoraBox(const Realm& realm, Uid lord, ItemId id, int64_t ends, int64_t index);
