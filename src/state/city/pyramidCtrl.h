#pragma once
#include <optional>

#include "state/ctrl.h"

/// The pyramid in the leisure centre: free entries and coins that are left. Only a cheat opens it.
struct PyramidVisits {
    static constexpr std::string_view name = "pyramidVisits";
    std::optional<int64_t> free;
    int64_t copper = 0;
    KEPT(free, copper)
};

class pyramidCtrl : public Ctrl {
public:
    std::optional<int64_t> getFreeTime() const { return player<PyramidVisits>().free; }  // none while it is closed
    int64_t getCopperNum() const { return player<PyramidVisits>().copper; }
};
