#include "state/items/treasures/treasureCrystalCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineItem.h"
#include "state/developer/cheats.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/items/treasures/mapLeads.h"
#include "state/items/treasures/treasureCrystalRead.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marches.h"

using namespace gTreasureCrystalTaskType;
using namespace gMapObjTypeDef;

namespace {
constexpr int64_t taskLasts = span::day, taskPause = 15;  // s; so long a new task can't be changed

CrystalTask taskOf(const MapLead& lead) {
    const Tile tile = mapSyncUtilClient::clientTOServerPos({lead.x, lead.y});
    return {lead.kind, tile.x, tile.y, lead.aim, lead.changed, lead.ends, lead.objId};
}

/// The higher the crystal's stage, the harder.
MapObject targetFor(const Realm& realm, Uid lord, int kind, int stage) {
    switch (kind) {
        case KILL_MONSTER:
            return newMapObject(mapObjTypeNpc, 0, std::clamp(2 * stage, 1, maxMonsterLevelOf(realm, lord)));
        case RELICS_EXPLOR:
            return newMapObject(mapObjTypeRelics, 0, stage);
        default: {
            constexpr int gold = 1, food = 2, wood = 3;  // as mapObjects.csv numbers the fields
            return newMapObject(mapObjTypeResource, kind == COLL_FOOD ? food : kind == COLL_WOOD ? wood : gold, stage);
        }
    }
}

/// What a developer wishes the next one to be.
struct NextCrystalTask {
    static constexpr std::string_view name = "nextCrystalTask";
    int kind = 0;
    KEPT(kind)
};
const Cheat chooseTask("crystalTask", "KIND", "makes the crystals' next tasks of that kind, 1 to 5; 0: any again",
                       [](Realm& realm, int kind) -> ErrCode {
                           if (kind < 0 || kind > COLL_GOLD) return Cheat::misused;
                           realm.player<NextCrystalTask>().kind = kind;
                           return Cheat::done;
                       });

/// Another task than the one that it has.
MapLead drawTask(Realm& realm, Uid lord, ItemId item, int64_t ends, int except) {
    const int stage = treasureCrystalRead::getCrystalConfig(item).lv;
    const int wished = realm.read<NextCrystalTask>(lord).kind;
    int kind = wished;
    while (!wished && (!kind || kind == except)) kind = int(realm.roll(KILL_MONSTER, COLL_GOLD));
    const int64_t aim = kind == KILL_MONSTER ? 0 : (5 + 5 * stage) * span::minute;
    return {.item = item, .ends = ends, .kind = kind, .aim = aim, .changed = realm.now()};
}

ErrCode openCrystal(Realm& realm, ItemId id, int64_t count, const ItemUse& how) {
    const Uid lord = realm.uid();
    if (count != 1 || !hasUnusedCopy(realm, lord, id, how.time)) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const MapLead task = drawTask(realm, lord, id, how.time, 0);
    const MapObject target = targetFor(realm, lord, task.kind, treasureCrystalRead::getCrystalConfig(id).lv);
    int64_t ends = 0;
    if (const ErrCode err = beginUse(realm, lord, task, target, realm.now() + taskLasts, &ends)) return err;
    realm.post(MESSAGE_TREASURECRYSTAL_REFRESH{taskOf(existing(findLead(realm, lord, id, ends)))});
    return gErrDef::Err_None;
}
const ItemUseRule openingCrystals(gItemEffectDef::TREASURE_CRYSTAL, openCrystal);

const LeadReward nextStage(gItemType::TREASURE_CRYSTAL, [](Realm&, Uid, const MapLead& lead) {
    return std::vector<ItemStack>{{treasureCrystalRead::getCrystalConfig(lead.item).next, 1}};
});
}  // namespace

std::optional<CrystalTask> treasureCrystalCtrl::getTaskInfo(ItemId itemId, int64_t time) const {
    const MapLead* lead = findLead(realm(), realm().uid(), itemId, time);
    return lead && player<Bag>().count(itemId, time) ? std::optional(taskOf(*lead)) : std::nullopt;
}

void treasureCrystalCtrl::sendReqRefresh(const Refresh& task) {
    request("sendReqRefresh", {task.itemId, task.objId}, [=](Realm& realm) -> ErrCode {
        const Uid lord = realm.uid();
        const MapLead* lead = findLeadTo(realm, lord, task.objId);
        if (!lead || lead->item != task.itemId) return gErrDef::ERR_ITEM_INVALID;
        if (isSought(realm, task.objId)) return treasureErrors::isSought;
        if (realm.now() < lead->changed + taskPause) return gErrDef::ERR_REQ_FREQUENTLY;
        const MapLead next = drawTask(realm, lord, lead->item, lead->ends, lead->kind);
        const MapObject target = targetFor(realm, lord, next.kind, treasureCrystalRead::getCrystalConfig(next.item).lv);
        if (const ErrCode err = layLead(realm, lord, next, target)) return err;
        realm.post(MESSAGE_TREASURECRYSTAL_REFRESH{taskOf(existing(findLead(realm, lord, next.item, next.ends)))});
        return gErrDef::Err_None;
    });
}
