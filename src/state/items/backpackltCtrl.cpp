#include "state/items/backpackltCtrl.h"

#include "base/constants/dressDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "state/kingdom/lords.h"
#include "state/wardrobe/dressltCtrl.h"

namespace {
struct Item {
    ItemId id = 0;
    int64_t type = 0, most = 0, lasts = 0;
    int effect = 0, castle = 0;  // the level that its use takes
    int useful = 0;              // the castle level before which nothing needs it
    std::vector<ItemStack> result, needs, parts;
    bool chooseFull = false;

    COLUMNS(id, type, effect, result, chooseFull, most, needs, castle, parts, lasts, useful)
};
const engine::Table<Item> items("items");

/// What all items of a gItemType have in common. The bag shows them in the order of this table.
struct Kind {
    int64_t type = 0;
    std::string tab, use;
    int give = 0;  // the castle level from which it may be a present; 0: never
    COLUMNS(type, tab, use, give)
};
const engine::Table<Kind> kinds("itemKinds");

const Item& itemOf(ItemId id) {
    static const Item unknown;
    const Item* item = items.find(id);
    return item ? *item : unknown;
}

const Kind& kindOf(ItemId id) {
    static const Kind plain;
    const Kind* kind = kinds.find(itemOf(id).type);
    return kind ? *kind : plain;
}

/// What is looked up by something else than the item's own id, made again when the tables changed.
struct Indexes {
    std::map<int, std::vector<ItemId>> byEffect;
    std::map<ItemId, ItemId> wholes;
    std::map<int64_t, ItemId> byDress;
    std::map<ItemId, std::vector<Reward>> boxes;
    int generation = -1;
};

const Indexes& indexes() {
    static Indexes made;
    if (made.generation == engine::tableGeneration()) return made;
    made = {};
    for (const Item& item : items.rows()) {
        made.byEffect[item.effect].push_back(item.id);
        for (const ItemStack& part : item.parts) made.wholes.emplace(part.id, item.id);
        if (item.effect == gItemEffectDef::DRESS && !item.result.empty()) made.byDress.emplace(item.result.front().id, item.id);
    }
    engine::readTable("boxes", [](const engine::Cells& cells, std::string_view) {
        ItemId box = 0;
        std::vector<int64_t> weights;
        std::vector<ItemStack> items;
        cells(NAMED(box, weights, items));
        std::vector<Reward>& contents = made.boxes[box];
        for (const ItemStack& item : items) {
            const size_t place = contents.size();
            contents.push_back({item.id, item.count, place < weights.size() ? weights[place] : 1});
        }
    });
    made.generation = engine::tableGeneration();
    return made;
}

std::optional<int64_t> limit(int64_t most) { return most ? std::optional(most) : std::nullopt; }
}  // namespace

int64_t backpackltCtrl::getItemType(ItemId id) { return itemOf(id).type; }
int backpackltCtrl::getResultType(ItemId id) { return itemOf(id).effect; }
const std::vector<ItemStack>& backpackltCtrl::getResult(ItemId id) { return itemOf(id).result; }
const std::vector<ItemId>& backpackltCtrl::itemsWithEffect(int effect) { return valueIn(indexes().byEffect, effect); }

int backpackltCtrl::getClassify(ItemId id) {
    static const std::map<std::string, int> tabs = {{"resource", gItemClassifyType::RESOURCE},
                                                    {"war", gItemClassifyType::WAR},
                                                    {"buff", gItemClassifyType::BUFF},
                                                    {"other", gItemClassifyType::OTHER}};
    return valueIn(tabs, kindOf(id).tab);
}
int backpackltCtrl::getOrder(ItemId id) {
    const Kind* kind = kinds.find(itemOf(id).type);
    return int(kind ? kind - kinds.rows().data() : std::ssize(kinds.rows()));
}
/// What is made for a feast goes by its effect: its kind is no more than "for an activity".
std::string_view backpackltCtrl::getFlow(ItemId id) {
    switch (getResultType(id)) {
        case gItemEffectDef::JOKE:
            return "one";
        case gItemEffectDef::ANIMATION:
            return "halloweenSendView";
        case gItemEffectDef::EXCHANGE:
            return "exchangeAwardView";
        default:
            return kindOf(id).use;
    }
}
bool backpackltCtrl::isChooseFull(ItemId id) { return itemOf(id).chooseFull; }
std::optional<int64_t> backpackltCtrl::getUseMax(ItemId id) { return limit(itemOf(id).most); }
std::optional<int64_t> backpackltCtrl::getBuyMax(ItemId id) { return limit(itemOf(id).most); }
int64_t backpackltCtrl::getLifetime(ItemId id) { return itemOf(id).lasts; }

int backpackltCtrl::getNeededCastleLv(ItemId id) { return itemOf(id).castle; }
int backpackltCtrl::getUsefulCastleLv(ItemId id) { return std::max(itemOf(id).castle, itemOf(id).useful); }
const std::vector<ItemStack>& backpackltCtrl::getUseCondition(ItemId id, int condition) {
    static const std::vector<ItemStack> none;
    return condition == gItemUseCondType::ITEM ? itemOf(id).needs : none;
}

const std::vector<ItemStack>& backpackltCtrl::getMaterialOfMergeItem(ItemId result) { return itemOf(result).parts; }
ItemId backpackltCtrl::getItemIDByMaterial(ItemId material) { return valueIn(indexes().wholes, material); }

const std::vector<Reward>& backpackltCtrl::getRandomGiftShowItems(ItemId id) { return valueIn(indexes().boxes, id); }

int64_t backpackltCtrl::getDressOfItem(ItemId id) {
    const auto& brings = getResult(id);
    return getResultType(id) == gItemEffectDef::DRESS && !brings.empty() ? brings.front().id : 0;
}
int backpackltCtrl::isSkinShow(ItemId id) {
    const bool isWhole = getDressOfItem(id) != 0;
    const std::string kind = dressltCtrl::getDressType(getPreviewDress(id));
    if (kind == gDressType::CASTLE) return isWhole ? DRESS_PREVIEW_TYPE::CASTLE : DRESS_PREVIEW_TYPE::CASTLECHIPS;
    if (kind == gDressType::MARCH) return isWhole ? DRESS_PREVIEW_TYPE::TROOP : DRESS_PREVIEW_TYPE::TROOPCHIPS;
    return DRESS_PREVIEW_TYPE::NONE;
}
int64_t backpackltCtrl::getPreviewDress(ItemId id) {
    const int64_t own = getDressOfItem(id);
    return own ? own : getDressOfItem(getItemIDByMaterial(id));
}
ItemId backpackltCtrl::getDressItemID(int64_t dressID) { return valueIn(indexes().byDress, dressID); }

int backpackltCtrl::getSpeedUpType(ItemId id) {
    if (getResultType(id) != gItemEffectDef::ABBR_SPEED_UP) return 0;
    const int64_t type = getItemType(id);
    if (type == gItemType::ENDLESS_TREASURE_SPEED_UP) return gAbbrSpeedUpType::ENDLESS_TREASURE;
    if (type == gItemType::CRAFT_STUDY) return gAbbrSpeedUpType::CRAFT_STUDY;
    constexpr int64_t warframeForging = 211;  // our own number, beside that of crafts
    if (type == warframeForging) return gAbbrSpeedUpType::WARFRAME_FORG;
    return int(type - gItemType::ABBR_GENERAL_SPEED_UP) + gAbbrSpeedUpType::GENERAL;
}

int backpackltCtrl::getPresentLv(ItemId id) { return kindOf(id).give; }
int backpackltCtrl::getPresentedType(ItemId id) { return getPresentLv(id) > 1 ? 1 : 0; }
bool backpackltCtrl::canGive(ItemId id) {
    return getPresentLv(id) && castleLevelOf(Realm::seen(), Realm::running().uid()) >= getPresentLv(id);
}

std::vector<ItemId> backpackltCtrl::allItems() {
    std::vector<ItemId> ids;
    for (const Item& item : items.rows()) ids.push_back(item.id);
    return ids;
}
