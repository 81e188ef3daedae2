#pragma once
#include "state/ctrl.h"

/// Portals on the map, each to a mountain of trials. There are none but those of the cheat `portal`.
struct TrialPortals {
    struct Portal {
        int64_t mountain = 1;
        int x = 0, y = 0;
        KEPT(mountain, x, y)
    };
    static constexpr std::string_view name = "trialPortals";
    std::vector<Portal> portals;
    KEPT(portals)
};

class endlessTrialsCtrl : public Ctrl {
public:
    const std::vector<TrialPortals::Portal>& getProtalInfo() const { return kingdom<TrialPortals>().portals; }
};
