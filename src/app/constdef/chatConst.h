#pragma once

/// What one may do with a message or its sender. Menus show them from the lowest number, on top, to the highest.
namespace chatConst::OpId {
inline constexpr int
    OpOriginText = -5,          OpCommonView = -4,       OpTranslate = -3,           OpCoordinate = -2,            OpJoin = -1,
    OpInvite = 0,               OpViewBattleReport = 1,  OpViewInfo = 2,             OpSendEmail = 3,              OpSendFlower = 4,
    OpShield = 5,               OpUnShield = 6,          OpForbidLord = 7,           OpShieldThisLord = 8,         OpUnShieldThisLord = 9,
    OpViewAlliance = 10,        OpShieldThisAlliance = 11, OpUnShieldThisAlliance = 12, OpCopy = 13,               OpReport = 14,
    OpReportHeadImg = 15,       OnKickOutAlliance = 16,  OpViewPlayer = 17,          OpBuy = 18,                   OpMuteUser = 19,
    OpKickUser = 20,            OpSetOwner = 21,         OpLookPlayer = 22,          OpUnMuteUser = 23,            OpRemainsReport = 24,
    OpSetCaptain = 25,          OpCancleCaptain = 26,    OpDeleteMsg = 27;
}
