#include "state/items/backpackCtrl.h"

#include <tuple>

#include "base/constants/errDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "state/developer/cheats.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/queues/queueCtrl.h"

using namespace backpackltCtrl;

static bool belongsTo(ItemId id, int tab) { return tab == gItemClassifyType::ALL || getClassify(id) == tab; }

static bool isMaterial(ItemId id) {
    static const std::set<int64_t> types = {gItemType::MATERIAL, gItemType::STRENGTHEN_MATERIAL, gItemType::REMAKE_MATERIAL};
    return types.contains(getItemType(id));
}

std::vector<BagItem> Backpack::getClassifyList(int tab) && {
    std::erase_if(items_, [=](const BagItem& item) { return !belongsTo(item.id, tab); });
    return std::move(items_);
}

bool Backpack::full() const { return bag_ == gBackpackDef::PROPS && isBagFull(Realm::seen(), Realm::seen().uid()); }

/// Each leads to a place of its own, but they are looked through as one.
static void pileTreasureMaps(std::vector<BagItem>& items) {
    std::map<ItemId, int64_t> maps;
    std::erase_if(items, [&](const BagItem& item) {
        const bool isMap = getItemType(item.id) == gItemType::TREASUREMAP;
        if (isMap) maps[item.id] += item.count;
        return isMap;
    });
    for (const auto& [id, count] : maps) items.push_back({.id = id, .count = count});
}

/// By kind; of one item the copies that end first.
static std::vector<BagItem> inOrder(std::vector<BagItem> items) {
    using Place = std::tuple<int, ItemId, int64_t>;
    std::vector<std::pair<Place, size_t>> places;
    for (const BagItem& item : items) {
        const int64_t ends = item.isInUseLimitedItem.value_or(item.isLimitedItem.value_or(0));
        places.push_back({{getOrder(item.id), item.id, ends}, places.size()});
    }
    std::ranges::sort(places);
    std::vector<BagItem> sorted;
    for (const auto& [place, index] : places) sorted.push_back(items[index]);
    return sorted;
}

int64_t backpackCtrl::getItemCount(ItemId id) const { return player<Bag>().count(id); }

Backpack backpackCtrl::getBackpack(int bag) const {
    return Backpack(itemsThat([=](ItemId id) { return isMaterial(id) == (bag == gBackpackDef::MATERIAL); }), bag);
}

namespace {
struct BagRoom {
    static constexpr std::string_view name = "bagRoom";
    int64_t kinds = 999;
    KEPT(kinds)
};
const Cheat bagRoomCheat("bagRoom", "COUNT", "sets how many kinds of items the bag holds", [](Realm& realm, int64_t count) -> ErrCode {
    if (count < 0) return Cheat::misused;
    realm.player<BagRoom>().kinds = count;
    realm.player<Bag>();  // whoever waits for room looks again
    return Cheat::done;
});
}  // namespace

bool isBagFull(const Realm& realm, Uid lord) {
    if (isSimulated(lord)) return false;
    std::set<ItemId> kinds;
    for (const BagItem& item : realm.read<Bag>(lord).cells())
        if (!isMaterial(item.id)) kinds.insert(item.id);
    return std::ssize(kinds) >= realm.read<BagRoom>(lord).kinds;
}

std::vector<BagItem> backpackCtrl::getSpeedUpItemList(int family) const {
    return itemsThat([=](ItemId id) { return queueCtrl::shortens(getSpeedUpType(id), family); });
}

std::vector<BagItem> backpackCtrl::getItemsByEffect(int effect) const {
    return itemsThat([=](ItemId id) { return getResultType(id) == effect; });
}

std::vector<BagItem> backpackCtrl::itemsThat(const std::function<bool(ItemId)>& wanted) const {
    std::vector<BagItem> items;
    for (const BagItem& item : player<Bag>().cells())
        if (wanted(item.id)) items.push_back(item);
    pileTreasureMaps(items);
    return inOrder(std::move(items));
}

int64_t backpackCtrl::getItemGainRecordNum(ItemId id) const {
    const auto& gained = player<BagHistory>().gained;
    return valueIn(gained, id);
}

/// Which of the items held are so, in a tab of the bag.
static auto isNewIn(int tab, const std::set<ItemId>& unseen) {
    return [=, &unseen](const BagItem& item) { return unseen.contains(item.id) && belongsTo(item.id, tab) && !isMaterial(item.id); };
}
std::set<ItemId> backpackCtrl::getNewItemInfoByType(int tab) const {
    std::set<ItemId> items;
    const auto isNew = isNewIn(tab, player<BagHistory>().unseen);
    for (const BagItem& item : player<Bag>().cells())
        if (isNew(item)) items.insert(item.id);
    return items;
}
bool backpackCtrl::hasNewItem(int tab) const {
    return std::ranges::any_of(player<Bag>().cells(), isNewIn(tab, player<BagHistory>().unseen));
}
bool backpackCtrl::getNewItemInfo(ItemId id) const { return player<BagHistory>().unseen.contains(id); }
int64_t backpackCtrl::getNewItemTotal() const { return std::ssize(getNewItemInfoByType(gItemClassifyType::ALL)); }

// What the player has looked at is nobody else's business: it holds at once.
static void markAsSeen(const std::function<bool(ItemId)>& isSeen) {
    Realm::running().perform("markAsSeen", [&](Realm& realm) {
        std::erase_if(realm.player<BagHistory>().unseen, isSeen);
        return gErrDef::Err_None;
    });
}
void backpackCtrl::clickNewItem(ItemId id) {
    markAsSeen([=](ItemId each) { return each == id; });
}
void backpackCtrl::resetNewItemInfoByType(int tab) {
    markAsSeen([=](ItemId id) { return belongsTo(id, tab); });
}

/// Why so many can't be used now.
static ErrCode refusal(Realm& realm, ItemId id, int64_t count, const ItemUse& extra) {
    if (count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (realm.player<Bag>().count(id, extra.time) < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    if (count > getUseMax(id).value_or(count)) return gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT;
    for (const ItemStack& needed : getUseCondition(id, gItemUseCondType::ITEM))
        if (countOf(realm, realm.uid(), needed.id) < needed.count * count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    if (!isUsedAlone(id) && !chosenItemUseOf(getResultType(id))) return gErrDef::ERR_ITEM_INVALID;
    return whyIdle(realm, realm.uid(), id);
}

void backpackCtrl::reqUseItem(ItemId id, int64_t most, const ItemUse& extra) {
    request("reqUseItem", {id, most}, [=](Realm& realm) -> ErrCode {
        if (const ErrCode err = refusal(realm, id, most, extra)) return err;
        const int64_t count = std::min(most, usefulnessOf(realm, realm.uid(), getResult(id)).most);
        const auto use = itemUseOf(getResultType(id));
        const auto useChosen = chosenItemUseOf(getResultType(id));
        if (const ErrCode err = useChosen ? useChosen(realm, id, count, extra) : use ? use(realm, id, count) : gErrDef::Err_None)
            return err;
        spend(realm, realm.uid(), getUseCondition(id, gItemUseCondType::ITEM), count);
        if (!useChosen) spendCopy(realm, realm.uid(), id, count, extra.time);
        if (!use && !useChosen) gainShown(realm, realm.uid(), getResult(id), count);
        countDeed(realm, realm.uid(), gDeed::USE_ITEM, id, count);
        realm.post(MESSAGE_ITEM_UES_FROM_BAG_BACK{});
        return gErrDef::Err_None;
    });
}

void backpackCtrl::merge(std::string_view name, ItemId result, int64_t most) {
    request(name, {result}, [=](Realm& realm) -> ErrCode {
        const auto& parts = getMaterialOfMergeItem(result);
        if (parts.empty()) return gErrDef::ERR_ITEM_INVALID;
        int64_t times = most;
        for (const ItemStack& part : parts) times = std::min(times, countOf(realm, realm.uid(), part.id) / part.count);
        if (times < 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        if (const ErrCode err = whyUseless(realm, realm.uid(), result)) return err;
        times = std::min(times, usefulnessOf(realm, realm.uid(), result).most);
        spend(realm, realm.uid(), parts, times);
        gain(realm, realm.uid(), {{result, 1}}, times);
        realm.post(MESSAGE_ITEM_MERGE_BACK{});
        return gErrDef::Err_None;
    });
}
