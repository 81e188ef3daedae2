#pragma once
#include "base/records/chat.h"
#include "state/chat/rules/packets.h"
#include "state/ctrl.h"

/// Red packets and drop boxes.
class redenvelopesCtrl : public Ctrl {
public:
    /// Looks at it: MESSAGE_CHAT_SERVER_GET_RED_PACKET or MESSAGE_CHAT_SERVER_GET_DROP_BOX.
    void sendCheck(Uid uid, int64_t rid);
    /// Takes a share: MESSAGE_CHAT_SERVER_CLAIM_RED_PACKET or MESSAGE_CHAT_SERVER_CLAIM_DROP_BOX.
    void sendClaim(int64_t rid);
};

class dropBoxCtrl : public Ctrl {
public:
    ErrCode whyNotOpen() const { return whyNotOpenBoxes(realm(), realm().uid()); }
};
