#pragma once
#include "base/records/ids.h"
#include "base/records/tile.h"
#include "state/realm/realm.h"

/// Takes a city to a tile of its lord's choice, on the map on which it stands.
inline constexpr ItemId chosenMove = 500403;

/// The nearest place where his city has room, if there is one a few tiles from the one that he has tapped.
std::optional<Tile> citySiteNear(const Realm& realm, Uid lord, Tile tapped);
/// To just this place. Spends the item, or with `buys` its price. Nobody moves in a war: where a city stands then is the war's business.
ErrCode moveCityTo(Realm& realm, Uid lord, Tile tile, bool buys = false);
/// He has marches out, which come home when his city leaves its place, or allies guard it, who don't go along.
bool wouldLoseByLeaving(const Realm& realm, Uid lord);
