#pragma once
#include "base/constants/allianceDef.h"
#include "base/records/alliance.h"

/// The members to whom something may be sent: the leader, the officials, then by rank. Applicants are none, nor are vacant posts.
inline std::vector<AllianceMember> membersInOrder(const MemberLists& lists) {
    using namespace gAllianceRank;
    std::vector<AllianceMember> members;
    for (const int rank : {R5, OFFICIAL, R4, R3, R2, R1})
        if (const auto group = lists.find(rank); group != lists.end())
            for (const AllianceMember& member : group->second)
                if (member.card.uid) members.push_back(member);
    return members;
}
