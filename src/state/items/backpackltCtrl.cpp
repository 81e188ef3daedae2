#include "state/items/backpackltCtrl.h"

#include "app/constdef/wholeDefine.h"
#include "app/constdef/wholeDefineItem.h"
#include "engine/store/table.h"

namespace {
struct Item {
    ItemId id = 0;
    int64_t type = 0;
    int effect = 0;
    std::vector<ItemStack> result;
    bool chooseFull = false;

    void read(const engine::Cells& cells) {
        std::vector<std::pair<int64_t, int64_t>> gives;
        cells("id", id);
        cells("type", type);
        cells("effect", effect);
        cells("result", gives);
        cells("chooseFull", chooseFull);
        for (const auto& [what, count] : gives) result.push_back({what, count});
    }
};

const engine::Table<Item> items("items");

const Item& itemOf(ItemId id) {
    static const Item unknown;
    const Item* item = items.find(id);
    return item ? *item : unknown;
}
}  // namespace

int64_t backpackltCtrl::getItemType(ItemId id) { return itemOf(id).type; }
int backpackltCtrl::getEffect(ItemId id) { return itemOf(id).effect; }
const std::vector<ItemStack>& backpackltCtrl::getResult(ItemId id) { return itemOf(id).result; }
bool backpackltCtrl::isChooseFull(ItemId id) { return itemOf(id).chooseFull; }

const std::vector<ItemId>& backpackltCtrl::itemsWithEffect(int effect) {
    static std::map<int, std::vector<ItemId>> byEffect;
    static int generation = -1;
    if (generation != engine::tableGeneration()) {
        byEffect.clear();
        for (const Item& item : items.rows()) byEffect[item.effect].push_back(item.id);
        generation = engine::tableGeneration();
    }
    return byEffect[effect];
}

int backpackltCtrl::getSpeedUpFamily(ItemId id) {
    if (getEffect(id) != gItemEffectDef::ABBR_SPEED_UP) return 0;
    const int64_t type = getItemType(id);
    if (type == gItemType::ENDLESS_TREASURE_SPEED_UP) return gAbbrSpeedUpType::ENDLESS_TREASURE;
    if (type == gItemType::CRAFT_STUDY) return gAbbrSpeedUpType::CRAFT_STUDY;
    return int(type - gItemType::ABBR_GENERAL_SPEED_UP) + gAbbrSpeedUpType::GENERAL;
}
