#include "state/worldMap/cityMoves.h"

#include "base/constants/errDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/scenes.h"
#include "state/alliance/rules/standing.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopCtrl.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/deeds.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marches.h"

std::optional<Tile> citySiteNear(const Realm& realm, Uid lord, Tile tapped) {
    constexpr int aside = 3;  // a city is larger than a tile
    return freeTileNear(realm, cityPlaceOf(realm, lord).mapId, tapped, gCitySize, aside);
}

ErrCode moveCityTo(Realm& realm, Uid lord, Tile tile, bool buys) {
    if (warMapOf(realm, lord)) return mapErrors::movesNotInWar;
    if (citySiteNear(realm, lord, tile) != tile) return mapErrors::noRoom;
    if (const ErrCode err = takeOne(realm, lord, chosenMove, buys)) return err;
    moveCityNear(realm, lord, cityPlaceOf(realm, lord).mapId, tile);
    return gErrDef::Err_None;
}

bool wouldLoseByLeaving(const Realm& realm, Uid lord) {
    return !marchesOf(realm, lord).empty() || !marchesAt(realm, cityObjectOf(realm, lord).id).empty();
}

static const IdleRule cityStaysInWar([](const Realm& realm, Uid lord, ItemId id) -> ErrCode {
    const int64_t type = backpackltCtrl::getItemType(id);
    const bool moves = type == gItemType::RANDOM_MOVE_CITY || type == gItemType::HIGH_MOVE_CITY;
    return moves && warMapOf(realm, lord) ? mapErrors::movesNotInWar : gErrDef::Err_None;
});
static const ItemUseRule moveAnywhere(gItemEffectDef::RANDOM_MOVE_CITY, [](Realm& realm, ItemId, int64_t count) -> ErrCode {
    if (count != 1) return gErrDef::Err_ILLEGAL_PARAMS;  // the others would be lost
    const Uid lord = realm.uid();
    if (!moveCityAnywhere(realm, lord)) return mapErrors::noRoom;
    realm.postTo(lord, MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, MapTarget{.tilePoint = tileOf(realm, lord)}});
    return gErrDef::Err_None;
});
