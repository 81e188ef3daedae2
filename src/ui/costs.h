#pragma once
#include <algorithm>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/itemStack.h"
#include "state/city/buildFacts.h"

// Whether the player can pay. A check that refuses tells him so and offers a way out, except with `notShow`: callers only stop.

int64_t VeskDGetGold();  // what the player holds of it
struct Affordable {
    bool enough;
    int64_t held;
    bool operator==(const Affordable&) const = default;
};
/// Says nothing to the player. What no city stocks is paid in gold.
Affordable VeskDEnoughRes(ItemId rid, int64_t need);
bool VeskDEnoughGold(int64_t need, bool notShow = false);  // leads to the shop, or what is now requested costs no more: `agreeTo`
/// Whether so many badges may still be exchanged.
bool VeskDEnoughWarBadge(int64_t need, ItemId badgeId = gBadgeItemID::COMMON_BADGE_ID, bool notShow = false);
/// Whether another march may leave. If not, he reads what would allow one more.
bool VeskDEnoughTroops();
std::string whyNoMarch();  // the same without an offer; empty: one may

// --- What an id means

/// Despite its name: true once the castle is high enough for the resource.
bool VeskDResIsLock(ItemId rid);
/// False for resources and currencies.
inline bool VeskDJudgeResOrItem(ItemId id) { return !gIDDef::contains(id); }

// --- Lists of rewards and costs as the tables and the server write them. A last entry that is cut short is dropped.

/// id1,count1,id2,count2
std::vector<ItemStack> VeskDArrary2Table(std::string_view text);
/// The last count holds for an id that stands twice.
std::map<ItemId, int64_t> VeskDIntArr2Table(std::span<const int64_t> list);
/// With `threePerHit` each entry has a weight; the last one may lack it.
std::vector<Reward> VeskDIntArr2FormatTable(std::span<const int64_t> list, bool threePerHit = false);
/// A key with that value.
template <class Map>
std::optional<typename Map::key_type> VeskDValToKey(const Map& map, const typename Map::mapped_type& value) {
    const auto* found = findIf(map, [&](const auto& entry) { return entry.second == value; });
    return found ? std::optional(found->first) : std::nullopt;
}
