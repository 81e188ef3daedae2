#include "state/items/possessions.h"

#include "app/common/troopIds.h"
#include "app/constdef/gameIDDef.h"
#include "app/records/city.h"
#include "app/records/player.h"

using engine::Value;

void Bag::read(const Value& record) {
    for (const Value& cell : record.items()) {
        BagItem item{.id = cell.value("id", ItemId{0}), .count = cell.value("count", int64_t{0})};
        item.isLimitedItem = cell["ends"].whole();
        item.isInUseLimitedItem = cell["usedUntil"].whole();
        item.pandoraIndex = cell["pandora"].whole();
        if (item.id && item.count > 0) cells_.push_back(item);
    }
}

Value Bag::write() const {
    std::vector<Value> cells;
    for (const BagItem& item : cells_) {
        Value cell{{"id", item.id}, {"count", item.count}};
        if (item.isLimitedItem) cell.set("ends", *item.isLimitedItem);
        if (item.isInUseLimitedItem) cell.set("usedUntil", *item.isInUseLimitedItem);
        if (item.pandoraIndex) cell.set("pandora", *item.pandoraIndex);
        cells.push_back(std::move(cell));
    }
    return Value::list(std::move(cells));
}

int64_t Bag::count(ItemId id) const {
    int64_t count = 0;
    for (const BagItem& item : cells_)
        if (item.id == id) count += item.count;
    return count;
}

void Bag::give(ItemId id, int64_t count) {
    const auto pile = std::find_if(cells_.begin(), cells_.end(), [&](const BagItem& item) { return item.id == id && !item.isLimitedItem && !item.isInUseLimitedItem; });
    if (pile != cells_.end()) pile->count += count;
    else cells_.push_back({.id = id, .count = count});
}

void Bag::take(ItemId id, int64_t count) {
    std::vector<BagItem*> piles;
    for (BagItem& item : cells_)
        if (item.id == id) piles.push_back(&item);
    const auto end = [](const BagItem* item) { return item->isLimitedItem.value_or(std::numeric_limits<int64_t>::max()); };
    std::stable_sort(piles.begin(), piles.end(), [&](const BagItem* a, const BagItem* b) { return end(a) < end(b); });
    for (BagItem* pile : piles) {
        const int64_t taken = std::min(count, pile->count);
        pile->count -= taken;
        count -= taken;
    }
    std::erase_if(cells_, [](const BagItem& item) { return item.count <= 0; });
}

void Holdings::read(const Value& record) {
    for (const auto& [id, count] : record.fields()) amounts_[std::strtoll(id.c_str(), nullptr, 10)] = count.whole().value_or(0);
}

Value Holdings::write() const {
    Value record;
    for (const auto& [id, count] : amounts_) record.set(std::to_string(id), count);
    return record;
}

int64_t Holdings::count(ItemId id) const {
    const auto found = amounts_.find(id);
    return found == amounts_.end() ? 0 : found->second;
}

void Holdings::add(ItemId id, int64_t count) { amounts_[id] = std::max<int64_t>(0, amounts_[id] + count); }

namespace {
void change(Realm& realm, const std::vector<ItemStack>& stacks, int64_t times) {
    MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK changed;
    bool resources = false;
    for (const auto& [id, count] : stacks) {
        if (serviceFunctions::getIDType(id) != gIDType::ITEM) {
            realm.player<Holdings>().add(id, count * times);
            resources = true;
            continue;
        }
        Bag& bag = realm.player<Bag>();
        if (count * times > 0) bag.give(id, count * times);
        else bag.take(id, -count * times);
        changed.itemMap[id] = bag.count(id);
    }
    const auto has = [&](ItemId wanted) { return std::ranges::any_of(stacks, [=](const ItemStack& stack) { return stack.id == wanted; }); };
    if (resources) realm.post(MESSAGE_RESOURCE_UPDATE{});
    if (has(gIDDef::GOLD) || has(gIDDef::STAMINA) || has(gIDDef::EXP)) realm.post(MESSAGE_LORDINFO_UPDATE_BASE{});
    if (has(gIDDef::VIP_POINT)) realm.post(MESSAGE_LORDVALUE_VIP{});
    if (!changed.itemMap.empty()) realm.post(std::move(changed));
    realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
}

std::map<int, ItemUseRule::Use>& itemUses() {
    static std::map<int, ItemUseRule::Use> uses;
    return uses;
}
}  // namespace

int64_t countOf(Realm& realm, ItemId id) { return serviceFunctions::getIDType(id) == gIDType::ITEM ? realm.player<Bag>().count(id) : realm.player<Holdings>().count(id); }
void gain(Realm& realm, const std::vector<ItemStack>& gained, int64_t times) { change(realm, gained, times); }
void spend(Realm& realm, const std::vector<ItemStack>& spent, int64_t times) { change(realm, spent, -times); }

ItemUseRule::ItemUseRule(int effect, Use use) { itemUses()[effect] = use; }
ItemUseRule::Use itemUseOf(int effect) {
    const auto found = itemUses().find(effect);
    return found == itemUses().end() ? nullptr : found->second;
}
