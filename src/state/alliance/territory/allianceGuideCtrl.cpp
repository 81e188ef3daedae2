#include "state/alliance/territory/allianceGuideCtrl.h"

#include "app/constdef/errDef.h"
#include "app/constdef/gameDefines.h"
#include "app/records/scenes.h"
#include "engine/store/table.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/placing.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/worldmap/mapObjects.h"

namespace {
struct GuidedMember {
    static constexpr std::string_view name = "allianceGuide";
    bool isRewarded = false;
    KEPT(isRewarded)
};

int guideStatusOf(const Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid || warMapOf(realm, lord)) return allianceGuideCtrl::none;
    if (realm.read<GuidedMember>(lord).isRewarded) return allianceGuideCtrl::claimed;
    const LandBuilding* palace = landBuildingOf(realm, aid, gAllianceBuilding::PALACE);
    const bool isBeside = palace && !palace->isUnderConstruction() && palace->mapId == cityPlaceOf(realm, lord).mapId &&
                          distanceBetween(palace->tile, tileOf(realm, lord)) <= allianceGuideCtrl::nearness;
    return isBeside ? allianceGuideCtrl::rewardWaits : allianceGuideCtrl::stepIsOpen;
}

ErrCode moveBesidePalace(Realm& realm, Uid lord) {
    constexpr int farthest = allianceGuideCtrl::nearness - 6;
    if (guideStatusOf(realm, lord) != allianceGuideCtrl::stepIsOpen) return gErrDef::Err_PRECOND_NOT_REACH;
    const LandBuilding* palace = landBuildingOf(realm, allianceIdOf(realm, lord), gAllianceBuilding::PALACE);
    if (!palace) return territoryErrors::needsPalace;
    const Tile near{palace->tile.x + int(realm.roll(-farthest, farthest)), palace->tile.y + int(realm.roll(-farthest, farthest))};
    if (!moveCityNear(realm, lord, palace->mapId, near)) return mapErrors::noRoom;
    // The map closes all screens; when they open again, they see that the guide went on.
    realm.postTo(lord, MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, MapTarget{.tilePoint = tileOf(realm, lord)}});
    return gErrDef::Err_None;
}

ErrCode claimGuideReward(Realm& realm, Uid lord) {
    if (guideStatusOf(realm, lord) != allianceGuideCtrl::rewardWaits) return gErrDef::Err_PRECOND_NOT_REACH;
    realm.of<GuidedMember>(lord).isRewarded = true;
    gain(realm, lord, allianceGuideCtrl::getReward());
    realm.postTo(lord, MESSAGE_ALLIANCEGUIDE_CLAIM_REWARD{allianceGuideCtrl::getReward()});
    realm.postTo(lord, MESSAGE_ALLIANCE_GUIDE_UPDATE{});
    return gErrDef::Err_None;
}
}  // namespace

int allianceGuideCtrl::getGuideStauts() const { return guideStatusOf(realm(), realm().uid()); }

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
