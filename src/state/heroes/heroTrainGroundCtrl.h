#pragma once
#include <map>
#include <vector>

#include "app/records/ids.h"
#include "app/records/serverTime.h"
#include "state/ctrl.h"

/// Heroes on the training ground, and when each is done. He stays until the player takes him home.
struct HeroTraining {
    static constexpr std::string_view name = "heroTraining";
    void read(const engine::Value& record) {
        for (const auto& [hero, time] : record.fields()) ends[std::strtoll(hero.c_str(), nullptr, 10)] = time.whole().value_or(0);
    }
    engine::Value write() const {
        engine::Value record;
        for (const auto& [hero, time] : ends) record.set(std::to_string(hero), time);
        return record;
    }
    std::map<ItemId, int64_t> ends;
};

class heroTrainGroundCtrl : public Ctrl {
public:
    bool isHaveTrainning() const { return !getTrainFinishTime().empty(); }
    /// Seconds until each hero who still trains is done.
    std::vector<int64_t> getTrainFinishTime() const {
        std::vector<int64_t> left;
        for (const auto& [hero, time] : player<HeroTraining>().ends)
            if (time > serverTime()) left.push_back(time - serverTime());
        return left;
    }
};
