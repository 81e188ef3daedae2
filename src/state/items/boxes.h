#pragma once
#include "base/records/items.h"
#include "state/realm/realm.h"

/// Of what a box may hold, all that a lord has a use for. He has none for any of it: all of it.
std::vector<Reward> usefulContents(const Realm& realm, Uid lord, std::vector<Reward> contents);
