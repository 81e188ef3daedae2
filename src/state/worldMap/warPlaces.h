#pragma once
#include "base/records/tile.h"
#include "state/realm/realm.h"

/// Puts on a battlefield the buildings that res/tables/warPlaces.csv names for that war. A second time they stand there already.
void furnishBattlefield(Realm& realm, std::string_view war, int64_t mapId);
/// Where that war's greatest building stands, which the table names first.
std::optional<Tile> heartOfBattlefield(std::string_view war);
