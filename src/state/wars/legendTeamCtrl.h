#pragma once
#include "state/ctrl.h"

/// The player's team in the war for the Throne of Legends. Nobody fights that war here: only the cheat `legendTeam` gives him one.
struct LegendTeam {
    static constexpr std::string_view name = "legendTeam";
    int64_t id = 0;  // 0: none
    std::string abbr;
    KEPT(id, abbr)
};

class legendTeamCtrl : public Ctrl {
public:
    bool isHasTeam() const { return getTeamID() != 0; }
    int64_t getTeamID() const { return player<LegendTeam>().id; }
    const std::string& getTeamAbbr() const { return player<LegendTeam>().abbr; }
};
