// What the screen of an alliance's resource building hears of the marches at it.
#include "state/alliance/territory/warehouse.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
bool isOwnMine(const Realm& realm, const MapObject& object) {
    return object.type == gMapObjTypeDef::mapObjTypeSuperResource && object.aid == allianceIdOf(realm, realm.uid());
}

std::optional<MapObject> ownMineAt(const Realm& realm, Tile tile, int64_t iid) {
    const auto mine = objectAt(realm, worldMapDefine::ownMapId(), tile);
    return mine && isOwnMine(realm, *mine) && mine->iid == iid ? mine : std::nullopt;
}

const MarchListener tellMineList([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    if (change != MarchListener::Change::Changed || !isOwnMine(realm, march.goal)) return;
    if (march.stage == MarchRecord::Stage::AtWork) realm.post(MESSAGE_ALLIANCE_BUILD_INFOLIST_ADD{marchViewOf(realm, march)});
    else if (march.hasJustTurned()) realm.post(MESSAGE_ALLIANCE_BUILD_INFOLIST_DEL{march.id});
});
}  // namespace

kingdomMapCtrl::Collected kingdomMapCtrl::getSuperResCollInfo(int64_t iid, int x, int y) const {
    const auto mine = ownMineAt(realm(), {x, y}, iid);
    const MarchRecord* march = mine ? getOwnMarchAt(mine->id) : nullptr;
    if (!march || march->yield.empty()) return {};
    const ItemStack yield = march->yield.front();
    const auto full = double(yield.count - landTaxOn(realm(), *mine, yield));
    const double hours = double(std::max<int64_t>(1, march->ends - march->pacedSince)) / span::hour;
    return {int64_t(full * (1 - march->pacedFrom) / hours), int64_t(full * march->progressAt(double(realm().now())))};
}

void kingdomMapCtrl::reqSuperResQueuesByIds(int x, int y, int64_t iid, const std::vector<int64_t>& ids) {
    request("reqSuperResQueuesByIds", {x, y, iid}, [=](Realm& realm) -> ErrCode {
        constexpr size_t firstPage = 8;
        const auto mine = ownMineAt(realm, {x, y}, iid);
        if (!mine) return marchErrors::goalGone;
        const Marches there = marchesAt(realm, mine->id);
        MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE answer;
        std::vector<int64_t> asked = ids;
        if (ids.empty()) {
            for (const MarchRecord* march : there) asked.push_back(march->id);
            answer.allQueueIds = asked;
            asked.resize(std::min(asked.size(), firstPage));
        }
        for (const int64_t id : asked)
            if (std::ranges::count(there, id, &MarchRecord::id))
                answer.queues.push_back(marchViewOf(realm, existing(findMarch(realm, id))));
        realm.post(std::move(answer));
        return 0;
    });
}
