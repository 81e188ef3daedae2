/*
 * Registers three developer cheats that put the player into an alliance, set his rank there, or
 * change how many members it has. They check their arguments, change the records through the
 * functions of alliances.h, which leave checks to the caller, and end by telling the screens to
 * reload the members.
 */
#include "base/records/player.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
using namespace gAllianceRank;

ErrCode tellOfMembers(Realm& realm) {
    realm.post(MESSAGE_ALLIACNE_MEMBER_UPDATE{.reload = true});
    realm.post(MESSAGE_LORDINFO_UPDATE_BASE{});
    return Cheat::done;
}

// Adding members doesn't look at the limit, so it is raised afterwards to fit them; it is never
// lowered here.
void makeRoomForAll(AllianceRecord& alliance) { alliance.memberLimit = std::max(alliance.memberLimit, int(alliance.members.size())); }

ErrCode dropOutOfAlliance(Realm& realm) {
    // This has to be asked before the removal, after which he has no alliance.
    if (allianceIdOf(realm, realm.uid())) realm.post(MESSAGE_ALLIANCE_QUIT_SUCCESS{});
    removeMember(realm, realm.uid());
    return tellOfMembers(realm);
}

/// He has been a member for a while, so that nothing is closed to him as a newcomer.
ErrCode setAlliance(Realm& realm, std::string name, std::optional<int> rank) {
    constexpr int64_t memberFor = 15 * span::day;
    const Uid player = realm.uid();
    if (name == "none" && !rank) return dropOutOfAlliance(realm);
    const AllianceRecord* wanted = allianceNamed(realm, name);
    // A missing rank counts as R1 in the first comparison and passes the second, since an empty
    // optional is less than a value.
    if (!wanted || wanted->kid != homeKingdom || rank.value_or(R1) < R1 || rank > R5) return Cheat::misused;

    // The id is copied because the pointer must not be used after the changes below.
    const int64_t aid = wanted->aid;
    addMember(realm, aid, player);
    setRank(realm, player, rank.value_or(R1));
    AllianceRecord& alliance = changeAlliance(realm, aid);
    // He can't have joined before the alliance existed: if it was founded 5 days ago he joined
    // then, if 100 days ago, he joined 15 days ago.
    alliance.members[player].joined = std::max(alliance.founded, realm.now() - memberFor);
    makeRoomForAll(alliance);
    return tellOfMembers(realm);
}

ErrCode setOwnRank(Realm& realm, int rank) {
    if (rank < R1 || rank > R5) return Cheat::misused;
    const size_t members = membersOf(realm, allianceIdOf(realm, realm.uid())).size();
    // No members means he has no alliance. One who is alone stays leader whatever rank is set, so
    // only R5 is accepted.
    if (members == 0 || (members == 1 && rank != R5)) return gErrDef::ERR_NO_PERMISSION;
    setRank(realm, realm.uid(), rank);
    return tellOfMembers(realm);
}

/// Simulated lords of the lowest ranks, the last of them first: those of the player's alliance, or those of the others.
std::vector<Uid> spareMembers(const Realm& realm, bool ofOwn) {
    std::vector<Uid> lords = lordsOf(realm);
    std::erase_if(lords, [&](Uid lord) {
        const int rank = membershipOf(realm, lord).rank;
        // Leaders are spared, so that no alliance changes hands through this, and so are lords
        // without an alliance.
        return !isSimulated(lord) || rank == R0 || rank == R5 || areAllies(realm, lord, realm.uid()) != ofOwn;
    });
    std::ranges::sort(lords, {}, [&](Uid lord) { return std::pair(membershipOf(realm, lord).rank, -lord); });
    return lords;
}

ErrCode setMemberCount(Realm& realm, int count) {
    constexpr int most = 200;
    if (count < 1 || count > most) return Cheat::misused;
    const int64_t aid = allianceIdOf(realm, realm.uid());
    if (!aid) return gErrDef::ERR_NO_PERMISSION;
    // With 30 members, a count of 25 gives -5 and five of his own leave; a count of 40 gives 10,
    // who come from other alliances.
    const int missing = count - int(membersOf(realm, aid).size());
    const std::vector<Uid> spare = spareMembers(realm, missing < 0);
    // Checked before the first change, so a count that can't be reached moves nobody.
    if (std::ssize(spare) < std::abs(missing)) return Cheat::misused;
    for (const Uid lord : std::span(spare).first(std::abs(missing))) {
        if (missing < 0) removeMember(realm, lord);
        else addMember(realm, aid, lord);
    }
    makeRoomForAll(changeAlliance(realm, aid));
    return tellOfMembers(realm);
}

const Cheat alliance("alliance", "ABBR|none [RANK]", "makes him a member of rank 1 to 5 (OAS, LEO, SUN...), or of none", setAlliance);
const Cheat rank("rank", "RANK", "sets his rank in his alliance, 1 to 5; 5 leads", setOwnRank);
const Cheat members("members", "COUNT", "lets lords join or leave his alliance until it has so many", setMemberCount);
}  // namespace
