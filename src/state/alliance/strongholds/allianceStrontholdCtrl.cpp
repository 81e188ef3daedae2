#include "state/alliance/strongholds/allianceStrontholdCtrl.h"

#include "base/constants/errDef.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/descriptions/buffDesRead.h"
#include "state/kingdom/alliances.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/terrain.h"

namespace {
Stronghold describe(const Realm& realm, const StrongholdSetting& setting, const StrongholdHolds::Hold& hold, const MapObject& place) {
    const auto [status, ends] = stateOfStronghold(setting.level, realm.now());
    Stronghold shown{.png = strongholdPicture(setting.id),
                     .name = mapObjUtil::getBuildName(place.type, place.subType, place.classId),
                     .isActive = hold.isActive,
                     .pos = mapSyncUtilClient::clientTOServerPos(place.getTilePoint()),
                     .status = status,
                     .statusEndTime = ends};
    for (const auto& [effect, value] : setting.effects)
        shown.bonus.push_back({buffDesRead::getTitleBase(effect).value_or(""), buffDesRead::getTitleValueWithValue(effect, value)});
    return shown;
}
}  // namespace

std::vector<std::vector<Stronghold>> allianceStrontholdCtrl::getHoldListByLv() const {
    std::vector<std::vector<Stronghold>> levels;
    const int64_t aid = allianceIdOf(realm(), realm().uid());
    if (!aid) return levels;
    const auto& holds = kingdom<StrongholdHolds>().holds;
    for (const StrongholdSetting& setting : strongholdSettings()) {
        levels.resize(std::max(levels.size(), size_t(setting.level)));
        const auto hold = holds.find(setting.id);
        if (hold == holds.end() || hold->second.aid != aid) continue;
        if (const auto place = findObject(realm(), hold->second.object))
            levels[size_t(setting.level - 1)].push_back(describe(realm(), setting, hold->second, *place));
    }
    return levels;
}

std::map<int64_t, Tile> allianceStrontholdCtrl::getPlaces() const {
    std::map<int64_t, Tile> places;
    for (const auto& [id, hold] : kingdom<StrongholdHolds>().holds)
        if (const auto place = findObject(realm(), hold.object)) places[id] = place->getTilePoint();
    return places;
}

Effects allianceStrontholdCtrl::getStrongholdBuff() const {
    EffectSum sum({});
    addStrongholdEffects(realm(), allianceIdOf(realm(), realm().uid()), sum);
    return sum.take();
}

void allianceStrontholdCtrl::reqAllianceStrontholdList() {
    request("reqAllianceStrontholdList", {}, [](Realm& realm) {
        if (!allianceIdOf(realm, realm.uid())) return gErrDef::ERR_NO_PERMISSION;
        realm.post(MESSAGE_ALLIANCE_STRONTHOLD_BACK{});
        return gErrDef::Err_None;
    });
}
