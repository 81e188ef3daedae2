#pragma once
#include "base/records/alliance.h"
#include "base/records/marches.h"
#include "state/realm/realm.h"

// What an alliance's members and buildings have fought with other lords. It writes itself.

/// The newest first. 1 asks for the first page, its `nextindex` for the next one.
WarHistoryPage warHistoryOf(const Realm& realm, int64_t aid, int64_t index);
/// What that battle cost the lord who is named for its own side, or all who held its building.
Losses lossesIn(const Realm& realm, int64_t aid, const WarRecord& record);
