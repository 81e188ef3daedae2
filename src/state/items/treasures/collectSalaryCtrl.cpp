#include "state/items/treasures/collectSalaryCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/items.h"
#include "state/activities/timetable.h"
#include "state/city/grownHarvest.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/items/treasures/mapLeads.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"

using collectSalaryRead::TreasureMap;

namespace {
ErrCode composeMap(Realm& realm, Uid lord, ItemId mapID) {
    const TreasureMap* map = collectSalaryRead::find(mapID);
    if (!map || map->treasureMapID != mapID) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkAtHome(realm, lord)) return err;
    std::vector<ItemStack> needed;
    for (const ItemId fragment : map->fragment) {
        if (countOf(realm, lord, fragment) < 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        needed.push_back({fragment, 1});
    }
    spend(realm, lord, needed);
    gain(realm, lord, {{mapID, 1}});
    realm.postTo(lord, MESSAGE_COLLECT_RANK_MESSAGE{.subMsg = CollectChange::showSuccess, .mapID = mapID});
    return gErrDef::Err_None;
}

ErrCode beginSearch(Realm& realm, Uid lord, const collectSalaryCtrl::Search& search) {
    const TreasureMap* map = collectSalaryRead::find(search.itemID);
    if (!map || map->treasureMapID != search.itemID) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!hasUnusedCopy(realm, lord, search.itemID, search.createTime)) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    if (search.isWish && countOf(realm, lord, gIDDef::GOLD) < map->wishGold) return gErrDef::Err_GOLD_NOT_REACH;
    const int64_t until = realm.now() + (search.isWish ? map->wishTime : map->excavateTime);
    const MapLead lead{.item = search.itemID, .ends = search.createTime, .aim = map->digTime};
    if (const ErrCode err = beginUse(realm, lord, lead, newMapObject(gMapObjTypeDef::mapObjTypeTreasure), until)) return err;
    if (search.isWish) spend(realm, lord, {{gIDDef::GOLD, map->wishGold}});
    realm.postTo(lord, MESSAGE_COLLECT_RANK_MESSAGE{.subMsg = CollectChange::showOpenSuccess, .mapID = search.itemID});
    return gErrDef::Err_None;
}

/// They grow with his castle, unlike those of maps that the shop sells.
std::vector<ItemStack> prizesFor(const Realm& realm, Uid lord, const std::vector<TreasureMap::Prize>& prizes) {
    std::vector<ItemStack> found;
    for (const auto& prize : prizes) found.push_back({prize.id, prize.count});
    return grownReward(realm, lord, std::move(found), smallCastle);
}

const LeadReward treasureOfFragments(gItemType::TREASURE_MAP, [](Realm& realm, Uid lord, const MapLead& lead) {
    constexpr double rareShare = 0.3;
    auto prizes = collectSalaryRead::find(lead.item)->reward;
    std::erase_if(prizes, [&](const auto& prize) { return prize.rare && !realm.dice().chance(rareShare); });
    return prizesFor(realm, lord, prizes);
});

// --- Where fragments come from

const timetable::Schedule fragmentWeeks({.id = gActivityTimeActivityID::COLLECT_SALARY_ACTIVITY,
                                         .every = 3 * span::week,
                                         .phases = {{.kind = gActivityState::OPEN, .lasts = 2 * span::week}}});

const SuccessListener monstersDropFragments([](Realm& realm, MarchRecord& march, const MapObject& goal) {
    constexpr double dropShare = 0.4;
    if (goal.type != gMapObjTypeDef::mapObjTypeNpc || isSimulated(march.lord)) return;
    if (!timetable::isOpen(realm, gActivityTimeActivityID::COLLECT_SALARY_ACTIVITY, march.lord) || !realm.dice().chance(dropShare)) return;
    addGoods(march.load, {{realm.dice().pick(realm.dice().pick(collectSalaryRead::getTreasureMapInfo()).fragment), 1}});
});
}  // namespace

int64_t collectSalaryCtrl::getLastRequireTime(ItemId fragmentId) const { return valueIn(player<FragmentAsking>().lastTimes, fragmentId); }
int collectSalaryCtrl::getAlreadyRequestNums() const { return player<FragmentAsking>().wishes.at(realm().now()); }

std::vector<ItemStack> collectSalaryCtrl::getPrizes(const TreasureMap& map) const { return prizesFor(realm(), realm().uid(), map.reward); }

Tile collectSalaryCtrl::getTaskInfo(ItemId mapId, int64_t time) const {
    const MapLead* lead = findLead(realm(), realm().uid(), mapId, time);
    return lead ? mapSyncUtilClient::clientTOServerPos({lead->x, lead->y}) : Tile{1, 1};
}

void collectSalaryCtrl::reqGetComposeData(ItemId mapID) {
    request("reqGetComposeData", {mapID}, [=](Realm& realm) { return composeMap(realm, realm.uid(), mapID); });
}
void collectSalaryCtrl::reqGetBeginTaskData(const Search& search) {
    request("reqGetBeginTaskData", {search.itemID, search.createTime},
            [=](Realm& realm) { return beginSearch(realm, realm.uid(), search); });
}
void collectSalaryCtrl::reqGetRequestData(ItemId fragmentID) {
    request("reqGetRequestData", {fragmentID}, [=](Realm& realm) { return askForFragment(realm, realm.uid(), fragmentID); });
}

bool collectSalaryCtrl::isOpenWish(int64_t indexID) const { return ::isOpenWish(realm(), indexID); }

/// That wish, and no other under its number.
static ErrCode checkSending(const Realm& realm, Uid asker, ItemId fragment, int64_t wish) {
    const FragmentWish& known = realm.read<FragmentWish>(wish);
    const bool isThatOne = known.asker == asker && known.fragment == fragment;
    return isThatOne ? checkWish(realm, realm.uid(), wish) : treasureErrors::wishGranted;
}

void collectSalaryCtrl::reqGetSendData(Uid recUid, ItemId fragmentID, int64_t indexID) {
    request("reqGetSendData", {recUid, fragmentID, indexID}, [=](Realm& realm) -> ErrCode {
        const ErrCode err = checkSending(realm, recUid, fragmentID, indexID);
        return err ? err : grantWish(realm, realm.uid(), indexID);
    });
}

void collectSalaryCtrl::reqGetSendCheckData(Uid recUid, ItemId fragmentID, int64_t indexID) {
    request("reqGetSendCheckData", {recUid, fragmentID, indexID}, [=](Realm& realm) -> ErrCode {
        if (const ErrCode err = checkSending(realm, recUid, fragmentID, indexID)) return err;
        realm.post(MESSAGE_COLLECT_SEND_CHECK{recUid, cardOf(realm, recUid).nickName, fragmentID, indexID});
        return gErrDef::Err_None;
    });
}
