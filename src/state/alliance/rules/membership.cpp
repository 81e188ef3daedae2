#include "state/alliance/rules/membership.h"

#include "base/constants/constValue.h"
#include "base/constants/mapDef.h"
#include "base/records/player.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/price.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/standing.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"

namespace {
ErrCode checkDoingTo(const Realm& realm, Uid officer, int permission, Uid member) {
    if (const ErrCode err = checkPermission(realm, officer, permission)) return err;
    if (member == officer || !areAllies(realm, officer, member)) return allianceErrors::noSuchMember;
    return mayDoToRank(realm, officer, permission, membershipOf(realm, member).rank) ? gErrDef::Err_None : gErrDef::ERR_NO_PERMISSION;
}

ErrCode giveRank(Realm& realm, Uid member, int rank) {
    setRank(realm, member, rank);
    postToAlliance(realm, allianceIdOf(realm, member), MESSAGE_ALLIACNE_MEMBER_UPDATE{});
    return gErrDef::Err_None;
}

/// `officer`: who expels him.
ErrCode seeOff(Realm& realm, Uid lord, Uid officer = 0) {
    const int64_t aid = allianceIdOf(realm, lord);
    removeMember(realm, lord);
    writeAllianceLog(
        realm, aid,
        {.tp = gALogType::QUIT_ALLIANCE, .user = cardOf(realm, lord).nickName, .cuser = officer ? cardOf(realm, officer).nickName : ""});
    return gErrDef::Err_None;
}

/// Where a simulated member was asked to come.
struct MoveInvitation {
    static constexpr std::string_view name = "allianceMoveInvitation";
    int64_t aid = 0, mapId = 0;
    Tile tile;
    bool operator==(const MoveInvitation&) const = default;
    KEPT(aid, mapId, tile.x, tile.y)
};

const Event invitedMemberMoves("allianceMemberMoves", [](Realm& realm, Uid member) {
    const MoveInvitation invitation = realm.read<MoveInvitation>(member);
    realm.drop<MoveInvitation>(member);
    if (allianceIdOf(realm, member) == invitation.aid && cityPlaceOf(realm, member).mapId == invitation.mapId &&
        !engagementOf(realm, member, gAPermission::INVITE_MOVE_CITY))
        moveCityNear(realm, member, invitation.mapId, invitation.tile);
});
}  // namespace

static ErrCode changeRank(Realm& realm, Uid officer, int way, Uid member, int from, int to) {
    if (const ErrCode err = checkDoingTo(realm, officer, way, member)) return err;
    return membershipOf(realm, member).rank == from ? giveRank(realm, member, to) : allianceErrors::rankChanged;
}
ErrCode promoteMember(Realm& realm, Uid officer, Uid member, int from) {
    return changeRank(realm, officer, gAPermission::PROMOTE_MEMBER, member, from, from + 1);
}
ErrCode demoteMember(Realm& realm, Uid officer, Uid member, int from) {
    return changeRank(realm, officer, gAPermission::DEMOTE_MEMBER, member, from, from - 1);
}

Refusal whyNoWayOut(const Realm& realm, Uid lord, int way, Uid member) {
    using namespace gAPermission;
    if (way == QUIT && membershipOf(realm, lord).rank == gAllianceRank::R5) return {allianceErrors::leaderStays};
    if (const ErrCode err = member ? checkDoingTo(realm, lord, way, member) : checkPermission(realm, lord, way)) return {err};
    if (way == REPLACE_LEADER) {
        if (membershipOf(realm, member).rank != gAllianceRank::R5) return {allianceErrors::noSuchMember};
        if (awayFor(realm, member) <= gConstValue::ALLIANCE_LEADER_LOGOUT_DAY_TO_SECOND) return {allianceErrors::leaderIsHere};
    }
    return engagementOf(realm, way == EXPEL_MEMBER ? member : lord, way);
}

ErrCode handOverAlliance(Realm& realm, Uid leader, Uid member) {
    if (const Refusal no = whyNoWayOut(realm, leader, gAPermission::DEMISE, member)) return no.err;
    return giveRank(realm, member, gAllianceRank::R5);
}

ErrCode replaceLeader(Realm& realm, Uid member, Uid leader) {
    if (const Refusal no = whyNoWayOut(realm, member, gAPermission::REPLACE_LEADER, leader)) return no.err;
    if (const ErrCode err = takeAllianceFee(realm, member, gConstValue::ALLIANCE_REPLACE_LEADER_GOLD)) return err;
    return giveRank(realm, member, gAllianceRank::R5);
}

ErrCode inviteToMove(Realm& realm, Uid officer, Uid member, std::optional<Tile> tile) {
    if (const ErrCode err = checkDoingTo(realm, officer, gAPermission::INVITE_MOVE_CITY, member)) return err;
    if (realm.read<MapMode>(officer).ground == gPlayerBattleGround::DEVIL_VALLEY) return allianceErrors::atWar;
    const CityPlace own = cityPlaceOf(realm, officer);
    if (own.mapId != cityPlaceOf(realm, member).mapId) return allianceErrors::otherMap;
    const Tile goal = tile.value_or(own.tile);
    if (!freeTileNear(realm, own.mapId, goal, gCitySize)) return mapErrors::noRoom;

    const int64_t aid = allianceIdOf(realm, officer);
    if (isSimulated(member)) {
        const MoveInvitation invitation{aid, own.mapId, goal};
        if (realm.read<MoveInvitation>(member) == invitation) return allianceErrors::alreadyInvited;
        realm.of<MoveInvitation>(member) = invitation;
        invitedMemberMoves.at(realm, realm.now() + realm.roll(span::minute, 3 * span::minute), member);
    }
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_MEMBER_UPDATE{});
    return gErrDef::Err_None;
}

ErrCode quitAlliance(Realm& realm, Uid lord) {
    if (const Refusal no = whyNoWayOut(realm, lord, gAPermission::QUIT)) return no.err;
    realm.postTo(lord, MESSAGE_ALLIANCE_QUIT_SUCCESS{});
    return seeOff(realm, lord);
}

ErrCode expelMember(Realm& realm, Uid officer, Uid member) {
    if (const Refusal no = whyNoWayOut(realm, officer, gAPermission::EXPEL_MEMBER, member)) return no.err;
    realm.postTo(member, MESSAGE_ALLIACNE_BE_KICKED{});
    realm.of<AllianceSeeker>(member).expelledFrom = allianceIdOf(realm, officer);
    return seeOff(realm, member, officer);
}

ErrCode disbandAlliance(Realm& realm, Uid leader) {
    if (const Refusal no = whyNoWayOut(realm, leader, gAPermission::DISMISS)) return no.err;
    const int64_t aid = allianceIdOf(realm, leader);
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_DISMISS_SUCCESS{});
    dismissAlliance(realm, aid);
    return gErrDef::Err_None;
}
