#pragma once
#include "app/records/alliance.h"
#include "state/realm/realm.h"

// What an alliance's members and buildings have fought with other lords. It writes itself.

/// The newest first. Pages count from 1; none beyond the last.
WarHistoryPage warHistoryOf(const Realm& realm, int64_t aid, int64_t page);
