#pragma once
#include <cstdint>
#include <vector>

#include "base/records/ids.h"
#include "engine/store/kept.h"

/// So many soldiers or traps of one kind; -1: hidden from the watch tower.
struct TroopCount {
    ItemId id = 0;
    int64_t num = 0;
    KEPT(id, num)
};

/// A hero at the head of troops, with the lieutenant who goes with him.
struct TroopHero {
    int64_t heroID = 0;
    int64_t lieutenantID = 0;  // 0: none
    int level = 1, quality = 0;
    KEPT(heroID, lieutenantID, level, quality)
};
using HeroList = std::vector<TroopHero>;

/// The artifacts that go with troops.
using ArmsInfo = std::vector<int64_t>;
