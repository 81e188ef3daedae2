#include "state/worldMap/marches/raids.h"

#include "state/realm/realm.h"

void reportRaid(Realm& realm, Uid lord, CityRaid raid) {
    if (!realm.hasAccount(lord)) return;
    auto& unread = realm.of<CityRaids>(lord).unread;
    unread.push_back(std::move(raid));
    if (unread.size() > CityRaids::most) unread.erase(unread.begin());
    realm.postTo(lord, MESSAGE_WORLD_MAP_CITY_RAIDED{});
}
