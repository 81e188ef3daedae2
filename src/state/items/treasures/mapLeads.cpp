#include "state/items/treasures/mapLeads.h"

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/items.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/realm/passingNews.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"

namespace {
struct MapLeads {
    static constexpr std::string_view name = "mapLeads";
    std::vector<MapLead> all;
    KEPT(all)
};

std::map<int64_t, LeadReward::Draw>& leadRewards() {
    static std::map<int64_t, LeadReward::Draw> all;
    return all;
}

/// One that there is.
MapLead& changeLead(Realm& realm, Uid lord, ItemId item, int64_t ends) {
    auto& leads = realm.of<MapLeads>(lord).all;
    return *std::ranges::find_if(leads, [&](const MapLead& lead) { return lead.item == item && lead.ends == ends; });
}

/// Anywhere within 15 tiles, and not before his gate.
std::optional<MapObject> putTarget(Realm& realm, Uid lord, const MapObject& target) {
    constexpr int range = 15, nearest = 4, attempts = 40;
    const CityPlace city = cityPlaceOf(realm, lord);
    for (int attempt = 0; attempt < attempts; ++attempt) {
        const Tile tile{city.tile.x + int(realm.roll(-range, range)), city.tile.y + int(realm.roll(-range, range))};
        const double away = distanceBetween(city.tile, tile);
        if (nearest <= away && away <= range && isFree(realm, city.mapId, tile, target.size))
            return putObject(realm, target, city.mapId, tile);
    }
    return putObjectNear(realm, target, lord, range);
}

constexpr std::string_view isOver = "realm_text_over";

/// One whose copy has gone stays only as long as somebody works there. Till then he needn't read that its time is over.
void dropEndedLeads(Realm& realm, Uid lord) {
    const std::vector<MapLead> leads = realm.read<MapLeads>(lord).all;
    for (const MapLead& lead : leads) {
        if (realm.read<Bag>(lord).count(lead.item, lead.ends)) continue;
        if (lead.objId && !marchesAt(realm, lead.objId).empty()) {
            if (lead.ends == realm.now()) takeBackNews(realm, lord, isOver, keptText(publicRead::getName, lead.item));
            continue;
        }
        std::erase_if(realm.of<MapLeads>(lord).all, [&](const MapLead& each) { return each.id == lead.id; });
        if (lead.objId) removeObject(realm, lead.objId);
        if (backpackltCtrl::getItemType(lead.item) == gItemType::TREASURE_CRYSTAL) realm.postTo(lord, MESSAGE_TREASURECRYSTAL_REFRESH{});
    }
}
const AfterChange<Bag> leadsGoWithCopies(dropEndedLeads);
const MarchListener leadsGoWithSeekers([](Realm& realm, const MarchRecord& march, MarchListener::Change) {
    if (!march.goal.iid || march.goal.onlyFor != march.lord || !march.hasJustTurned()) return;
    const MapLead* lead = findLeadTo(realm, march.lord, march.goal.id);
    if (lead && lead->ends < realm.now() && march.load.empty())
        tellInPassing(realm, march.lord, isOver, {{"names", keptText(publicRead::getName, lead->item)}});
    dropEndedLeads(realm, march.lord);
});

const SuccessListener targetsPay([](Realm& realm, MarchRecord& march, const MapObject& target) {
    if (!target.iid || target.onlyFor != march.lord) return;
    const std::vector<MapLead>& leads = realm.read<MapLeads>(march.lord).all;
    const auto* found = findIn(leads, target.iid, &MapLead::id);
    if (!found) return;
    const MapLead lead = *found;
    const auto reward = leadRewards().find(backpackltCtrl::getItemType(lead.item));
    if (reward != leadRewards().end()) addGoods(march.load, reward->second(realm, march.lord, lead));
    spendCopy(realm, march.lord, lead.item, realm.read<Bag>(march.lord).count(lead.item, lead.ends), lead.ends);
});
}  // namespace

const MapLead* findLead(const Realm& realm, Uid lord, ItemId item, int64_t ends) {
    for (const MapLead& lead : realm.read<MapLeads>(lord).all)
        if (lead.item == item && lead.ends == ends) return &lead;
    return nullptr;
}

const MapLead* findLeadTo(const Realm& realm, Uid lord, int64_t objId) {
    const auto& leads = realm.read<MapLeads>(lord).all;
    const auto found = std::ranges::find(leads, objId, &MapLead::objId);
    return objId && found != leads.end() ? &*found : nullptr;
}

bool hasUnusedCopy(const Realm& realm, Uid lord, ItemId item, int64_t ends) {
    return std::ranges::any_of(realm.read<Bag>(lord).cells(),
                               [=](const BagItem& copy) { return copy.id == item && copy.isLimitedItem == ends; });
}

void beginLead(Realm& realm, Uid lord, MapLead lead) {
    lead.id = realm.newId("mapLeads");
    realm.of<MapLeads>(lord).all.push_back(lead);
}

ErrCode layLead(Realm& realm, Uid lord, MapLead lead, const MapObject& target) {
    if (const ErrCode err = checkAtHome(realm, lord)) return err;
    MapObject own = target;
    own.onlyFor = lord, own.takes = lead.aim;
    const auto put = putTarget(realm, lord, own);
    if (!put) return mapErrors::noRoom;
    const MapLead* before = findLead(realm, lord, lead.item, lead.ends);
    if (!before) beginLead(realm, lord, lead);
    else if (before->objId) removeObject(realm, before->objId);

    MapLead& kept = changeLead(realm, lord, lead.item, lead.ends);
    lead.id = kept.id, lead.objId = put->id, lead.x = put->x, lead.y = put->y;
    kept = lead;
    own = *put;
    own.iid = lead.id;
    updateObject(realm, own);
    return gErrDef::Err_None;
}

ErrCode beginUse(Realm& realm, Uid lord, const MapLead& lead, const MapObject& target, int64_t until, int64_t* ends) {
    if (const ErrCode err = layLead(realm, lord, lead, target)) return err;
    MapLead& kept = changeLead(realm, lord, lead.item, lead.ends);
    kept.ends = putCopyToUse(realm, lord, lead.item, lead.ends, until);
    if (ends) *ends = kept.ends;
    return gErrDef::Err_None;
}

LeadReward::LeadReward(int64_t itemType, Draw draw) { leadRewards()[itemType] = draw; }
