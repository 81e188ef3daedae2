#pragma once
#include "base/records/alliance.h"
#include "base/records/chat.h"
#include "state/ctrl.h"

/// The message boards of alliances, and whom the player's own doesn't want to hear.
class allianceMsg : public Ctrl {
public:
    /// MESSAGE_ALLIANCE_HISTORY_ALLIANCE_MSG, twenty at a time, the newest first. The first page has the index 1, and names the next one's.
    void reqAllianceMsgList(int64_t aid, int64_t nextIndex = 1);
    void reqSendAllianceMsg(int64_t aid, const ChatWords& words);  // MESSAGE_ALLIANCE_NEW_ALLIANCE_MSG
    void reqDeleteAllianceMsg(int64_t msgID);                      // MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG

    void reqAllianceMessageShieldList();  // MESSAGE_ALLIACNE_GET_SHIELD_LIST_SUCCESS
    std::vector<BlockEntry> shieldlord() const;
    std::vector<BlockEntry> shieldalliance() const;
    bool isLordInShieldList(Uid uid) const;
    bool isAllianceInShieldList(int64_t aid) const;
    bool mayShieldLord(Uid uid) const;  // as far as the player's rank goes
    /// MESSAGE_ALLIACNE_UNLOCK_SHIELD_SUCCESS.
    void reqOperateShieldList(gAShieldListOperate operation, const ShieldTarget& target);
};
