#pragma once
#include "base/records/alliance.h"
#include "state/ctrl.h"

/// Allies, friends and enemies of the player's alliance.
class allianceRelationCtrl : public Ctrl {
public:
    void reqGetRelations();        // MESSAGE_ALLIANCE_RELATION_GET_SUCCESS
    void reqGetRelationInvites();  // MESSAGE_ALLIANCE_RELATION_INVITES_GET_SUCCESS
    AllianceRelations getAR() const;
    std::optional<int> getRelationTypeWith(int64_t aid) const;  // gAllianceRelationType
    int getAllyInviteNum() const;                               // received, and not answered yet

    // Accepted or refused, each is answered by MESSAGE_ALLIANCE_RELATION_DATA_CHANGE.
    void reqInviteAllyAlliance(int64_t aid);
    void reqAddFriendlyAlliance(int64_t aid);
    void reqAddEnemyAlliance(int64_t aid);
    void reqDelRelation(int64_t aid);
    void reqCancelInviteAllyAlliance(int64_t aid);
    void reqAcceptAllyAllianceInvite(int64_t aid);
    void reqRejectAllyAllianceInvite();  // all that were received
};
