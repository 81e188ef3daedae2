#include "state/alliance/allianceMgr.h"

#include "app/constdef/buildDef.h"
#include "app/constdef/errDef.h"
#include "app/records/player.h"
#include "state/alliance/alliances.h"
#include "state/city/city.h"

int64_t allianceMgr::getOwnAid() const { return allianceIdOf(Realm::running()); }
std::optional<Alliance> allianceMgr::getAllianceInfo() const { return allianceOf(Realm::running()); }

void allianceMgr::reqJoinAlliance(int64_t aid) {
    request("reqJoinAlliance", {aid}, [=](Realm& realm) -> ErrCode {
        const std::vector<Alliance> all = openAlliances();
        const auto wanted = std::ranges::find(all, aid, &Alliance::aid);
        if (wanted == all.end()) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
        if (allianceIdOf(realm) || wanted->memberCount >= wanted->limitCount) return gErrDef::ERR_NO_PERMISSION;
        if (realm.player<City>().levelOf(BUILDID::CASTLE) < wanted->joinLevel) return gErrDef::Err_PRECOND_NOT_REACH;
        realm.player<Membership>().aid = aid;
        realm.post(MESSAGE_ALLIACNE_MEMBER_UPDATE{});
        realm.post(MESSAGE_LORDINFO_UPDATE_BASE{});
        return gErrDef::Err_None;
    });
}
