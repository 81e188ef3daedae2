#pragma once
#include "base/records/alliance.h"
#include "state/ctrl.h"

/// Who donated how much in the player's alliance. rules/donations.h counts it.
class allianceRank : public Ctrl {
public:
    void reqDonateRank();  // all three: MESSAGE_ALLIACNE_GET_DONATE_RANK_SUCCESS
    /// The ranking of a gARankType, every member in his place. None before the first answer.
    std::optional<std::vector<AllianceMember>> getDonateRank(int kind) const;
    static const AllianceMember::Donation& donationOf(const AllianceMember& member, int kind);  // in that ranking
    /// Seconds until the ranking that was received begins anew; 0 when it has.
    int64_t getDayRankLeftTime() const;
    int64_t getWeekRankLeftTime() const;

private:
    std::optional<int64_t> answeredAt_;
};
