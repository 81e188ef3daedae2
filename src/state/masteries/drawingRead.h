#pragma once
#include <array>
#include <map>
#include <optional>

#include "base/records/ids.h"

inline constexpr ItemId DRAWING_ITEM_ID = 852501;
/// The tools that raise the output of a run, as they are offered.
inline constexpr std::array<ItemId, 3> SPEED_ITEM_ID_LIST{853101, 853102, 853103};

/// What the tables say of the runs of construction drawings. Bonuses are per mille.
namespace drawingRead {
inline constexpr int durations = 4, toolSlots = 2;
struct Duration {
    int64_t time = 0, base = 0;  // s; drawings without any bonus
};
Duration getDuration(int index);  // from 1; a missing one has nothing
std::optional<int> findDuration(int64_t seconds);
int64_t getToolBonus(const std::map<ItemId, int64_t>& tools);
/// The bonuses multiply. In whole numbers, so that the preview is what the run gives.
constexpr int64_t getOutput(int64_t base, int64_t masteryBonus, int64_t toolBonus) {
    return base * (1000 + masteryBonus) * (1000 + toolBonus) / 1'000'000;
}
}  // namespace drawingRead
