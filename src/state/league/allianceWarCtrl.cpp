#include "state/league/allianceWarCtrl.h"

#include "app/constdef/errDef.h"
#include "state/league/battlefield.h"

allianceWarCtrl::WarData allianceWarCtrl::getWarData(int64_t) const { return {}; }
allianceWarCtrl::WarData allianceWarCtrl::getWarData() const { return {}; }
int64_t allianceWarCtrl::getPyramidWarStatusTime() const { return 0; }

void allianceWarCtrl::getPersonalPointsList(int64_t kingdomId, bool, bool) {
    request("getPersonalPointsList", {kingdomId}, [](Realm& realm) {
        realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL_ERR{});
        return gErrDef::Err_None;
    });
}
void allianceWarCtrl::reqExitAllianceWar() {
    request("reqExitAllianceWar", {}, [](Realm& realm) {
        realm.post(MESSAGE_UI_PYRAMID_REQ_EXIT_RSP{});
        return leaveLeagueBattle(realm, realm.uid());
    });
}
