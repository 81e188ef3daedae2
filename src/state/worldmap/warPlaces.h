#pragma once
#include "state/realm/realm.h"

/// Puts on a battlefield the buildings that res/tables/warPlaces.csv names for that war. A second time they stand there already.
void furnishBattlefield(Realm& realm, std::string_view war, int64_t mapId);
