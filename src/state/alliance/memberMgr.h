#pragma once
#include <optional>

#include "base/records/alliance.h"
#include "state/ctrl.h"

/// The members of the player's alliance, and he himself.
class memberMgr : public Ctrl {
public:
    /// Also without an alliance, then with rank R0. None before the login.
    std::optional<AllianceMember> getOwnMember() const;
    int getOwnRank() const;  // gAllianceRank; compare it by ranks.h
    /// A member or an applicant.
    std::optional<AllianceMember> getMember(Uid uid) const;
    std::vector<AllianceMember> getMemberList() const;

    /// Who may take that post without having applied for it, the highest rank first.
    std::vector<AllianceMember> getOtherAppointMemberList(int official) const;
    bool isApplyedOfficial(int official) const;
    /// What the player is asked to give for a science or the prosperity, by gAScienceDonateType. None while that size isn't open to him.
    std::optional<ItemId> getDonateData(int64_t science, int level, int tier) const;
    std::optional<ItemId> getProsperityDonateData(int tier) const;
    int64_t getWaitToDonate() const;  // s, once he has joined
    bool isOwnOfficial() const;       // he holds a post other than the leader's
};
