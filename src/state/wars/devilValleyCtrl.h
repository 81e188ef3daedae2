#pragma once
#include "state/ctrl.h"

/// The team of the Devil's Valley that the player is in. None fights there yet: the realm only remembers it.
struct ValleyTeam {
    static constexpr std::string_view name = "valleyTeam";
    std::string idEx;  // empty: he is in none
    bool isStarted = false, hasStartedHimself = false;
    bool mayEnter() const { return !idEx.empty() && isStarted && !hasStartedHimself; }
    KEPT(idEx, isStarted, hasStartedHimself)
};

class devilValleyCtrl : public Ctrl {
public:
    bool hasTeams() const { return !getMyTeamIdEx().empty(); }  // he is in one
    const std::string& getMyTeamIdEx() const { return player<ValleyTeam>().idEx; }
    bool isTeamStarted() const { return player<ValleyTeam>().isStarted; }
    bool getSelfIsStart() const { return player<ValleyTeam>().hasStartedHimself; }
    bool checkEnterCondition() const { return player<ValleyTeam>().mayEnter(); }

    // Each is told to him when it is done.
    void sendReqJoinTeam(const std::string& teamIdEx, int challengeLv);
    void sendReqStartChallenge();
};
