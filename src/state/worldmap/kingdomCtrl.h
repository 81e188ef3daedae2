#pragma once
#include <optional>
#include <string>
#include <vector>

#include "state/ctrl.h"

/// The kingdoms. There is one.
class kingdomCtrl : public Ctrl {
public:
    std::vector<int64_t> getKingdomList() const { return {1}; }
    struct Kingdom {
        std::string kname;
    };
    std::optional<Kingdom> isFoundKingdomID(int64_t kid) const { return kid == 1 ? std::optional(Kingdom{"Solmara"}) : std::nullopt; }
    bool getCanMoveOut(int64_t) const { return false; }
};
