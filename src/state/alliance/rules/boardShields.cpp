/*
 * Keeps for each alliance the lords and the whole alliances it doesn't want to hear, and decides
 * who may change that list. operateShieldList checks the officer's right, then the target, then
 * his rank over it, and only then writes; isSilencedOnBoard reads the result whenever somebody
 * wants to post.
 */
#include "state/alliance/rules/boardShields.h"

#include "base/constants/errDef.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/permissions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

bool isSilencedOnBoard(const Realm& realm, int64_t aid, Uid lord) {
    const BoardShields& shields = realm.read<BoardShields>(aid);
    // A lord without an alliance has the id 0, which is never in the second list, as only targets
    // with an id get there.
    return std::ranges::count(shields.lords, lord) || std::ranges::count(shields.alliances, allianceIdOf(realm, lord));
}

bool maySilence(const Realm& realm, Uid officer, Uid lord) {
    const bool isAlly = allianceIdOf(realm, lord) == allianceIdOf(realm, officer);
    // An ally of equal rank can't be silenced, only a lower one.
    return hasPermission(realm, officer, gAPermission::MESSAGE_SHIELD) &&
           (!isAlly || outranks(membershipOf(realm, officer).rank, membershipOf(realm, lord).rank));
}

ErrCode operateShieldList(Realm& realm, Uid officer, gAShieldListOperate operation, const ShieldTarget& target) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::MESSAGE_SHIELD)) return err;
    const int64_t own = allianceIdOf(realm, officer);
    // A target with an `aid` is an alliance and its `uid` is ignored; otherwise it is a lord.
    // Neither the own alliance nor the officer himself may be named.
    if (target.aid ? target.aid == own || !findAlliance(realm, target.aid) : target.uid == officer || !isLord(realm, target.uid))
        return gErrDef::Err_UID_NOT_LEGAL;
    // Only adding compares ranks. Whoever holds the right may lift any silence.
    if (operation == gAShieldListOperate::add && target.uid && !maySilence(realm, officer, target.uid)) return gErrDef::ERR_NO_PERMISSION;
    BoardShields& shields = realm.of<BoardShields>(own);
    std::vector<int64_t>& list = target.aid ? shields.alliances : shields.lords;
    const int64_t id = target.aid ? target.aid : target.uid;
    // Taking the id out first serves both operations: adding the same one twice leaves a single
    // entry, and removing one that isn't there changes nothing.
    std::erase(list, id);
    if (operation == gAShieldListOperate::add) list.push_back(id);
    realm.post(MESSAGE_ALLIACNE_UNLOCK_SHIELD_SUCCESS{});
    return gErrDef::Err_None;
}
