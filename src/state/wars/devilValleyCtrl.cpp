#include "state/wars/devilValleyCtrl.h"

#include "base/constants/errDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "state/developer/cheats.h"

void devilValleyCtrl::sendReqJoinTeam(const std::string& teamIdEx, int challengeLv) {
    request("sendReqJoinTeam", {challengeLv}, [teamIdEx](Realm& realm) -> ErrCode {
        if (teamIdEx.empty()) return gErrDef::Err_ILLEGAL_PARAMS;
        realm.player<ValleyTeam>() = {.idEx = teamIdEx};
        realm.post(MESSAGE_MAINSCEN_MESSAGEINFO{i18n("devilvalley_text_joined")});
        return gErrDef::Err_None;
    });
}

void devilValleyCtrl::sendReqStartChallenge() {
    request("sendReqStartChallenge", {}, [](Realm& realm) -> ErrCode {
        if (!realm.player<ValleyTeam>().mayEnter()) return gErrDef::Err_PRECOND_NOT_REACH;
        realm.player<ValleyTeam>().hasStartedHimself = true;
        realm.post(MESSAGE_MAINSCEN_MESSAGEINFO{i18n("devilvalley_text_started")});
        return gErrDef::Err_None;
    });
}

static const Cheat valleyTeam("valleyTeam", "[ID] [STARTED]", "the player's team in the Devil's Valley; without an id none",
                              [](Realm& realm, std::optional<std::string> id, std::optional<int> started) -> ErrCode {
                                  realm.player<ValleyTeam>() = {.idEx = id.value_or(""), .isStarted = started.value_or(0) != 0};
                                  return Cheat::done;
                              });
