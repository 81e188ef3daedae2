/*
 * Handles what alliances are to each other: invitations to become allies, declared relations, and
 * the black and white lists. Each request first checks the officer's right and the other alliance,
 * then the limits, and changes something only when all of that has passed. Being allied is entered
 * on both sides, while a declared relation and a listing stand only with the alliance that made
 * them. Open invitations lie in one list for the kingdom, which simulated officers answer through
 * a timed event. Each change is told to the alliances it concerns, and keepPeace draws relations
 * and lists together into one answer.
 */
#include "state/alliance/rules/diplomacy.h"

#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/founders.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/constantRead.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"

namespace {
struct Envoys {
    static constexpr std::string_view name = "allyInvitations";
    std::vector<AllyInvitation> open;
    KEPT(open)
};

/// How often an alliance has changed its relations.
struct Declarations {
    static constexpr std::string_view name = "allianceDeclarations";
    // Counts only for the current day; a new day begins at zero.
    Renewed<int, Period::Day> count;
    KEPT(count)
};

int relationOf(const Realm& realm, int64_t aid, int64_t other) {
    const auto& relations = existing(findAlliance(realm, aid)).relations;
    // Zero means no relation, which endRelation relies on. The alliance `aid` must exist.
    return relations.contains(other) ? relations.at(other) : 0;
}

bool hasAllAllies(const Realm& realm, int64_t aid) {
    const auto isAlly = [](const auto& relation) { return relation.second == gAllianceRelationType::ALLY; };
    return std::ranges::count_if(existing(findAlliance(realm, aid)).relations, isAlly) >= ALLIANCE_RELATION_ALLY_MAX;
}

bool hasInvitedAlly(const Realm& realm, int64_t from, int64_t to) {
    // The direction matters: two alliances may have invited each other at the same time, which
    // makes two entries.
    return std::ranges::any_of(allyInvitations(realm), [&](const AllyInvitation& each) { return each.from == from && each.to == to; });
}

void endAllyInvitation(Realm& realm, int64_t from, int64_t to) {
    if (!hasInvitedAlly(realm, from, to)) return;
    std::erase_if(realm.kingdom<Envoys>().open, [&](const AllyInvitation& each) { return each.from == from && each.to == to; });
}

/// To the player, if he is of `aid`.
void tellOfRelation(Realm& realm, int64_t aid, int64_t other, std::optional<int> relation = {}) {
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_RELATION_DATA_CHANGE{.curType = relation, .aid = other});
    postToAlliance(realm, aid, MESSAGE_GREEN_POINT_UPDATE{GREEN_POINT_NOTICE_TYPE::ALLIANCE});
}

// The right is checked first, so an officer without it learns nothing about the other alliance.
// His own alliance counts as not found, which keeps an alliance from dealing with itself.
ErrCode checkDealingWith(const Realm& realm, Uid officer, int permission, int64_t other) {
    if (const ErrCode err = checkPermission(realm, officer, permission)) return err;
    const AllianceRecord* theirs = findAlliance(realm, other);
    if (!theirs || other == allianceIdOf(realm, officer)) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
    return theirs->kid == kingdomOf(realm, officer) ? gErrDef::Err_None : gErrDef::Err_NOT_IN_THIS_KINGDOM;
}

ErrCode checkDiplomat(const Realm& realm, Uid officer, int64_t other) {
    return checkDealingWith(realm, officer, gAPermission::ALLIANCE_RELATION_SHIP, other);
}

void dropRelation(Realm& realm, int64_t aid, int64_t other) {
    // Allies have each other in their records, so both entries must go, and the other side is told
    // here. Any other relation is one-sided, and what the other alliance has declared stays.
    // Telling the own side is left to the caller.
    if (relationOf(realm, aid, other) == gAllianceRelationType::ALLY) {
        changeAlliance(realm, other).relations.erase(aid);
        tellOfRelation(realm, other, aid);
    }
    changeAlliance(realm, aid).relations.erase(other);
}

void declineAlly(Realm& realm, int64_t from, int64_t to) {
    endAllyInvitation(realm, from, to);
    // Tells only the alliance that had asked; the callers tell the one that was asked.
    tellOfRelation(realm, from, to);
}

/// An alliance's simulated officers answer all that has come, unless a player leads them; no enemy becomes an ally.
const Event envoysAnswered("allyInvitationsAnswered", [](Realm& realm, int64_t aid) {
    // A player who leads answers himself, so the invitations stay open for him however long he
    // takes.
    if (const AllianceRecord* alliance = findAlliance(realm, aid); alliance && realm.hasAccount(alliance->leader())) return;
    const Uid officer = simulatedHolderOf(realm, aid, gAPermission::ALLIANCE_RELATION_SHIP);
    // Works on a copy, because accepting and declining both remove entries from the list.
    for (const AllyInvitation& invitation : std::vector(allyInvitations(realm))) {
        if (invitation.to != aid) continue;
        const bool isWilling =
            officer && !temperOf(realm, aid).refuses && relationOf(realm, aid, invitation.from) != gAllianceRelationType::ENEMY;
        // acceptAlly gives an error if either side has no room for another ally. The invitation is
        // then declined, so that none addressed to this alliance stays open after the event.
        if (!isWilling || acceptAlly(realm, officer, invitation.from)) declineAlly(realm, invitation.from, aid);
    }
    tellOfRelation(realm, aid, 0);
});

/// Nothing stays open with an alliance that is no more, and it is on nobody's list.
const MembershipListener forgetDisbanded([](Realm& realm, const MembershipListener::Change& change) {
    // The player's own leaving or dismissal changes what his alliance has to notify him of, even
    // if the alliance lives on.
    if (change.lord == realm.uid() && !change.joined) realm.post(MESSAGE_GREEN_POINT_UPDATE{GREEN_POINT_NOTICE_TYPE::ALLIANCE});
    if (findAlliance(realm, change.aid)) return;
    // Reads each list before changing it, so that only those which name the vanished alliance are
    // touched.
    for (const int64_t other : alliancesOf(realm, kingdomOf(realm, change.lord)))
        if (realm.read<AllianceLists>(other).listed.contains(change.aid)) realm.of<AllianceLists>(other).listed.erase(change.aid);
    // Invitations go in both directions: those it sent and those it received.
    std::erase_if(realm.kingdom<Envoys>().open,
                  [&](const AllyInvitation& each) { return each.from == change.aid || each.to == change.aid; });
});

void logListing(Realm& realm, Uid officer, int64_t other, int logType, int listType) {
    const AllianceRecord& theirs = existing(findAlliance(realm, other));
    writeAllianceLog(realm, allianceIdOf(realm, officer),
                     {.tp = logType,
                      .user = cardOf(realm, officer).nickName,
                      .abbr = theirs.abbr,
                      .aname = theirs.fullName,
                      .score = listingPrice(listType),
                      .bwtype = listType});
}
}  // namespace

const std::vector<AllyInvitation>& allyInvitations(const Realm& realm) { return realm.kingdom<Envoys>().open; }
int allyInvitationsTo(const Realm& realm, int64_t aid) { return int(std::ranges::count(allyInvitations(realm), aid, &AllyInvitation::to)); }
// Only declareRelation adds to this. Ending a relation or becoming allies doesn't use up a change.
int relationChangesToday(const Realm& realm, int64_t aid) { return realm.read<Declarations>(aid).count.at(realm.now()); }

ErrCode inviteAlly(Realm& realm, Uid officer, int64_t other) {
    if (const ErrCode err = checkDiplomat(realm, officer, other)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    // An existing enmity is no obstacle here; a simulated officer declines such an invitation if
    // his own side is the hostile one.
    if (relationOf(realm, aid, other) == gAllianceRelationType::ALLY) return allianceErrors::sameRelation;
    if (hasAllAllies(realm, aid)) return allianceErrors::tooManyAllies;
    if (hasInvitedAlly(realm, aid, other)) return allianceErrors::alreadyInvited;
    // Counts the open invitations this alliance has sent to anybody. Answered or withdrawn ones
    // make room again.
    if (std::ranges::count(allyInvitations(realm), aid, &AllyInvitation::from) >= ALLIANCE_RELATION_ALLY_INVITE_SEND_MAX)
        return allianceErrors::tooManyInvitations;

    realm.kingdom<Envoys>().open.push_back({aid, other, realm.now()});
    // Where a player may answer, the others leave it to him for three days.
    const bool waitsForPlayer = std::ranges::any_of(realm.players(), [&](Uid player) {
        return allianceIdOf(realm, player) == other && hasPermission(realm, player, gAPermission::ALLIANCE_RELATION_SHIP);
    });
    // Without such a player the answer comes after one to three minutes. With one it comes after
    // three days, unless he has dealt with the invitation by then or leads the alliance himself.
    envoysAnswered.at(realm, realm.now() + (waitsForPlayer ? 3 * span::day : realm.roll(span::minute, 3 * span::minute)), other);
    tellOfRelation(realm, aid, other, gAllianceRelationType::ALLY);
    tellOfRelation(realm, other, aid);
    return gErrDef::Err_None;
}

ErrCode withdrawAllyInvitation(Realm& realm, Uid officer, int64_t other) {
    if (const ErrCode err = checkDiplomat(realm, officer, other)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (!hasInvitedAlly(realm, aid, other)) return allianceErrors::noInvitation;
    // The own alliance is the one that had asked here, so declineAlly tells it, and the other is
    // told separately.
    declineAlly(realm, aid, other);
    tellOfRelation(realm, other, aid);
    return gErrDef::Err_None;
}

ErrCode acceptAlly(Realm& realm, Uid officer, int64_t other) {
    if (const ErrCode err = checkDiplomat(realm, officer, other)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    // The roles are turned around compared with inviteAlly: `other` has asked, and the officer's
    // alliance answers.
    if (!hasInvitedAlly(realm, other, aid)) return allianceErrors::noInvitation;
    // Both limits are checked again, as either side may have found other allies since the
    // invitation was sent.
    if (hasAllAllies(realm, aid)) return allianceErrors::tooManyAllies;
    if (hasAllAllies(realm, other)) return allianceErrors::theyHaveAllAllies;
    endAllyInvitation(realm, other, aid);
    // If both had invited each other, the second invitation has lost its purpose with the first.
    endAllyInvitation(realm, aid, other);
    // Each turn treats one of the two alliances: enters the other as its ally, tells its members,
    // and sends word to its players who may deal with relations. The officer who accepted knows
    // already and is left out.
    for (const auto& [one, another] : {std::pair(aid, other), std::pair(other, aid)}) {
        // Replaces whatever was declared before, so an enmity on either side ends here.
        changeAlliance(realm, one).relations[another] = gAllianceRelationType::ALLY;
        tellOfRelation(realm, one, another, gAllianceRelationType::ALLY);
        const AllianceRecord& ally = existing(findAlliance(realm, another));
        for (const Uid lord : realm.players())
            if (lord != officer && allianceIdOf(realm, lord) == one && hasPermission(realm, lord, gAPermission::ALLIANCE_RELATION_SHIP))
                tellInPassing(realm, lord, "alliance_society_allied",
                              {{"names", formatPlayerName(ally.abbr, ally.fullName)}, {"name", cardOf(realm, officer).nickName}});
    }
    return gErrDef::Err_None;
}

ErrCode rejectAllyInvitations(Realm& realm, Uid officer) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::ALLIANCE_RELATION_SHIP)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    // A copy again, as declineAlly removes entries from the list.
    std::vector<AllyInvitation> received = allyInvitations(realm);
    std::erase_if(received, [=](const AllyInvitation& invitation) { return invitation.to != aid; });
    if (received.empty()) return allianceErrors::notInvited;
    for (const AllyInvitation& invitation : received) declineAlly(realm, invitation.from, aid);
    // The own alliance is told once for all, after the last one has been declined.
    tellOfRelation(realm, aid, 0);
    return gErrDef::Err_None;
}

ErrCode declareRelation(Realm& realm, Uid officer, int64_t other, int relation) {
    if (const ErrCode err = checkDiplomat(realm, officer, other)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (relationOf(realm, aid, other) == relation) return allianceErrors::sameRelation;
    if (relationChangesToday(realm, aid) >= ALLIANCE_RELATION_TOTAL_ALTER_DAY_MAX) return allianceErrors::tooManyChanges;
    // Must come before the new entry: the old relation decides whether the other side has to be
    // released from an alliance too.
    dropRelation(realm, aid, other);
    // An own invitation still open would let the other side turn the relation just declared into
    // an alliance.
    endAllyInvitation(realm, aid, other);
    changeAlliance(realm, aid).relations[other] = relation;
    ++realm.of<Declarations>(aid).count.change(realm.now());
    tellOfRelation(realm, aid, other, relation);
    return gErrDef::Err_None;
}

ErrCode endRelation(Realm& realm, Uid officer, int64_t other) {
    if (const ErrCode err = checkDiplomat(realm, officer, other)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    // Only what this alliance has entered itself can be ended, not what the other has declared
    // about it.
    if (!relationOf(realm, aid, other)) return gErrDef::Err_ILLEGAL_PARAMS;
    dropRelation(realm, aid, other);
    tellOfRelation(realm, aid, other);
    return gErrDef::Err_None;
}

// --- The black and the white list

bool keepPeace(const Realm& realm, int64_t aid, int64_t other) {
    // Without an alliance on either side there is nobody to keep peace with, and relationOf needs
    // an existing one.
    if (!aid || !other) return false;
    const auto isListed = [&](int listType) {
        const auto lists = [&](int64_t one, int64_t another) {
            const auto& listed = realm.read<AllianceLists>(one).listed;
            return listed.contains(another) && listed.at(another) == listType;
        };
        // One side's listing is enough for both.
        return lists(aid, other) || lists(other, aid);
    };
    const bool areFriends = relationOf(realm, aid, other) == gAllianceRelationType::ALLY || isListed(gAllianceBWListType::WHITE);
    // Black outweighs everything: two allies don't keep peace if either has blacklisted the other,
    // and neither do two of whom one has listed white and the other black.
    return areFriends && !isListed(gAllianceBWListType::BLACK);
}

int64_t listingPrice(int listType) {
    // Any type but BLACK gets the white price, so callers must have checked the type before.
    return constantRead::getConstValue(listType == gAllianceBWListType::BLACK ? "ALLIANCE_BLACK_LIST_COST" : "ALLIANCE_WHITE_LIST_COST");
}

ErrCode listAlliance(Realm& realm, Uid officer, int64_t other, int listType) {
    if (const ErrCode err = checkDealingWith(realm, officer, gAPermission::BWLIST, other)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (listType != gAllianceBWListType::BLACK && listType != gAllianceBWListType::WHITE) return gErrDef::Err_ILLEGAL_PARAMS;
    // Being on either list counts. To move an alliance from white to black it has to be taken off
    // first, and the new listing is paid in full.
    if (realm.read<AllianceLists>(aid).listed.contains(other)) return allianceErrors::alreadyListed;
    if (alliancePointsOf(realm, aid) < listingPrice(listType)) return allianceErrors::tooFewPoints;
    // Paid only after every check has passed, so a refusal costs nothing.
    addAlliancePoints(realm, aid, -listingPrice(listType));
    realm.of<AllianceLists>(aid).listed[other] = listType;
    logListing(realm, officer, other, gALogType::ADD_ALLIANCE_BWLIST, listType);
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_ADD_BWLIST_SUCCESS{other, listType});
    return gErrDef::Err_None;
}

ErrCode unlistAlliance(Realm& realm, Uid officer, int64_t other, int listType) {
    if (const ErrCode err = checkDealingWith(realm, officer, gAPermission::BWLIST, other)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    const auto& listed = realm.read<AllianceLists>(aid).listed;
    // The type has to match the list on which the alliance really stands, since the log entry and
    // the message repeat it.
    if (!listed.contains(other) || listed.at(other) != listType) return gErrDef::Err_ILLEGAL_PARAMS;
    // The points paid for the listing aren't given back.
    realm.of<AllianceLists>(aid).listed.erase(other);
    logListing(realm, officer, other, gALogType::DEL_ALLIANE_BWLIST, listType);
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_DEL_BWLIST_SUCCESS{listType});
    return gErrDef::Err_None;
}
