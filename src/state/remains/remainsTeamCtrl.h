#pragma once
#include "base/records/serverTime.h"
#include "state/ctrl.h"
#include "state/numberMap.h"

/// When the phases of the remains war begin, by RUINS_WAR_STATE. Empty while none is planned.
struct RemainsWarPlan {
    static constexpr std::string_view name = "remainsWarPlan";
    NumberMap begins;
    KEPT(begins)
};

class remainsTeamCtrl : public Ctrl {
public:
    /// Seconds until each phase that is still to come.
    NumberMap checkActivityMatchTime() const {
        NumberMap coming;
        for (const auto& [state, time] : kingdom<RemainsWarPlan>().begins)
            if (time > serverTime()) coming[state] = time - serverTime();
        return coming;
    }
};
