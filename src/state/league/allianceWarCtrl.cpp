#include "state/league/allianceWarCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/mapDef.h"
#include "state/kingdom/cities.h"
#include "state/league/battlefield.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/worldMapDefine.h"

allianceWarCtrl::WarData allianceWarCtrl::getWarData(int64_t kingdomId) const {
    const int64_t legion = legionFightingOn(realm(), kingdomId);
    if (!legion) return {};
    return {gKingdomWarStatusType::inWar, read<LegionRecord>(legion).season};
}
allianceWarCtrl::WarData allianceWarCtrl::getWarData() const { return getWarData(cityPlaceOf(realm(), realm().uid()).mapId); }

int64_t allianceWarCtrl::getPyramidWarStatusTime() const {
    const int64_t ends = endOfFightingOn(realm(), worldMapDefine::currentMapKindomID);
    return ends ? ends - realm().now() : 0;
}

int64_t allianceWarCtrl::getScore(int64_t kingdomId) const {
    const int64_t legion = legionFightingOn(realm(), kingdomId);
    return legion ? legionScoreOf(realm(), legion) + legionScoreOf(realm(), read<LegionRecord>(legion).foe) : 0;
}

void allianceWarCtrl::getPersonalPointsList(int64_t kingdomId, bool south, bool north) {
    request("getPersonalPointsList", {kingdomId, south, north}, [=](Realm& realm) {
        const int64_t legion = legionFightingOn(realm, kingdomId);
        const int camp = south && north ? 0 : south ? gAllianceWarCampType::red : gAllianceWarCampType::blue;
        if (legion) realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL{fieldPointsOf(realm, legion, camp), camp});
        else realm.post(MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL_ERR{});
        return gErrDef::Err_None;
    });
}
void allianceWarCtrl::reqExitAllianceWar() {
    request("reqExitAllianceWar", {}, [](Realm& realm) {
        realm.post(MESSAGE_UI_PYRAMID_REQ_EXIT_RSP{});
        return leaveLeagueBattle(realm, realm.uid());
    });
}
