#pragma once
#include "base/records/city.h"
#include "engine/store/kept.h"

/// The buildings of a player's city.
struct City {
    static constexpr std::string_view name = "city";

    BuildCell* at(int64_t index);
    BuildCell* find(int64_t bid, int64_t iid);
    const BuildCell* at(int64_t index) const { return const_cast<City*>(this)->at(index); }
    const BuildCell* find(int64_t bid, int64_t iid) const { return const_cast<City*>(this)->find(bid, iid); }
    /// The highest of that kind; null without one.
    const BuildCell* highest(int64_t bid) const;
    int levelOf(int64_t bid) const;  // 0 without one
    bool hasLevelsLeft() const;      // a building that can still be upgraded
    bool hasStarsLeft() const;

    std::vector<BuildCell> cells;
    std::vector<int64_t> openAreas;
    std::vector<int64_t> thanked;  // levels for which townsmen have given something: building * 1000 + level
    static constexpr int64_t builderHasLeft = 1;
    int64_t builderUntil = 0;  // the second builder is rented; 0: he never was
    static constexpr int demolitionsADay = 10;
    int demolished = 0;
    int64_t demolishedOn = 0;  // day since 1970
    int demolishedToday() const { return demolishedOn == serverTime() / 86400 ? demolished : 0; }
    bool castleRaised = false;  // what its level unlocked was not yet shown
    KEPT(cells, openAreas, thanked, builderUntil, demolished, demolishedOn, castleRaised)
};
