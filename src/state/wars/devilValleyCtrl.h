#pragma once
#include "state/activities/features.h"
#include "state/ctrl.h"

/// The teams of the Devil's Valley. None is played there yet: the realm only remembers which team the player is in.
class devilValleyCtrl : public Ctrl {
public:
    bool hasTeams() const { return answers().value("hasTeams", false); }  // he is in one
    std::string getMyTeamIdEx() const { return answers().value("getMyTeamIdEx", ""); }
    bool isTeamStarted() const { return answers()["getMyTeams"].value("start", false); }
    bool getSelfIsStart() const { return answers().value("getSelfIsStart", false); }

    // Each is told to him when it is done.
    void sendReqJoinTeam(const std::string& teamIdEx, int challengeLv);
    void sendReqStartChallenge();

private:
    static const engine::Value& answers() { return player<Features>().of("devilValleyCtrl"); }
};
