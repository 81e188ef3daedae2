#include "state/items/backpackCtrl.h"

#include "app/constdef/errDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/constdef/wholeDefine.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"

int64_t backpackCtrl::getItemCount(ItemId id) const { return player<Bag>().count(id); }

/// Which family shortens a queue: building and stars unless it is another's.
static int64_t familyOf(int64_t queueType) {
    using namespace gQueueTypeDef;
    static const std::map<int64_t, int64_t> families = {
        {chariot_plant_queue, gAbbrSpeedUpType::TRAIN_TROOP}, {stables_queue, gAbbrSpeedUpType::TRAIN_TROOP}, {range_queue, gAbbrSpeedUpType::TRAIN_TROOP},
        {barracks_queue, gAbbrSpeedUpType::TRAIN_TROOP}, {elite_queue, gAbbrSpeedUpType::TRAIN_TROOP}, {frotress_queue, gAbbrSpeedUpType::BUILD_TRAP},
        {technology_upgrade_queue, gAbbrSpeedUpType::TECH}, {war_tech_research, gAbbrSpeedUpType::TECH}, {hostpital_queue, gAbbrSpeedUpType::CURE},
        {radiance_war_hostpital_queue, gAbbrSpeedUpType::CURE_WAR}, {build_mastery, gAbbrSpeedUpType::MASTERY_UPGRADE},
        {endless_treasure_queue, gAbbrSpeedUpType::ENDLESS_TREASURE}, {armor_forging, gAbbrSpeedUpType::WARFRAME_FORG}, {craft_study, gAbbrSpeedUpType::CRAFT_STUDY},
    };
    const auto family = families.find(queueType);
    return family == families.end() ? gAbbrSpeedUpType::BUILD_UPGRADE : family->second;
}

std::vector<ItemStack> backpackCtrl::getSpeedUpItemList(int64_t familyOrQueueType) const {
    const int64_t family = familyOrQueueType < gQueueTypeDef::free_build_queue ? familyOrQueueType : familyOf(familyOrQueueType);
    std::map<ItemId, int64_t> owned;
    for (const BagItem& item : player<Bag>().cells())
        if (const int64_t of = backpackltCtrl::getSpeedUpFamily(item.id); of == family || of == gAbbrSpeedUpType::GENERAL) owned[item.id] += item.count;
    std::vector<ItemStack> items;
    for (const auto& [id, count] : owned) items.push_back({id, count});
    return items;
}

void backpackCtrl::reqUseItem(ItemId id, int64_t count, const ItemUse&) {
    request("reqUseItem", {id, count}, [=](Realm& realm) -> ErrCode {
        if (count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
        if (realm.player<Bag>().count(id) < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        spend(realm, {{id, 1}}, count);
        gain(realm, backpackltCtrl::getResult(id), count);
        realm.post(MESSAGE_ITEM_UES_FROM_BAG_BACK{});
        return gErrDef::Err_None;
    });
}
