#pragma once
#include <optional>

#include "base/records/ids.h"
#include "state/ctrl.h"

/// What the forge offers for nothing, by the artifact's number from 1. Only a cheat sets it.
struct ArtifactOffer {
    static constexpr std::string_view name = "artifactOffer";
    std::optional<int64_t> toUnlock, toRefine;
    KEPT(toUnlock, toRefine)
};

/// Artifacts. They come with the castle, or by an item.
class godArmsCtrl : public Ctrl {
public:
    static constexpr int64_t artifactNumbered(int64_t number) { return 20000 + number; }
    static std::optional<int64_t> unlockedBy(ItemId item);
    bool isWeaponUnlock(int64_t artifact) const;
    // The number of the artifact that can be: one that he lacks, one that he has.
    std::optional<int64_t> isCanUnlock() const;
    std::optional<int64_t> isCanFreeRefine() const;
};
