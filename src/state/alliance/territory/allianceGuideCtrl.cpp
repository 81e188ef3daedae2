#include "state/alliance/territory/allianceGuideCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "engine/store/table.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/placing.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/realm/passingNews.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"

namespace {
struct GuidedMember {
    static constexpr std::string_view name = "allianceGuide";
    bool isRewarded = false;
    KEPT(isRewarded)
};

const LandBuilding* palaceOf(const Realm& realm, Uid lord) {
    return landBuildingOf(realm, allianceIdOf(realm, lord), gAllianceBuilding::PALACE);
}
bool isBuilt(const LandBuilding* palace) { return palace && !palace->isUnderConstruction(); }
bool isBeside(const Realm& realm, Uid lord, const LandBuilding* palace) {
    return palace && palace->mapId == cityPlaceOf(realm, lord).mapId &&
           distanceBetween(palace->tile, tileOf(realm, lord)) <= allianceGuideCtrl::nearness;
}

int guideStatusOf(const Realm& realm, Uid lord) {
    if (!allianceIdOf(realm, lord) || warMapOf(realm, lord)) return allianceGuideCtrl::none;
    if (realm.read<GuidedMember>(lord).isRewarded) return allianceGuideCtrl::claimed;
    const LandBuilding* palace = palaceOf(realm, lord);
    const bool isDone = isBuilt(palace) && isBeside(realm, lord, palace);
    return isDone ? allianceGuideCtrl::rewardWaits : allianceGuideCtrl::stepIsOpen;
}

/// Somewhere on the land around the palace; where that is full, as near as can be.
std::optional<Tile> freeTileBeside(Realm& realm, const LandBuilding& palace) {
    constexpr int tries = 8;
    const MapObject building = objectOfBuilding(palace);
    const int reach = kindOf(building).radioation;
    const TileArea land = building.area().grown(reach);
    for (int i = 0; i < tries; ++i) {
        const Tile near{int(realm.roll(land.first.x, land.last.x)), int(realm.roll(land.first.y, land.last.y))};
        const auto tile = freeTileNear(realm, palace.mapId, near, gCitySize, reach);
        if (tile && land.contains(TileArea::square(*tile, gCitySize))) return tile;
    }
    return freeTileNear(realm, palace.mapId, palace.tile, gCitySize, allianceGuideCtrl::nearness);
}

ErrCode moveBesidePalace(Realm& realm, Uid lord) {
    if (guideStatusOf(realm, lord) != allianceGuideCtrl::stepIsOpen) return gErrDef::Err_PRECOND_NOT_REACH;
    const LandBuilding* palace = palaceOf(realm, lord);
    if (!palace) return territoryErrors::needsPalace;
    if (isBeside(realm, lord, palace)) return gErrDef::Err_PRECOND_NOT_REACH;
    const auto tile = freeTileBeside(realm, *palace);
    if (!tile || !moveCityNear(realm, lord, palace->mapId, *tile)) return mapErrors::noRoom;
    // The map closes all screens; when they open again, they see that the guide went on.
    realm.postTo(lord, MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, MapTarget{.tilePoint = tileOf(realm, lord)}});
    if (guideStatusOf(realm, lord) == allianceGuideCtrl::rewardWaits) tellInPassing(realm, lord, "common_text_palaceGifts");
    return gErrDef::Err_None;
}

ErrCode claimGuideReward(Realm& realm, Uid lord) {
    if (guideStatusOf(realm, lord) != allianceGuideCtrl::rewardWaits) return gErrDef::Err_PRECOND_NOT_REACH;
    realm.of<GuidedMember>(lord).isRewarded = true;
    gainShown(realm, lord, allianceGuideCtrl::getReward());
    realm.postTo(lord, MESSAGE_ALLIANCEGUIDE_CLAIM_REWARD{allianceGuideCtrl::getReward()});
    realm.postTo(lord, MESSAGE_ALLIANCE_GUIDE_UPDATE{});
    return gErrDef::Err_None;
}
}  // namespace

int allianceGuideCtrl::getGuideStauts() const { return guideStatusOf(realm(), realm().uid()); }
bool allianceGuideCtrl::isPalaceBuilt() const { return isBuilt(palaceOf(realm(), realm().uid())); }
bool allianceGuideCtrl::isCityBesidePalace() const { return isBeside(realm(), realm().uid(), palaceOf(realm(), realm().uid())); }

const std::vector<ItemStack>& allianceGuideCtrl::getReward() {
    struct Row {
        ItemStack item;
        void read(const engine::Cells& cells) { cells("id", item.id), cells("count", item.count); }
    };
    static const engine::Table<Row> rows("allianceGuideReward");
    static std::vector<ItemStack> reward;
    reward.clear();
    for (const Row& row : rows.rows()) reward.push_back(row.item);
    return reward;
}

bool allianceGuideCtrl::mayBuildPalace() const {
    const AllianceRecord::Member seat = membershipOf(realm(), realm().uid());
    return allianceBuildingltCtrl::canRankMemberCreate(gAllianceBuilding::PALACE, seat.rank) || seat.post == gAllianceOfficial::LEADER;
}

void allianceGuideCtrl::reqGuideReward() {
    request("reqGuideReward", {}, [](Realm& realm) { return claimGuideReward(realm, realm.uid()); });
}
void allianceGuideCtrl::reqRandomPoint() {
    request("reqRandomPoint", {}, [](Realm& realm) { return moveBesidePalace(realm, realm.uid()); });
}
