#pragma once
#include "base/constants/gameConstantVarDef.h"
#include "base/records/serverTime.h"
#include "state/ctrl.h"

/// What expeditions of the epic war cost. Spent points come back one by one.
struct Exploration {
    static constexpr std::string_view name = "exploration";
    static constexpr int64_t most = EPIC_WAR_MAX_ACTION;
    int64_t points = most, since = 0;  // he had so many at that time
    KEPT(points, since)
};

class epicWarCtrl : public Ctrl {
public:
    bool isExplorePointFull() const;
    int64_t getAllExploreRecoverTime() const;  // s until it is, 0 then
};
