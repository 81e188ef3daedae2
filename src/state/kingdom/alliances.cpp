/*
 * Keeps who belongs to which alliance, on top of a seeded population that is used until something
 * changes. Membership is stored twice, in the alliance's member list and in the lord's own record,
 * and the list decides when they disagree. Joining and leaving pass through enter and
 * removeMember, which write both sides and then tell the listeners. An alliance whose record has
 * no members left counts as dismissed. The change functions check no rights or limits.
 */
#include "state/kingdom/alliances.h"

#include "base/constants/constValue.h"
#include "base/lists.h"
#include "base/text/folding.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/population.h"
#include "state/realm/existing.h"

using namespace gAllianceRank;
using gAllianceOfficial::LEADER;
using gAllianceOfficial::NONE;

namespace {
constexpr int64_t lastSeededAid = 710000;  // those that lords found follow

/// Only a lord who ever joined or left has one.
struct Membership {
    static constexpr std::string_view name = "membership";
    int64_t aid = 0;
    KEPT(aid)
};

/// The alliance's own list decides: a damaged save may have lost it, or what the lord knows of it.
bool isListed(const Realm& realm, int64_t aid, Uid lord) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    return alliance && alliance->members.contains(lord);
}

// When his own record leads to no alliance that lists him, his kingdom's alliances are searched
// for one that does, and the record is mended from its list.
const AtLogin findHisAlliance("allianceMembership", [](Realm& realm) {
    const Uid lord = realm.uid();
    if (allianceIdOf(realm, lord)) return;
    for (const int64_t aid : alliancesOf(realm, kingdomOf(realm, lord)))
        if (isListed(realm, aid, lord)) realm.of<Membership>(lord).aid = aid;
});

auto& membershipListeners() {
    static std::vector<void (*)(Realm&, const MembershipListener::Change&)> listeners;
    return listeners;
}

// Overwrites his record without touching a former alliance, so callers remove him from that first.
// Listeners run last and find both sides written.
void enter(Realm& realm, int64_t aid, Uid lord, AllianceRecord::Member member) {
    member.joined = realm.now();
    changeAlliance(realm, aid).members[lord] = member;
    realm.of<Membership>(lord).aid = aid;
    for (const auto hear : membershipListeners()) hear(realm, {lord, aid, true, member.joined});
}

/// Rank and post, since he stays a member from when he joined.
void seat(AllianceRecord& alliance, Uid lord, int rank, int post) {
    // A uid that isn't listed changes nothing. Callers rely on it: they pass on the 0 that stands
    // for no successor or a vacant post.
    const auto member = alliance.members.find(lord);
    if (member != alliance.members.end()) member->second = {rank, post, member->second.joined};
}

/// Who follows the leader: the highest in rank, and of those the one who came first. 0 when he is alone.
Uid successorIn(const AllianceRecord& alliance) {
    Uid successor = 0;
    std::pair<int, int64_t> best{};
    for (const auto& [uid, member] : alliance.members) {
        // Pairs compare rank first, then the negated time: of two with equal rank who joined at
        // 100 and 200, -100 beats -200, so the earlier one follows. On a full tie the lower uid
        // stays, as the comparison is strict.
        const std::pair claim{member.rank, -member.joined};
        if (member.post != LEADER && claim > best) successor = uid, best = claim;
    }
    return successor;
}

void endRelationsWith(Realm& realm, int64_t aid) {
    for (int64_t kid = 1; kid <= kingdomCount; ++kid)
        for (const int64_t other : alliancesOf(realm, kid))
            if (existing(findAlliance(realm, other)).relations.contains(aid)) changeAlliance(realm, other).relations.erase(aid);
}
}  // namespace

Uid AllianceRecord::holderOf(int post) const {
    const auto* holder = findIn(members, post, [](const auto& each) { return each.second.post; });
    // Many members can have no post, so NONE has no holder; otherwise setting somebody to NONE
    // would demote the first such member found.
    return post == NONE || !holder ? 0 : holder->first;
}

std::vector<int64_t> AllianceRecord::enemies() const {
    std::vector<int64_t> enemies;
    for (const auto& [other, relation] : relations)
        if (relation == gAllianceRelationType::ENEMY) enemies.push_back(other);
    return enemies;
}

void AllianceRecord::found(const Realm& realm, int64_t owner) {
    // An alliance founded by a lord has no seed and keeps the defaults, which foundAlliance then
    // fills.
    if (const AllianceRecord* seeded = populationOf(realm).alliance(owner)) *this = *seeded;
}

const AllianceRecord* findAlliance(const Realm& realm, int64_t aid) {
    if (!aid) return nullptr;
    const AllianceRecord* changed = realm.find<AllianceRecord>(aid);
    if (!changed) return populationOf(realm).alliance(aid);
    // An emptied record must hide the seed, or a dismissed seeded alliance would come back with
    // its first members.
    return changed->members.empty() ? nullptr : changed;
}

std::vector<int64_t> alliancesOf(const Realm& realm, int64_t kid) {
    std::vector<int64_t> aids;
    for (const AllianceRecord& seeded : populationOf(realm).alliances)
        if (seeded.kid == kid) aids.push_back(seeded.aid);
    // Starts behind the seeded ids, so a seeded alliance with a changed record isn't listed twice.
    for (const int64_t aid : realm.owners<AllianceRecord>(lastSeededAid + 1)) aids.push_back(aid);
    // The seed may be outdated, so dismissed alliances are dropped here, along with founded ones
    // of other kingdoms.
    std::erase_if(aids, [&](int64_t aid) {
        const AllianceRecord* alliance = findAlliance(realm, aid);
        return !alliance || alliance->kid != kid;
    });
    return aids;
}

const AllianceRecord* allianceNamed(const Realm& realm, std::string_view text) {
    const std::string wanted = foldedText(text);
    for (int64_t kid = 1; kid <= kingdomCount; ++kid)
        for (const int64_t aid : alliancesOf(realm, kid)) {
            const AllianceRecord& alliance = existing(findAlliance(realm, aid));
            if (foldedText(alliance.abbr) == wanted || foldedText(alliance.fullName) == wanted) return &alliance;
        }
    return nullptr;
}

std::vector<Uid> membersOf(const Realm& realm, int64_t aid) {
    std::vector<Uid> members;
    if (const AllianceRecord* alliance = findAlliance(realm, aid))
        for (const auto& [uid, member] : alliance->members) members.push_back(uid);
    return members;
}

std::optional<Alliance> allianceCardOf(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    if (!alliance) return {};
    int64_t power = 0;
    for (const auto& [uid, member] : alliance->members) power += powerOf(realm, uid);
    return Alliance{.aid = aid,
                    .abbr = alliance->abbr,
                    .name = alliance->fullName,
                    .flag = alliance->flag,
                    .language = alliance->language,
                    .sourceKid = alliance->kid,
                    .leader = alliance->leader(),
                    .leaderName = cardOf(realm, alliance->leader()).nickName,
                    .totalBattle = power,
                    .memberCount = int(alliance->members.size()),
                    .limitCount = memberLimitOf(realm, aid),
                    .manifesto = alliance->manifesto,
                    .notice = alliance->notice,
                    .recruitType = std::string(alliance->isPrivate ? gARecruit::private_ : gARecruit::public_),
                    .joinLevel = alliance->joinLevel,
                    .joinPower = alliance->joinPower};
}

int64_t allianceIdOf(const Realm& realm, Uid lord) {
    // His record outranks the seed even when it holds 0; otherwise a simulated lord who left would
    // be back in his seeded alliance.
    if (const Membership* changed = realm.find<Membership>(lord)) return isListed(realm, changed->aid, lord) ? changed->aid : 0;
    const SeededLord* seeded = isSimulated(lord) ? populationOf(realm).lord(lord) : nullptr;
    return seeded ? seeded->aid : 0;
}

bool areAllies(const Realm& realm, Uid one, Uid other) {
    const int64_t aid = allianceIdOf(realm, one);
    // Two lords without an alliance both have id 0 and are no allies.
    return aid && aid == allianceIdOf(realm, other);
}

AllianceRecord::Member membershipOf(const Realm& realm, Uid lord) {
    const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, lord));
    return alliance && alliance->members.contains(lord) ? alliance->members.at(lord) : AllianceRecord::Member{.rank = R0};
}

AllianceRecord& changeAlliance(Realm& realm, int64_t aid) { return realm.of<AllianceRecord>(aid); }

int64_t foundAlliance(Realm& realm, Uid founder, std::string abbr, std::string name) {
    removeMember(realm, founder);
    const int64_t aid = lastSeededAid + realm.newId("alliances");
    changeAlliance(realm, aid) = {.aid = aid,
                                  .kid = kingdomOf(realm, founder),
                                  .founded = realm.now(),
                                  .abbr = std::move(abbr),
                                  .fullName = std::move(name),
                                  .language = int(cardOf(realm, founder).language),
                                  .memberLimit = gConstValue::ALLIANCE_INIT_MEMBER_LIMIT,
                                  .middle = homeTileOf(realm, founder)};
    // Until this gives it a first member, findAlliance treats the new alliance as dismissed.
    enter(realm, aid, founder, {R5, LEADER});
    return aid;
}

void addMember(Realm& realm, int64_t aid, Uid lord) {
    // Joining his own alliance again leaves his rank, post and joining time as they are.
    if (allianceIdOf(realm, lord) == aid) return;
    removeMember(realm, lord);
    enter(realm, aid, lord, {R1, NONE});
}

void removeMember(Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return;
    AllianceRecord& alliance = changeAlliance(realm, aid);
    // The successor is seated while the leader is still listed, since leader() can't find him once
    // he is erased. When he is alone, nobody is seated.
    if (alliance.leader() == lord) seat(alliance, successorIn(alliance), R5, LEADER);
    // Read before the entry is erased, because the listeners are told since when he was a member.
    const int64_t since = alliance.members.at(lord).joined;
    alliance.members.erase(lord);
    realm.of<Membership>(lord).aid = 0;
    // Only after the last member is erased does alliancesOf skip this alliance, so the search
    // through the others doesn't meet it.
    if (alliance.members.empty()) endRelationsWith(realm, aid);
    for (const auto hear : membershipListeners()) hear(realm, {lord, aid, false, since});
}

/// The leader goes last, so that nobody follows him.
void dismissAlliance(Realm& realm, int64_t aid) {
    std::vector<Uid> members = membersOf(realm, aid);
    // Were the leader removed earlier, a successor would be seated only to be removed in turn.
    std::ranges::stable_partition(members, [&](Uid lord) { return membershipOf(realm, lord).post != LEADER; });
    for (const Uid lord : members) removeMember(realm, lord);
}

namespace {
/// A leader who is alone stays the leader.
void reseat(Realm& realm, Uid lord, int rank, int post) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return;
    AllianceRecord& alliance = changeAlliance(realm, aid);
    // When leader A goes to R3, his successor B becomes R5 and LEADER, and A is then seated as R3
    // without a post. When B is set to R5 instead, this step is skipped and A falls to R4 as the
    // post's former holder.
    if (alliance.leader() == lord && post != LEADER) {
        if (alliance.members.size() == 1) return;
        seat(alliance, successorIn(alliance), R5, LEADER);
    }
    // The former holder is cleared before the new one is seated, or two members would hold the
    // post. If the lord already holds it, the next line sets him right again.
    seat(alliance, alliance.holderOf(post), R4, NONE);
    seat(alliance, lord, rank, post);
}
}  // namespace

void setRank(Realm& realm, Uid lord, int rank) { reseat(realm, lord, rank, rank == R5 ? LEADER : NONE); }
// Keeps rank and post in step: LEADER brings R5, no post brings R4, and the other posts bring
// OFFICIAL.
void setPost(Realm& realm, Uid lord, int post) { reseat(realm, lord, post == LEADER ? R5 : post == NONE ? R4 : OFFICIAL, post); }

MembershipListener::MembershipListener(void (*hear)(Realm&, const Change&)) { membershipListeners().push_back(hear); }
