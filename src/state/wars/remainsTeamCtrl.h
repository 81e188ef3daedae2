#pragma once
#include <map>

#include "app/records/serverTime.h"
#include "state/ctrl.h"

/// When the phases of the remains war begin, by RUINS_WAR_STATE. Empty while none is planned.
struct RemainsWarPlan {
    static constexpr std::string_view name = "remainsWarPlan";
    void read(const engine::Value& record) {
        for (const auto& [state, time] : record.fields()) begins[std::atoi(state.c_str())] = time.whole().value_or(0);
    }
    engine::Value write() const {
        engine::Value record;
        for (const auto& [state, time] : begins) record.set(std::to_string(state), time);
        return record;
    }
    std::map<int, int64_t> begins;
};

class remainsTeamCtrl : public Ctrl {
public:
    /// Seconds until each phase that is still to come.
    std::map<int, int64_t> checkActivityMatchTime() const {
        std::map<int, int64_t> coming;
        for (const auto& [state, time] : kingdom<RemainsWarPlan>().begins)
            if (time > serverTime()) coming[state] = time - serverTime();
        return coming;
    }
};
