#pragma once
#include "state/kingdom/alliances.h"

// What the alliances that stood when the realm was founded bring along.

/// How the lords of an alliance answer: res/tables/alliances.csv.
struct AllianceTemper {
    bool refuses = false;  // applicants and would-be allies
    bool invites = false;  // every player who was never in an alliance
};
AllianceTemper temperOf(const Realm& realm, int64_t aid);
/// Null for one that a lord has founded since.
const AllianceRecord* allianceAtFounding(const Realm& realm, int64_t aid);
std::vector<Uid> membersAtFounding(const Realm& realm, int64_t aid);
/// Its last four days before the realm was founded, the newest first, without the notice.
std::vector<AllianceLog> logAtFounding(const Realm& realm, int64_t aid);
