#pragma once
#include "state/realm/realm.h"

/// How much of a resource came from sealed packs and is still there: raiders can't take it, and a lord spends the rest first.
int64_t sealedOf(const Realm& realm, Uid lord, ItemId resource);
