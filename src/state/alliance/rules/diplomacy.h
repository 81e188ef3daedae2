#pragma once
#include "state/kingdom/alliances.h"

// Relations between alliances. Friends and enemies are named by one side; allies need both, and either ends it for both.

struct AllyInvitation {
    int64_t from = 0, to = 0, time = 0;
    KEPT(from, to, time)
};
const std::vector<AllyInvitation>& allyInvitations(const Realm& realm);  // all that are open
int allyInvitationsTo(const Realm& realm, int64_t aid);
int relationChangesToday(const Realm& realm, int64_t aid);

ErrCode inviteAlly(Realm& realm, Uid officer, int64_t other);
ErrCode withdrawAllyInvitation(Realm& realm, Uid officer, int64_t other);
ErrCode acceptAlly(Realm& realm, Uid officer, int64_t other);
ErrCode rejectAllyInvitations(Realm& realm, Uid officer);
ErrCode declareRelation(Realm& realm, Uid officer, int64_t other, int relation);  // FRIENDLY or ENEMY
ErrCode endRelation(Realm& realm, Uid officer, int64_t other);

/// The black and the white list of an alliance, by its aid.
struct AllianceLists {
    static constexpr std::string_view name = "allianceLists";
    std::map<int64_t, int> listed;  // gAllianceBWListType, by the other's aid
    KEPT(listed)
    void found(const Realm& realm, int64_t aid);
};
/// Allies, or one is on the other's white list, and neither on a black one: their simulated members don't attack each other.
bool keepPeace(const Realm& realm, int64_t aid, int64_t other);
int64_t listingPrice(int listType);  // in the alliance's points
ErrCode listAlliance(Realm& realm, Uid officer, int64_t other, int listType);
ErrCode unlistAlliance(Realm& realm, Uid officer, int64_t other, int listType);
