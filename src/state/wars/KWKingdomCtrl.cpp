#include "state/wars/KWKingdomCtrl.h"

#include "base/constants/errDef.h"
#include "base/records/worldmap.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

bool isProxyKing(const Realm& realm, Uid lord) { return lord && realm.read<Throne>(kingdomOf(realm, lord)).proxy == lord; }

bool KWKingdomCtrl::isProxyKing() const { return ::isProxyKing(realm(), realm().uid()); }

void KWKingdomCtrl::appiontKing(Uid uid) {
    request("appiontKing", {uid}, [=](Realm& realm) {
        if (!::isProxyKing(realm, realm.uid())) return gErrDef::ERR_NO_PERMISSION;
        if (!areAllies(realm, realm.uid(), uid)) return gErrDef::Err_UID_NOT_LEGAL;
        realm.of<Throne>(kingdomOf(realm, uid)) = {.king = uid};
        realm.post(MESSAGE_SERVER_KINGDOMWAR_KINGDOMUSR_CHANGED{});
        return gErrDef::Err_None;
    });
}
