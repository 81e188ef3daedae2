#pragma once
#include "base/records/alliance.h"
#include "state/kingdom/deeds.h"

/// What a leader promotes for. Both are about nothing.
namespace gDeed {
inline constexpr Deed ALLIANCE_HELP{"allianceHelp"};      // members helped
inline constexpr Deed ALLIANCE_DONATE{"allianceDonate"};  // donations; creditDonation() counts it
}  // namespace gDeed

/// Enters a member's donation in the three rankings. What it costs and gives is the caller's.
void creditDonation(Realm& realm, Uid lord, AllianceMember::Donation donation);
/// Since he joined, of a gARankType. A simulated lord also gives while nobody looks.
AllianceMember::Donation donationOf(const Realm& realm, Uid lord, int kind);
