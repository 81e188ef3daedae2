#pragma once
#include <optional>

#include "app/records/ids.h"
#include "state/ctrl.h"

/// Artifacts. They come with the castle, or by an item.
class godArmsCtrl : public Ctrl {
public:
    static std::optional<int64_t> unlockedBy(ItemId item);
    bool isWeaponUnlock(int64_t artifact) const;
    // The artifact that can be; the forge has none to offer.
    std::optional<int64_t> isCanUnlock() const { return {}; }
    std::optional<int64_t> isCanFreeRefine() const { return {}; }
};
