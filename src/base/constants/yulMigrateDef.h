#pragma once

// clang-format off
// Players apply to move to another kingdom, and kingdoms invite them.

namespace gYulMigrateApplyMsgStatus { inline constexpr int WAIT = 0, ACCEPTED = 1, REJECTED = 2; }
namespace gYulMigrateInviteMsgStatus { inline constexpr int WAIT = 0, MOVED = 1; }
/// What the server reports.
namespace gYulMigrateMsgType {
inline constexpr int
    data = 1,              isRecvInviteUnRead = 2,    isRecvApplyUnRead = 3,  isSendApplyUnRead = 4,         isRecvSpecInviteUnRead = 5,
    removeRecvInvite = 6,  removeRecvSpecInvite = 7,  isOpenSpecInvite = 10,  updateKingdomSpecInvite = 11,  removeKingdomSpecInvite = 12;
}
// clang-format on
