#include "state/items/backpackltCtrl.h"

#include "app/constdef/gameIDDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/constdef/wholeDefineItem.h"
#include "engine/store/table.h"

namespace {
struct Item {
    ItemId id = 0;
    int64_t type = 0;
    std::vector<ItemStack> result;
    bool chooseFull = false;

    void read(const engine::Cells& cells) {
        std::vector<std::pair<int64_t, int64_t>> gives;
        cells("id", id);
        cells("type", type);
        cells("result", gives);
        cells("chooseFull", chooseFull);
        for (const auto& [what, count] : gives) result.push_back({what, count});
    }
};

const Item& itemOf(ItemId id) {
    static const engine::Table<Item> items("items");
    static const Item unknown;
    const Item* item = items.find(id);
    return item ? *item : unknown;
}
}  // namespace

int64_t backpackltCtrl::getItemType(ItemId id) { return itemOf(id).type; }
const std::vector<ItemStack>& backpackltCtrl::getResult(ItemId id) { return itemOf(id).result; }
bool backpackltCtrl::isChooseFull(ItemId id) { return itemOf(id).chooseFull; }

int64_t backpackltCtrl::getSpeedUpFamily(ItemId id) {
    static const std::map<int64_t, int64_t> families = {
        {gItemType::ABBR_GENERAL_SPEED_UP, gAbbrSpeedUpType::GENERAL},
        {gItemType::ABBR_CURE_SPEED_UP, gAbbrSpeedUpType::CURE},
        {gItemType::ABBR_TECH_SPEED_UP, gAbbrSpeedUpType::TECH},
        {gItemType::ABBR_TRAIN_TROOP_SPEED_UP, gAbbrSpeedUpType::TRAIN_TROOP},
        {gItemType::ABBR_BUILD_TRAP_SPEED_UP, gAbbrSpeedUpType::BUILD_TRAP},
        {gItemType::ABBR_BUILD_UPGRADE_SPEED_UP, gAbbrSpeedUpType::BUILD_UPGRADE},
        {gItemType::ENDLESS_TREASURE_SPEED_UP, gAbbrSpeedUpType::ENDLESS_TREASURE},
        {gItemType::CRAFT_STUDY, gAbbrSpeedUpType::CRAFT_STUDY},
    };
    const auto family = families.find(getItemType(id));
    return family == families.end() ? 0 : family->second;
}

int64_t backpackltCtrl::getSpeedUpSeconds(ItemId id) {
    const auto& result = getResult(id);
    return !result.empty() && result.front().id == gIDDef::TIME ? result.front().count : 0;
}
