#pragma once
#include <iterator>
#include <optional>
#include <string>
#include <vector>

#include "state/ctrl.h"

/// The kingdoms: the player's own, and those that it meets in wars.
class kingdomCtrl : public Ctrl {
public:
    std::vector<int64_t> getKingdomList() const { return {1}; }
    struct Kingdom {
        std::string kname;
    };
    std::optional<Kingdom> isFoundKingdomID(int64_t kid) const {
        static constexpr const char* names[] = {"Solmara", "Azhara",   "Velmora", "Nuriya",  "Tamrika", "Orvane",
                                                "Zafira",  "Caldessa", "Marasol", "Belqora", "Rimalya", "Ostrenna"};
        return 1 <= kid && kid <= std::ssize(names) ? std::optional(Kingdom{names[kid - 1]}) : std::nullopt;
    }
    bool getCanMoveOut(int64_t) const { return false; }
};
