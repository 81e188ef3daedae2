#pragma once
#include <optional>

#include "engine/object/types.h"
#include "state/descriptions/lordLocalData.h"

/// Lords as moving figures: res/tables/figures.csv.
namespace lordSpineDef {
struct Info {
    std::string json;  // the figure's name
    engine::Vec2 offset{0};
};
/// None for an id that only has a still picture.
inline std::optional<Info> getLordSpineInfo(int64_t imageId) {
    if (imageId == 1405 || imageId == 1501) return Info{"lord_" + std::to_string(imageId)};  // champions, whom no player can wear
    if (imageId < 1 || imageId > lordLocalData::looks) return {};
    return Info{"lord_" + lordLocalData::lookOf(imageId)};
}
}  // namespace lordSpineDef
