#include "state/heroes/godArmsCtrl.h"

#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"

std::optional<int64_t> godArmsCtrl::unlockedBy(ItemId item) {
    constexpr int64_t first = 20001, last = 20099;
    for (const auto& [id, count] : backpackltCtrl::getResult(item))
        if (first <= id && id <= last) return id;
    return {};
}

bool godArmsCtrl::isWeaponUnlock(int64_t artifact) const { return player<Holdings>().count(artifact) > 0; }
