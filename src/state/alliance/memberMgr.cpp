#include "state/alliance/memberMgr.h"

#include "state/alliance/rules/posts.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/science/donors.h"

std::optional<AllianceMember> memberMgr::getOwnMember() const {
    return realm().uid() ? std::optional(describeMember(realm(), realm().uid())) : std::nullopt;
}

int64_t memberMgr::getWaitToDonate() const { return waitForFirstGift(realm(), realm().uid()); }
int memberMgr::getOwnRank() const { return membershipOf(realm(), realm().uid()).rank; }
bool memberMgr::isOwnOfficial() const { return getOwnRank() == gAllianceRank::OFFICIAL; }

std::optional<AllianceMember> memberMgr::getMember(Uid uid) const {
    const int64_t aid = allianceIdOf(realm(), realm().uid());
    if (!aid || (allianceIdOf(realm(), uid) != aid && read<AllianceSeeker>(uid).appliedTo != aid)) return {};
    return describeMember(realm(), uid);
}

std::optional<ItemId> memberMgr::getDonateData(int64_t science, int /*level*/, int tier) const {
    return resourceAskedOf(realm(), realm().uid(), science, tier);
}
std::optional<ItemId> memberMgr::getProsperityDonateData(int tier) const { return resourceAskedOf(realm(), realm().uid(), 0, tier); }

std::vector<AllianceMember> memberMgr::getMemberList() const {
    std::vector<AllianceMember> members;
    for (const Uid lord : membersOf(realm(), allianceIdOf(realm(), realm().uid()))) members.push_back(describeMember(realm(), lord));
    return members;
}

std::vector<AllianceMember> memberMgr::getOtherAppointMemberList(int official) const {
    const std::vector<Uid> applicants = applicantsForPost(realm(), allianceIdOf(realm(), realm().uid()), official);
    std::vector<AllianceMember> members = getMemberList();
    std::erase_if(members, [&](const AllianceMember& member) {
        return !mayTakePost(realm(), member.card.uid) || std::ranges::count(applicants, member.card.uid);
    });
    std::ranges::stable_sort(members, std::greater(), &AllianceMember::rank);
    return members;
}

bool memberMgr::isApplyedOfficial(int official) const {
    return std::ranges::count(applicantsForPost(realm(), allianceIdOf(realm(), realm().uid()), official), realm().uid()) != 0;
}
