#include "state/heroes/godArmsCtrl.h"

#include <algorithm>

#include "state/heroes/heroes.h"
#include "state/items/backpackltCtrl.h"

std::optional<int64_t> godArmsCtrl::unlockedBy(ItemId item) {
    constexpr int64_t first = artifactNumbered(1), last = artifactNumbered(99);
    for (const auto& [id, count] : backpackltCtrl::getResult(item))
        if (first <= id && id <= last) return id;
    return {};
}

bool godArmsCtrl::isWeaponUnlock(int64_t artifact) const { return std::ranges::count(artifactsOf(realm(), realm().uid()), artifact) > 0; }

std::optional<int64_t> godArmsCtrl::isCanUnlock() const {
    const auto number = player<ArtifactOffer>().toUnlock;
    return number && !isWeaponUnlock(artifactNumbered(*number)) ? number : std::nullopt;
}

std::optional<int64_t> godArmsCtrl::isCanFreeRefine() const {
    const auto number = player<ArtifactOffer>().toRefine;
    return number && isWeaponUnlock(artifactNumbered(*number)) ? number : std::nullopt;
}
