#include "state/wars/devilValleyCtrl.h"

#include "app/common/text/i18n.h"
#include "app/constdef/errDef.h"
#include "app/records/scenes.h"

void devilValleyCtrl::sendReqJoinTeam(const std::string& teamIdEx, int challengeLv) {
    request("sendReqJoinTeam", {challengeLv}, [teamIdEx](Realm& realm) -> ErrCode {
        Features& features = realm.player<Features>();
        features.set("devilValleyCtrl", "hasTeams", true);
        features.set("devilValleyCtrl", "getMyTeamIdEx", teamIdEx);
        features.set("devilValleyCtrl", "getSelfIsStart", false);
        realm.post(MESSAGE_MAINSCEN_MESSAGEINFO{i18n("devilvalley_text_joined")});
        return gErrDef::Err_None;
    });
}

void devilValleyCtrl::sendReqStartChallenge() {
    request("sendReqStartChallenge", {}, [](Realm& realm) -> ErrCode {
        realm.player<Features>().set("devilValleyCtrl", "getSelfIsStart", true);
        realm.post(MESSAGE_MAINSCEN_MESSAGEINFO{i18n("devilvalley_text_started")});
        return gErrDef::Err_None;
    });
}
