#include "state/alliance/allianceMgr.h"

#include "state/alliance/rules/groupMail.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/rules/posts.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/standing.h"
#include "state/kingdom/cities.h"
#include "state/worldMap/marches/limits.h"

int64_t allianceMgr::getOwnAid() const { return allianceIdOf(realm(), realm().uid()); }
std::optional<Alliance> allianceMgr::getAlliance(int64_t aid) const { return describeAlliance(realm(), aid); }
int64_t allianceMgr::getAllianceTotalBattle() const { return allianceCardOf(realm(), getOwnAid()).value_or(Alliance()).totalBattle; }
bool allianceMgr::isLeader() const { return membershipOf(realm(), realm().uid()).rank == gAllianceRank::R5; }
std::vector<Uid> allianceMgr::getApplyListByOfficialID(int official) const { return applicantsForPost(realm(), getOwnAid(), official); }

int64_t allianceMgr::getAppliedAid() const { return player<AllianceSeeker>().appliedTo; }
int64_t allianceMgr::getFoundingPrice() const { return foundingPriceFor(realm(), realm().uid()); }

std::string allianceMgr::getNotice() const {
    const AllianceRecord* alliance = findAlliance(realm(), getOwnAid());
    return alliance ? alliance->notice : std::string();
}

std::string allianceMgr::getRankName(int rank, int64_t aid) const {
    const auto& names = read<AllianceStanding>(aid).rankNames;
    return names.contains(rank) ? names.at(rank) : std::string();
}

MemberLists allianceMgr::getMemberList(int64_t aid) const {
    if (!findAlliance(realm(), aid)) return {};
    std::vector<Uid> lords = membersOf(realm(), aid);
    if (aid == getOwnAid()) std::ranges::copy(read<Recruiting>(aid).applicants, std::back_inserter(lords));
    MemberLists lists;
    lists.try_emplace(gAllianceRank::OFFICIAL);
    for (const Uid lord : lords) {
        AllianceMember member = describeMember(realm(), lord);
        lists[member.rank].push_back(std::move(member));
    }
    return lists;
}

std::optional<Tile> allianceMgr::getLeaderPos() const {
    const AllianceRecord* alliance = findAlliance(realm(), getOwnAid());
    return alliance ? std::optional(homeTileOf(realm(), alliance->leader())) : std::nullopt;
}

Refusal allianceMgr::whyNot(int way, Uid member) const { return whyNoWayOut(realm(), realm().uid(), way, member); }
int allianceMgr::getAllianceBattlePeopleCount() const { return rallySizeOf(realm(), getOwnAid()); }

void allianceMgr::reqCreateAlliance(const std::string& name, const std::string& abbr, const std::string& slogan, std::optional<int> lid) {
    request("reqCreateAlliance", {}, [charter = AllianceCharter{name, abbr, slogan, lid}](Realm& realm) {
        const ErrCode err = createAlliance(realm, realm.uid(), charter);
        if (err) realm.post(MESSAGE_ALLIANCE_CREATE_ERR_BACK{err});
        return err;
    });
}

void allianceMgr::reqJoinAlliance(int64_t aid) {
    request("reqJoinAlliance", {aid}, [=](Realm& realm) { return joinAlliance(realm, realm.uid(), aid); });
}
void allianceMgr::reqApplyJion(int64_t aid) {
    request("reqApplyJion", {aid}, [=](Realm& realm) { return applyToAlliance(realm, realm.uid(), aid); });
}
void allianceMgr::reqCancelApplyJoin(int64_t aid) {
    request("reqCancelApplyJoin", {aid}, [=](Realm& realm) { return cancelApplication(realm, realm.uid(), aid); });
}
void allianceMgr::reqQuitAlliance() {
    request("reqQuitAlliance", {}, [](Realm& realm) { return quitAlliance(realm, realm.uid()); });
}
void allianceMgr::reqDismissAlliance() {
    request("reqDismissAlliance", {}, [](Realm& realm) { return disbandAlliance(realm, realm.uid()); });
}
void allianceMgr::reqInviteJoin(Uid uid) {
    request("reqInviteJoin", {uid}, [=](Realm& realm) { return inviteToAlliance(realm, realm.uid(), uid); });
}
ErrCode allianceMgr::whyNoNoticeInvite() const { return whyNoInvitation(realm(), realm().uid()); }
void allianceMgr::reqNoticeInvite() {
    request("reqNoticeInvite", {}, [](Realm& realm) { return publishInvitation(realm, realm.uid()); });
}
void allianceMgr::reqAgreeApplication(Uid uid) {
    request("reqAgreeApplication", {uid}, [=](Realm& realm) { return acceptApplicant(realm, realm.uid(), uid); });
}
void allianceMgr::reqRejectApplication(Uid uid) {
    request("reqRejectApplication", {uid}, [=](Realm& realm) { return rejectApplicant(realm, realm.uid(), uid); });
}
void allianceMgr::reqPromoteMember(Uid uid, int from) {
    request("reqPromoteMember", {uid, from}, [=](Realm& realm) { return promoteMember(realm, realm.uid(), uid, from); });
}
void allianceMgr::reqDemoteMember(Uid uid, int from) {
    request("reqDemoteMember", {uid, from}, [=](Realm& realm) { return demoteMember(realm, realm.uid(), uid, from); });
}
void allianceMgr::reqExpelMember(Uid uid) {
    request("reqExpelMember", {uid}, [=](Realm& realm) { return expelMember(realm, realm.uid(), uid); });
}
void allianceMgr::reqSendAllianceAllMail(const std::string& title, const std::string& content) {
    request("reqSendAllianceAllMail", {}, [=](Realm& realm) { return groupMail::send(realm, realm.uid(), title, content); });
}
void allianceMgr::reqDemiseAlliance(Uid uid) {
    request("reqDemiseAlliance", {uid}, [=](Realm& realm) { return handOverAlliance(realm, realm.uid(), uid); });
}
void allianceMgr::reqReplaceLeader(Uid uid) {
    request("reqReplaceLeader", {uid}, [=](Realm& realm) { return replaceLeader(realm, realm.uid(), uid); });
}
void allianceMgr::reqInviteMoveCity(Uid uid, std::optional<Tile> pos, int kind) {
    request("reqInviteMoveCity", {uid, kind},
            [=](Realm& realm) { return inviteToMove(realm, realm.uid(), uid, kind == gInviteMoveCityType::EXACT ? pos : std::nullopt); });
}
void allianceMgr::reqAppointAllianceOfficial(Uid uid, int official) {
    request("reqAppointAllianceOfficial", {uid, official}, [=](Realm& realm) { return appointToPost(realm, realm.uid(), uid, official); });
}
void allianceMgr::reqApplyAllianceOfficial(int official) {
    request("reqApplyAllianceOfficial", {official}, [=](Realm& realm) { return applyForPost(realm, realm.uid(), official); });
}
void allianceMgr::reqFireAllianceOfficial(int official, Uid holder) {
    request("reqFireAllianceOfficial", {official}, [=](Realm& realm) { return vacatePost(realm, realm.uid(), official, holder); });
}
