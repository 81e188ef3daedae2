#include "state/alliance/rules/posts.h"

#include "base/constants/buffDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/chat/rules/happenings.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"

namespace {
struct PostRow : AlliancePost {
    COLUMNS(effect, value, badge)
};
const engine::Table<PostRow> postRows("alliancePosts");

const EffectSource postEffects([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (std::ranges::none_of(postRows.rows(), [&](const PostRow& row) { return sum.wants(row.effect); })) return;
    if (const AlliancePost* post = findAlliancePost(membershipOf(realm, lord).post))
        sum.add(gBuffSource::ALLIANCE_OFFICIAL, post->effect, post->value);
});

/// Who applies for an alliance's posts.
struct PostApplications {
    static constexpr std::string_view name = "alliancePostApplications";
    std::map<int, std::vector<Uid>> byPost;
    KEPT(byPost)
};

void withdrawFromPosts(Realm& realm, int64_t aid, Uid member) {
    if (!realm.has<PostApplications>(aid)) return;
    for (auto& [post, applicants] : realm.of<PostApplications>(aid).byPost) std::erase(applicants, member);
}
const MembershipListener forgetPostApplications([](Realm& realm, const MembershipListener::Change& change) {
    withdrawFromPosts(realm, change.aid, change.lord);
});

bool isGivenByHand(int post) { return post != gAllianceOfficial::LEADER && findAlliancePost(post); }

ErrCode checkVacancy(const Realm& realm, Uid member, int post) {
    const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, member));
    if (!alliance) return allianceErrors::notMember;
    if (!isGivenByHand(post)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (alliance->holderOf(post)) return allianceErrors::postTaken;
    return mayTakePost(realm, member) ? gErrDef::Err_None : allianceErrors::holdsPost;
}

const LordEvent postDecided("alliancePostDecided", [](Realm& realm, Uid member, int64_t post) {
    const int64_t aid = allianceIdOf(realm, member);
    if (!std::ranges::count(applicantsForPost(realm, aid, int(post)), member)) return;
    const Uid leader = simulatedHolderOf(realm, aid, gAPermission::ALLIANCE_OFFICIAL_APPOINT);
    if (!leader) return;
    if (reachesRank(membershipOf(realm, member).rank, leastRankForPosts) && !appointToPost(realm, leader, member, int(post))) return;
    std::erase(realm.of<PostApplications>(aid).byPost[int(post)], member);
    tellInPassing(realm, member, "alliance_society_postRefused", {{"office", keptText(allianceDesRead::getOfficialName, int(post))}});
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_OFFICIAL_APPLY_BACK{});
});
}  // namespace

const AlliancePost* findAlliancePost(int post) { return post == gAllianceOfficial::NONE ? nullptr : postRows.find(post); }

std::vector<Uid> applicantsForPost(const Realm& realm, int64_t aid, int post) {
    const auto& byPost = realm.read<PostApplications>(aid).byPost;
    std::vector<Uid> applicants = byPost.contains(post) ? byPost.at(post) : std::vector<Uid>();
    std::erase_if(applicants, [&](Uid member) { return !mayTakePost(realm, member); });
    return applicants;
}

bool mayTakePost(const Realm& realm, Uid member) {
    const int rank = membershipOf(realm, member).rank;
    return rank >= gAllianceRank::R1 && rank <= gAllianceRank::R4;
}

ErrCode applyForPost(Realm& realm, Uid member, int post) {
    if (const ErrCode err = checkVacancy(realm, member, post)) return err;
    if (!reachesRank(membershipOf(realm, member).rank, leastRankForPosts)) return gErrDef::ERR_NO_PERMISSION;
    if (warMapOf(realm, member)) return allianceErrors::atWar;
    const int64_t aid = allianceIdOf(realm, member);
    if (std::ranges::count(applicantsForPost(realm, aid, post), member)) return allianceErrors::hasApplied;
    realm.of<PostApplications>(aid).byPost[post].push_back(member);
    if (!isSimulated(member)) postDecided.at(realm, realm.now() + realm.roll(span::minute, 3 * span::minute), member, post);
    for (const Uid player : realm.players())
        if (areAllies(realm, player, member) && hasPermission(realm, player, gAPermission::ALLIANCE_OFFICIAL_APPOINT))
            tellInPassing(realm, player, "alliance_society_appliedForPost",
                          {{"names", cardOf(realm, member).nickName}, {"office", keptText(allianceDesRead::getOfficialName, post)}});
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_OFFICIAL_APPLY_BACK{});
    return gErrDef::Err_None;
}

ErrCode appointToPost(Realm& realm, Uid leader, Uid member, int post) {
    if (const ErrCode err = checkPermission(realm, leader, gAPermission::ALLIANCE_OFFICIAL_APPOINT)) return err;
    if (!areAllies(realm, leader, member)) return allianceErrors::noSuchMember;
    if (const ErrCode err = checkVacancy(realm, member, post)) return err;
    const int64_t aid = allianceIdOf(realm, leader);
    setPost(realm, member, post);
    tellOfPost(realm, aid, member, post);
    tellInPassing(realm, member, "alliance_society_postGiven", {{"office", keptText(allianceDesRead::getOfficialName, post)}});
    realm.of<PostApplications>(aid).byPost.erase(post);
    withdrawFromPosts(realm, aid, member);
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_OFFICIAL_APPOINT_BACK{});
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_MEMBER_UPDATE{});
    return gErrDef::Err_None;
}

ErrCode vacatePost(Realm& realm, Uid leader, int post, Uid holder) {
    if (const ErrCode err = checkPermission(realm, leader, gAPermission::ALLIANCE_OFFICIAL_FIRE)) return err;
    const int64_t aid = allianceIdOf(realm, leader);
    const Uid current = isGivenByHand(post) ? existing(findAlliance(realm, aid)).holderOf(post) : 0;
    if (!current) return allianceErrors::postVacant;
    if (current != holder) return allianceErrors::rankChanged;
    setPost(realm, holder, gAllianceOfficial::NONE);
    realm.postTo(leader, MESSAGE_MAINSCEN_MESSAGEINFO{i18n("alliance_society_postVacated", {{"name", cardOf(realm, holder).nickName}})});
    postToAlliance(realm, aid, MESSAGE_ALLIANCE_OFFICIAL_FIRE_BACK{});
    return gErrDef::Err_None;
}
