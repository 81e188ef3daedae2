#pragma once
#include <vector>

#include "base/constants/contactDef.h"
#include "base/records/playerCard.h"
#include "state/ctrl.h"

inline constexpr ErrCode friendsListFull = 92401;

/// The player's friends, at most CONTACT_FRIEND_MAX, and whom he has blocked in the chat. A friend whom he blocks is none until he hears
/// him again.
class contactCtrl : public Ctrl {
public:
    std::vector<PlayerCard> getContactList(int type = gContactType::FRIEND) const;
    std::vector<PlayerCard> getRecvInviteMap() const { return {}; }
    bool isFriend(Uid uid) const;
    /// MESSAGE_SERVER_FRIEND_UPDATE_TIP.
    void addFriendReq(Uid uid);
    void removeFriendReq(Uid uid);
};
