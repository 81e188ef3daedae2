#include "state/alliance/allianceMgr.h"

#include "app/constdef/errDef.h"
#include "app/records/player.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

namespace {
ErrCode joinAlliance(Realm& realm, Uid lord, int64_t aid) {
    const AllianceRecord* wanted = findAlliance(realm, aid);
    if (!wanted || wanted->kid != kingdomOf(realm, lord)) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
    if (allianceIdOf(realm, lord) || wanted->isFull() || wanted->isPrivate) return gErrDef::ERR_NO_PERMISSION;
    if (castleLevelOf(realm, lord) < wanted->joinLevel || powerOf(realm, lord) < wanted->joinPower) return gErrDef::Err_PRECOND_NOT_REACH;
    addMember(realm, aid, lord);
    if (areAllies(realm, lord, realm.uid())) realm.post(MESSAGE_ALLIACNE_MEMBER_UPDATE{});
    realm.postTo(lord, MESSAGE_LORDINFO_UPDATE_BASE{});
    return gErrDef::Err_None;
}
}  // namespace

int64_t allianceMgr::getOwnAid() const { return allianceIdOf(realm(), realm().uid()); }
std::optional<Alliance> allianceMgr::getAllianceInfo() const { return allianceCardOf(realm(), getOwnAid()); }

std::vector<Alliance> allianceMgr::getOpenAlliances() const {
    std::vector<Alliance> open;
    for (const int64_t aid : alliancesOf(realm(), homeKingdom))
        if (const AllianceRecord* each = findAlliance(realm(), aid); !each->isPrivate && !each->isFull())
            open.push_back(*allianceCardOf(realm(), aid));
    return open;
}

void allianceMgr::reqJoinAlliance(int64_t aid) {
    request("reqJoinAlliance", {aid}, [=](Realm& realm) { return joinAlliance(realm, realm.uid(), aid); });
}
