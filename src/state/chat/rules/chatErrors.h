#pragma once
#include "base/constants/errDef.h"

/// Why a chat's request is refused, beside those of gErrDef. Each has its text, which msgNotice finds.
namespace chatErrors {
inline constexpr ErrCode muted = 57001, silencedByAlliance = 57002, noWords = 57003, tooLong = 57004, notInRoom = 57005, roomFull = 57006,
                         notOwner = 57007, noPacket = 57008, packetEmpty = 57009, alreadyClaimed = 57010, lineGone = 57011,
                         noAnchor = 57012, airTaken = 57013, offAir = 57014, ownBroadcast = 57015, packetOver = 57016, boxesOver = 57017,
                         tooSmallForBoxes = 57018, enoughBoxesToday = 57019;
}
