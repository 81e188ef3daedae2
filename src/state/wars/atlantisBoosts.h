#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/store/kept.h"
#include "state/ctrl.h"

// What helps a lord in the seasonal war beside his skills: boosts of the map, and those that places and bosses gave him or his team.

/// On the battlefield.
struct AtlantisBoost {
    int64_t effect = 0, value = 0;  // gBuffEffect, per mille
    int64_t beginTime = 0, endTime = 0;
    std::optional<int> addCount;  // it has been won so many times
    int src = 0;                  // who gave it
    KEPT(effect, value, beginTime, endTime, addCount, src)
};

class mapBuffCtrl : public Ctrl {
public:
    struct MaxBuff {
        int64_t plus = 0;
    };
    std::vector<int64_t> getMapBuff(int64_t mapId) const;
    std::optional<MaxBuff> getMaxBuff(int64_t mapId, int64_t buffId) const;  // the strongest of his team
};

class atlantisWarCtrl : public Ctrl {
public:
    const std::vector<AtlantisBoost>& getPlayerBuffList() const;
    const std::vector<AtlantisBoost>& getAtlentisWarData() const;  // of his team
    /// Lowest level of troops that may hold a place; 0: any.
    int getOccupyQueueArmyMinLv() const;
};
