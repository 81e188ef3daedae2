#include "state/league/rankingsCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/lordDef.h"
#include "state/league/standings.h"

void rankingsCtrl::getRankings(int kind) {
    request("getRankings", {kind}, [=](Realm& realm) -> ErrCode {
        if (kind != lordRankingsDef::allianceLegionPower) return gErrDef::Err_ILLEGAL_PARAMS;
        realm.post(MESSAGE_RANKINGS_SUCCESS{kind, legionPowerRanking(realm, realm.uid())});
        return gErrDef::Err_None;
    });
}
