#pragma once

// Friends and blocked players.

namespace gContactType { inline constexpr int FRIEND = 1, BLACKLIST = 2; }

/// What a notice changes in the lists.
namespace gContactMsgType {
inline constexpr int
    ADD_CONTACT = 1,  DEL_CONTACT = 2,  ADD_RECV_INVITE = 3,  DEL_RECV_INVITE = 4,  ADD_SEND_INVITE = 5,  DEL_SEND_INVITE = 6;
}

// Times in seconds.
inline constexpr int
    CONTACT_FRIEND_MAX = 50,
    CONTACT_INVITE_FRIEND_SEND_MAX = 100,               // pending invitations
    CONTACT_INVITE_FRIEND_RECV_MAX = 100,
    CONTACT_CANCEL_INVITE_FRIEND_INTERVAL = 60,         // until a sent one can be cancelled
    CONTACT_FRIEND_REJECTED_INVITE_INTERVAL = 86400,    // until a rejected one can be sent again
    CONTACT_INVITE_FRIEND_TEXT_MAX = 70;                // characters
