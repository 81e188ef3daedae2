#include "state/items/possessions.h"

#include <fmt/format.h>

#include "base/constants/cityBuildConstDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/activities.h"
#include "base/records/army.h"
#include "base/records/city.h"
#include "base/records/mainCity.h"
#include "base/records/player.h"
#include "engine/dev/log.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/stockFollower.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/simulated.h"
#include "state/player/lord.h"
#include "state/realm/answers.h"
#include "state/realm/lasting.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/marches/errand.h"

static bool endsAt(const BagItem& item, int64_t ends) { return !ends || item.isLimitedItem == ends || item.isInUseLimitedItem == ends; }

int64_t Bag::count(ItemId id, int64_t ends) const {
    int64_t count = 0;
    for (const BagItem& item : cells_)
        if (item.id == id && endsAt(item, ends)) count += item.count;
    return count;
}

void Bag::give(ItemId id, int64_t count) {
    const auto pile =
        std::ranges::find_if(cells_, [&](const BagItem& item) { return item.id == id && !item.isLimitedItem && !item.isInUseLimitedItem; });
    if (pile != cells_.end()) pile->count += count;
    else cells_.push_back({.id = id, .count = count});
}

int64_t Bag::freeEnd(ItemId id, int64_t ends) const {
    std::set<int64_t> taken;
    for (const BagItem& item : cells_)
        if (item.id == id) taken.insert({item.isLimitedItem.value_or(0), item.isInUseLimitedItem.value_or(0)});
    while (taken.contains(ends)) ++ends;
    return ends;
}

void Bag::giveCopy(ItemId id, int64_t ends) {
    int64_t index = 0;
    for (const BagItem& item : cells_)
        if (item.id == id) index = std::max(index, item.pandoraIndex.value_or(0));
    cells_.push_back({.id = id, .count = 1, .isLimitedItem = freeEnd(id, ends), .pandoraIndex = index + 1});
}

int64_t Bag::useCopy(ItemId id, int64_t ends, int64_t until) {
    auto* copy = findIf(cells_, [&](const BagItem& item) { return item.id == id && item.isLimitedItem == ends; });
    if (!copy) return 0;
    copy->isInUseLimitedItem = freeEnd(id, until);
    copy->isLimitedItem.reset();
    return *copy->isInUseLimitedItem;
}

void Bag::take(ItemId id, int64_t count, int64_t ends) {
    std::vector<BagItem*> piles;
    for (BagItem& item : cells_)
        if (item.id == id && endsAt(item, ends)) piles.push_back(&item);
    std::ranges::stable_sort(piles, {},
                             [](const BagItem* item) { return item->isLimitedItem.value_or(std::numeric_limits<int64_t>::max()); });
    for (BagItem* pile : piles) {
        const int64_t taken = std::min(count, pile->count);
        pile->count -= taken;
        count -= taken;
    }
    std::erase_if(cells_, [](const BagItem& item) { return item.count <= 0; });
}

static std::optional<int64_t> endOf(const BagItem& item) { return item.isInUseLimitedItem ? item.isInUseLimitedItem : item.isLimitedItem; }

std::set<ItemId> Bag::removeEnded(int64_t now) {
    std::set<ItemId> ended;
    std::erase_if(cells_, [&](const BagItem& item) {
        const bool hasEnded = endOf(item) && endOf(item) <= now;
        if (hasEnded) ended.insert(item.id);
        return hasEnded;
    });
    return ended;
}

ItemId stockOf(ItemId id) {
    static const std::map<ItemId, ItemId> plains = {{gIDDef::FOOD_SAFE, gIDDef::FOOD},       {gIDDef::WOOD_SAFE, gIDDef::WOOD},
                                                    {gIDDef::IRON_SAFE, gIDDef::IRON},       {gIDDef::MITHRIL_SAFE, gIDDef::MITHRIL},
                                                    {gIDDef::CRYSTAL_SAFE, gIDDef::CRYSTAL}, {gIDDef::S_VIP_POINT, gIDDef::VIP_POINT}};
    return valueIn(plains, id, id);
}

int64_t Holdings::count(ItemId id) const { return valueIn(amounts_, stockOf(id)); }

void Holdings::add(ItemId id, int64_t count) {
    int64_t& amount = amounts_[stockOf(id)];
    amount = std::max<int64_t>(0, amount + count);
}

namespace {
std::multimap<int, StockFollower::Hear>& stockFollowers() {
    static std::multimap<int, StockFollower::Hear> all;
    return all;
}

void giveItem(Realm& realm, Uid lord, ItemId id, int64_t count) {
    const int64_t lifetime = backpackltCtrl::getLifetime(id);
    if (!lifetime) realm.of<Bag>(lord).give(id, count);
    else
        for (int64_t i = 0; i < count; ++i) realm.of<Bag>(lord).giveCopy(id, realm.now() + lifetime);
    realm.of<BagHistory>(lord).gained[id] += count;
    realm.of<BagHistory>(lord).unseen.insert(id);
}

void change(Realm& realm, Uid lord, const std::vector<ItemStack>& stacks, int64_t times) {
    if (isSimulated(lord)) {
        for (const auto& [id, count] : stacks) SimulatedLord::changeCount(realm, lord, stockOf(id), count * times);
        return;
    }
    MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK changed;
    bool resources = false;
    for (const auto& [id, count] : stacks) {
        if (idTypeOf(id) != gIDType::ITEM) {
            realm.of<Holdings>(lord).add(id, count * times);
            resources = true;
            const auto [first, last] = stockFollowers().equal_range(idTypeOf(id));
            for (auto each = first; each != last; ++each) each->second(realm, lord, id, count * times);
            continue;
        }
        if (count * times > 0) giveItem(realm, lord, id, count * times);
        else realm.of<Bag>(lord).take(id, -count * times);
        changed.itemMap[id] = realm.of<Bag>(lord).count(id);
    }
    if (lord != realm.uid()) return;
    const auto has = [&](ItemId wanted) {
        return std::ranges::any_of(stacks, [=](const ItemStack& stack) { return stockOf(stack.id) == wanted; });
    };
    if (resources) postOnce<MESSAGE_RESOURCE_UPDATE>(realm);
    if (has(gIDDef::GOLD) || has(gIDDef::STAMINA) || has(gIDDef::EXP)) postOnce<MESSAGE_LORDINFO_UPDATE_BASE>(realm);
    if (has(gIDDef::VIP_POINT)) realm.post(MESSAGE_LORDVALUE_VIP{});
    if (has(gIDDef::FREE_WISH_TIMES)) {
        realm.post(MESSAGE_TREVIFOUNTAIN_REFRESH_MULTIPLE{});
        postOnce<MESSAGE_MAINCITYVIEW_UPDATE_WISHINGWELL_VIEW>(realm);
    }
    std::set<int64_t> kinds;
    for (const auto& [id, count] : changed.itemMap) kinds.insert(backpackltCtrl::getItemType(id));
    for (const int64_t kind : kinds) realm.post(MESSAGE_ITEM_CHANGE_TYPE{kind});
    if (!changed.itemMap.empty()) realm.post(std::move(changed));
    postOnce<MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE>(realm);
}

using Reasons = std::vector<UselessRule::Why>;
Reasons& uselessRules() {
    static Reasons all;
    return all;
}
Reasons& idleRules() {
    static Reasons all;
    return all;
}
std::map<ItemId, int64_t (*)()>& highestLevels() {
    static std::map<ItemId, int64_t (*)()> all;
    return all;
}
std::vector<std::pair<NeededRule::HowMany, ErrCode>>& neededRules() {
    static std::vector<std::pair<NeededRule::HowMany, ErrCode>> all;
    return all;
}
std::optional<int64_t> pointsToHighestLevel(const Realm& realm, Uid lord, ItemId id) {
    const auto found = highestLevels().find(stockOf(id));
    return found == highestLevels().end() ? std::nullopt : std::optional(std::max<int64_t>(0, found->second() - countOf(realm, lord, id)));
}
ErrCode firstOf(const Reasons& reasons, const Realm& realm, Uid lord, ItemId id) {
    for (const auto why : reasons)
        if (const ErrCode err = why(realm, lord, id)) return err;
    return gErrDef::Err_None;
}

template <class Use>
std::map<int, Use>& itemUses() {
    static std::map<int, Use> uses;
    return uses;
}
template <class Use>
Use itemUse(int effect) {
    return valueIn(itemUses<Use>(), effect);
}
}  // namespace

int64_t countOf(const Realm& realm, Uid lord, ItemId id) {
    if (const auto simulated = SimulatedLord::find(realm, lord)) return simulated->count(stockOf(id));
    return idTypeOf(id) == gIDType::ITEM ? realm.read<Bag>(lord).count(id) : realm.read<Holdings>(lord).count(id);
}
int64_t ownCount(ItemId id) { return countOf(Realm::seen(), Realm::running().uid(), id); }
void gain(Realm& realm, Uid lord, const std::vector<ItemStack>& gained, int64_t times) { change(realm, lord, gained, times); }
void spend(Realm& realm, Uid lord, const std::vector<ItemStack>& spent, int64_t times) {
    for (const auto& [id, count] : spent)  // a rule that forgot to ask whether he has it
        if (const int64_t has = countOf(realm, lord, id); has < count * times && !isSimulated(lord))
            engine::log(engine::LogLevel::Error, "rules", fmt::format("{} spends {} of {} and has {}", lord, count * times, id, has));
    change(realm, lord, spent, -times);
    for (const auto& [id, count] : spent) countDeed(realm, lord, gDeed::SPEND, stockOf(id), count * times);
    for (const auto& [id, count] : spent)
        if (id == gIDDef::GOLD && lord == realm.uid()) countPrice(count * times);
}

void refund(Realm& realm, Uid lord, std::vector<ItemStack> paid, double share) {
    std::erase_if(paid, [](const ItemStack& each) { return each.count <= 0; });
    for (ItemStack& each : paid) each.count = std::max<int64_t>(1, int64_t(double(each.count) * share));  // one badge can't be halved
    if (!paid.empty()) gain(realm, lord, paid);
}

/// What comes together flies together: an absence may hold a hundred hunts.
static void showGained(Realm& realm, const std::vector<ItemStack>& gained, int64_t times) {
    static std::vector<ItemStack> flying;
    static std::optional<uint64_t> waiting;  // since which generation
    if (std::exchange(waiting, realm.generation()) != realm.generation()) {
        flying.clear();
        realm.afterSaving([] {
            waiting.reset();
            VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{std::exchange(flying, {}), cityBuildConstDef::itemActType::actBag});
        });
    }
    addGoods(flying, gained, times);
}

void gainShown(Realm& realm, Uid lord, const std::vector<ItemStack>& gained, int64_t times) {
    std::vector<ItemStack> others;
    for (const ItemStack& each : gained) {
        if (each.id == gIDDef::EXP) gainExperience(realm, lord, each.count * times);  // its levels bring gifts
        else others.push_back(each);
    }
    gain(realm, lord, others, times);
    if (lord == realm.uid()) showGained(realm, gained, times);
}

static void tellCounts(Realm& realm, const std::set<ItemId>& items) {
    MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK changed;
    for (const ItemId id : items) changed.itemMap[id] = realm.player<Bag>().count(id);
    realm.post(std::move(changed));
}

void spendCopy(Realm& realm, Uid lord, ItemId id, int64_t count, int64_t ends) {
    realm.of<Bag>(lord).take(id, count, ends);
    if (lord == realm.uid()) tellCounts(realm, {id});
}

int64_t putCopyToUse(Realm& realm, Uid lord, ItemId id, int64_t ends, int64_t until) {
    const int64_t newEnd = realm.of<Bag>(lord).useCopy(id, ends, until);
    if (lord == realm.uid()) tellCounts(realm, {id});
    return newEnd;
}

static const Lasting copies(
    "copiesEnd",
    +[](const Bag& bag) {
        std::vector<Temporary> all;
        for (const BagItem& copy : bag.cells())
            if (const auto end = endOf(copy)) {
                const int64_t lifetime = backpackltCtrl::getLifetime(copy.id);  // a search for a treasure takes at least a third of it
                all.push_back({publicRead::getName, copy.id, *end, copy.isInUseLimitedItem ? lifetime / 3 : lifetime});
            }
        return all;
    },
    [](Realm& realm, Uid lord) {
        const std::set<ItemId> ended = realm.of<Bag>(lord).removeEnded(realm.now());
        tellCounts(realm, ended);
        realm.post(MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK{});
        std::vector<Temporary> over;
        for (const ItemId id : ended) over.push_back({publicRead::getName, id});
        return over;
    });

StockFollower::StockFollower(int idType, Hear hear) { stockFollowers().emplace(idType, hear); }

ItemUseRule::ItemUseRule(int effect, Use use) { itemUses<Use>()[effect] = use; }
ItemUseRule::ItemUseRule(int effect, UseChosen use) { itemUses<UseChosen>()[effect] = use; }
ItemUseRule::Use itemUseOf(int effect) { return itemUse<ItemUseRule::Use>(effect); }
ItemUseRule::UseChosen chosenItemUseOf(int effect) { return itemUse<ItemUseRule::UseChosen>(effect); }
bool isUsedAlone(ItemId id) {
    return itemUseOf(backpackltCtrl::getResultType(id)) || (!backpackltCtrl::getResult(id).empty() && !backpackltCtrl::getSpeedUpType(id));
}

UselessRule::UselessRule(Why why) { uselessRules().push_back(why); }
IdleRule::IdleRule(UselessRule::Why why) { idleRules().push_back(why); }
NeededRule::NeededRule(HowMany howMany, ErrCode whyNone) { neededRules().emplace_back(howMany, whyNone); }
LevelPoints::LevelPoints(ItemId points, int64_t (*ofHighestLevel)()) { highestLevels()[points] = ofHighestLevel; }

/// So many are needed, of which some lie in his bag.
static Usefulness beside(const Realm& realm, Uid lord, ItemId id, const Usefulness& needed) {
    if (!needed.most || needed.most == Usefulness().most || isSimulated(lord)) return needed;
    return {std::max<int64_t>(0, needed.most - countOf(realm, lord, id)), itemErrors::hasEnough};
}

/// Any of it may be chosen or drawn.
static Usefulness usefulnessOfContents(const Realm& realm, Uid lord, ItemId box) {
    const auto& contents = backpackltCtrl::getRandomGiftShowItems(box);
    Usefulness all{0, itemErrors::hasEnough};
    for (const Reward& each : contents) {
        const int64_t most = usefulnessOf(realm, lord, {{each.id, each.count}}).most;
        if (most == Usefulness().most) return {};
        all.most += most;
    }
    return contents.empty() ? Usefulness() : all;
}

/// The last points to the highest level are left to the smallest packs: a larger one would bring too many.
static Usefulness usefulnessOfPacks(const Realm& realm, Uid lord, ItemId id) {
    const auto& brings = backpackltCtrl::getResult(id);
    const auto missing = brings.size() == 1 ? pointsToHighestLevel(realm, lord, brings[0].id) : std::nullopt;
    if (!missing || !*missing) return {};
    int64_t smallest = brings[0].count;
    for (const ItemId other : backpackltCtrl::itemsWithEffect(backpackltCtrl::getResultType(id)))
        for (const ItemStack& each : backpackltCtrl::getResult(other))
            if (each.id == brings[0].id) smallest = std::min(smallest, each.count);
    return {(*missing + smallest - 1) / smallest * smallest / brings[0].count, itemErrors::moreThanNeeded};
}

Usefulness usefulnessOf(const Realm& realm, Uid lord, ItemId id) {
    if (castleLevelOf(realm, lord) < backpackltCtrl::getUsefulCastleLv(id)) return {0, gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED};
    if (const ErrCode err = firstOf(uselessRules(), realm, lord, id)) return {0, err};
    Usefulness least;
    const auto limit = [&](const Usefulness& other) {
        if (other.most < least.most) least = other;
    };
    if (const auto points = pointsToHighestLevel(realm, lord, id)) limit({*points, itemErrors::highestLevel});
    for (const auto& [howMany, whyNone] : neededRules())
        if (const auto needed = howMany(realm, lord, id)) limit({*needed, whyNone});
    limit(beside(realm, lord, id, usefulnessOf(realm, lord, backpackltCtrl::getResult(id))));
    limit(beside(realm, lord, id, usefulnessOfPacks(realm, lord, id)));
    limit(beside(realm, lord, id, usefulnessOfContents(realm, lord, id)));
    if (const ItemId whole = backpackltCtrl::getItemIDByMaterial(id)) {
        Usefulness parts = usefulnessOf(realm, lord, whole);
        const auto& merged = backpackltCtrl::getMaterialOfMergeItem(whole);
        if (parts.most < Usefulness().most) parts.most *= std::ranges::find(merged, id, &ItemStack::id)->count;
        limit(beside(realm, lord, id, parts));
    }
    return least;
}

Usefulness usefulnessOf(const Realm& realm, Uid lord, const std::vector<ItemStack>& gained) {
    std::optional<Usefulness> best;
    for (const auto& [id, count] : gained) {
        Usefulness each = usefulnessOf(realm, lord, id);
        if (each.most < Usefulness().most) each.most = (each.most + count - 1) / std::max<int64_t>(1, count);
        if (!best || each.most > best->most) best = each;
    }
    return best.value_or(Usefulness());
}

ErrCode whyUseless(const Realm& realm, Uid lord, const std::vector<ItemStack>& gained, int64_t times) {
    const Usefulness use = usefulnessOf(realm, lord, gained);
    return use.most >= times ? gErrDef::Err_None : use.most ? itemErrors::moreThanNeeded : use.whyNone;
}

ErrCode whyIdle(const Realm& realm, Uid lord, ItemId id) {
    if (castleLevelOf(realm, lord) < backpackltCtrl::getNeededCastleLv(id)) return gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED;
    const ErrCode err = firstOf(idleRules(), realm, lord, id);
    return err ? err : whyUseless(realm, lord, backpackltCtrl::getResult(id));
}
