// What the lords whom the realm plays do in and around the player's alliance, unasked.
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/donations.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/posts.h"
#include "state/alliance/rules/recruiting.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"

namespace {
// The two limits work against each other. Seekers stop applying once 25 or fewer are without an
// alliance, and strangers leave theirs while fewer than 40 are. At 30 both go on, so the number
// keeps moving between the two limits instead of sticking at one.
constexpr size_t fewestUnallied = 25, usualUnallied = 40;  // so that there is always somebody to invite

// Zero while the player has no alliance.
int64_t playersAlliance(const Realm& realm) { return allianceIdOf(realm, realm.uid()); }

/// Half of them come to the player's alliance, the others go to any.
const Habit seekingAlliance("seekAlliance", {.who = Circle::Unallied, .every = 45min}, [](Realm& realm, Uid lord) {
    constexpr double half = 0.5;
    // Whoever still waits for an answer doesn't apply a second time.
    if (Circle::Unallied(realm).size() <= fewestUnallied || realm.read<AllianceSeeker>(lord).appliedTo) return;
    const std::vector<int64_t> alliances = alliancesOf(realm, homeKingdom);
    // The test for an empty list comes first because the pick below needs at least one alliance to
    // choose from.
    const bool joinsPlayer = alliances.empty() || realm.dice().chance(half);
    seekAdmission(realm, lord, joinsPlayer ? playersAlliance(realm) : realm.dice().pick(alliances));
});

/// Whom the others know from their talks would be missed.
bool hasSpokenIn(const Realm& realm, int64_t talk, Uid lord) {
    // Goes through the lines the talk still holds, so a lord whose words have been removed from it
    // counts as silent.
    return std::ranges::any_of(realm.read<Talk>(talk).lines, [&](int64_t id) { return realm.read<ChatLine>(id).speaker.uid == lord; });
}
// A lord leaves only if three things hold together: he hasn't spoken in the alliance's chat, he
// joined at least a day ago, and his rank is R2 or lower. One who joined 20 hours ago stays,
// whatever his rank. Holders of a post stay too, as OFFICIAL is the highest number.
const Habit leavingAlliance("leaveAlliance", {.who = Circle::Allies, .every = 4h}, [](Realm& realm, Uid lord) {
    const bool isKnown = hasSpokenIn(realm, talkIn(gChatChannel::ALLIANCE, playersAlliance(realm)), lord);
    const AllianceRecord::Member seat = membershipOf(realm, lord);
    const bool isNew = realm.now() < seat.joined + span::day;  // he would hardly have looked around
    if (!isKnown && !isNew && seat.rank <= gAllianceRank::R2) quitAlliance(realm, lord);
});

// Refills the circle of the unallied from other alliances, and only from their lowest rank, so
// that no leader or officer is lost. The circle is counted anew for each lord, so the leaving
// stops as soon as it has reached 40.
const Habit driftingAway("driftAway", {.who = Circle::Kingdom, .every = 1h}, [](Realm& realm, Uid lord) {
    const bool isStranger = !areAllies(realm, lord, realm.uid());
    if (hasSpokenIn(realm, talkIn(gChatChannel::KINGDOM, homeKingdom), lord)) return;  // perhaps he has just praised it
    if (isStranger && membershipOf(realm, lord).rank == gAllianceRank::R1 && Circle::Unallied(realm).size() < usualUnallied)
        quitAlliance(realm, lord);
});

/// Only where the player leads: elsewhere the vacant posts are left for him.
const Habit applyingForPost("applyForPost", {.who = Circle::Allies, .every = 30min}, [](Realm& realm, Uid lord) {
    constexpr size_t mostApplicants = 3;
    const AllianceRecord* alliance = findAlliance(realm, playersAlliance(realm));
    // Also ends the habit for a player without an alliance, for whom nothing is found.
    if (!alliance || alliance->leader() != realm.uid()) return;
    // All posts are looked through before the first application, since an older one may be for a
    // later post than the first with room. Both loops need the posts to be numbered without gaps
    // from COMMANDER to RECRUITER.
    for (int post = gAllianceOfficial::COMMANDER; post <= gAllianceOfficial::RECRUITER; ++post)
        if (std::ranges::count(applicantsForPost(realm, alliance->aid, post), lord)) return;  // he asks for one post at a time
    // He takes the first post with fewer than three applicants. applyForPost gives zero on
    // success, which ends the search; a refusal sends him on to the next post.
    for (int post = gAllianceOfficial::COMMANDER; post <= gAllianceOfficial::RECRUITER; ++post)
        if (applicantsForPost(realm, alliance->aid, post).size() < mostApplicants && !applyForPost(realm, lord, post)) return;
});

// Leaders played by the realm, of the home kingdom's alliances except the player's. While the
// player has no alliance the list is empty, so the habit below never runs with an alliance id of
// zero.
std::vector<Uid> otherLeaders(const Realm& realm) {
    std::vector<Uid> leaders;
    if (!playersAlliance(realm)) return leaders;
    for (const int64_t aid : alliancesOf(realm, homeKingdom))
        if (const Uid leader = existing(findAlliance(realm, aid)).leader(); isSimulated(leader) && aid != playersAlliance(realm))
            leaders.push_back(leader);
    return leaders;
}

const Habit proposingAlliance("inviteAlly", {.who = otherLeaders, .every = 3h}, [](Realm& realm, Uid leader) {
    constexpr int mostWaiting = 3;
    const int64_t aid = playersAlliance(realm);
    // Looks at the enemies of the leader's own alliance. Being an enemy is one-sided, so a
    // hostility declared only by the player's alliance doesn't keep him from asking.
    const bool isEnemy = std::ranges::count(existing(findAlliance(realm, allianceIdOf(realm, leader))).enemies(), aid) != 0;
    // Three open invitations from all alliances together are the limit. The result of inviteAlly
    // is ignored: a refusal, such as for one already invited or already allied, just means that
    // nothing happens this time.
    if (!isEnemy && allyInvitationsTo(realm, aid) < mostWaiting) inviteAlly(realm, leader, aid);
});

// --- A simulated leader promotes a player who helps and donates: a rank in twenty hours at most.

/// What a player has done since he joined or was last promoted.
struct Merit {
    static constexpr std::string_view name = "allianceMerit";
    // Both must be above zero for a promotion; more of one doesn't make up for a lack of the
    // other.
    int64_t helps = 0, donations = 0;
    int64_t promotedAt = 0;
    KEPT(helps, donations, promotedAt)

    bool earnsRank() const { return helps > 0 && donations > 0; }
};

// The counts are cleared only after a promotion. If no simulated officer holds the right, or
// promoteMember refuses, they stay, and the player's next help or donation can set a new review.
const LordEvent meritReviewed("allianceMeritReviewed", [](Realm& realm, Uid player, int64_t) {
    const Uid officer = simulatedHolderOf(realm, allianceIdOf(realm, player), gAPermission::PROMOTE_MEMBER);
    if (!officer || promoteMember(realm, officer, player, membershipOf(realm, player).rank)) return;
    // Assigning a fresh record sets both counts back to zero and starts the next twenty hours.
    realm.of<Merit>(player) = {.promotedAt = realm.now()};
    // The rank is read again here, so the news names the new one.
    tellInPassing(realm, player, "alliance_society_promoted", {{"rank", membershipOf(realm, player).rank}});
});

// Counts one deed in the field that `service` points to, and sets the review once both kinds have
// been done.
void noteMerit(Realm& realm, Uid lord, int64_t Merit::*service) {
    constexpr int64_t inOneRank = 20 * span::hour, untilHeNotices = 10 * span::minute;
    const AllianceRecord::Member seat = membershipOf(realm, lord);
    // Below R1 are those without a seat. The upper limit also shuts out holders of a post, whose
    // number is above R4.
    if (isSimulated(lord) || seat.rank < gAllianceRank::R1 || seat.rank >= gAllianceRank::R4) return;
    Merit& merit = realm.of<Merit>(lord);
    ++(merit.*service);
    // A review that is already set isn't moved by further deeds. If he joined at hour 0 and has
    // both deeds at hour 5, it comes at hour 20; if he has them only at hour 30, it comes ten
    // minutes later.
    if (merit.earnsRank() && !meritReviewed.when(realm, lord))
        meritReviewed.at(realm, std::max(realm.now() + untilHeNotices, std::max(seat.joined, merit.promotedAt) + inOneRank), lord);
}

const DeedListener meritOfHelp(gDeed::ALLIANCE_HELP,
                               [](Realm& realm, const DoneDeed& done) { noteMerit(realm, done.lord, &Merit::helps); });
const DeedListener meritOfGifts(gDeed::ALLIANCE_DONATE,
                                [](Realm& realm, const DoneDeed& done) { noteMerit(realm, done.lord, &Merit::donations); });

// Merit belongs to one membership. The review must be cancelled with it, or it would promote him
// in his next alliance for what he did in the last. Without a record there is no review to cancel,
// as noteMerit creates the record first.
const MembershipListener forgetMerit([](Realm& realm, const MembershipListener::Change& change) {
    if (!realm.has<Merit>(change.lord)) return;
    realm.drop<Merit>(change.lord);
    meritReviewed.cancel(realm, change.lord);
});
}  // namespace
