#pragma once
#include <vector>

#include "base/records/serverTime.h"
#include "state/ctrl.h"
#include "state/heroes/heroes.h"
#include "state/numberMap.h"

/// Heroes on the training ground, and when each is done. He stays until the player takes him home.
struct HeroTraining {
    static constexpr std::string_view name = "heroTraining";
    NumberMap ends;
    KEPT(ends)
};

class heroTrainGroundCtrl : public Ctrl {
public:
    bool isHaveTrainning() const { return !getTrainFinishTime().empty(); }
    /// One is done and waits to be taken home; he has heroes, and none is there.
    struct Waiting {
        bool reward = false, idle = false;
    };
    Waiting isExclamationOrisZZZ() const {
        const NumberMap& ends = player<HeroTraining>().ends;
        return {.reward = ends.size() > getTrainFinishTime().size(), .idle = ends.empty() && !heroesOf(realm(), realm().uid()).empty()};
    }
    /// Seconds until each hero who still trains is done.
    std::vector<int64_t> getTrainFinishTime() const {
        std::vector<int64_t> left;
        for (const auto& [hero, time] : player<HeroTraining>().ends)
            if (time > serverTime()) left.push_back(time - serverTime());
        return left;
    }
};
