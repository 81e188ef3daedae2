/*
 * Numbers the operations of the chat menus and gives most of them a name and a label key. The
 * numbers are the identity and also the order in a menu; the table only adds texts, and OpConfig
 * finds a row by number. Since everything is constexpr, a lookup can also be done while compiling.
 */
#pragma once
#include <algorithm>
#include <iterator>
#include <string_view>

// clang-format off

/// What one may do with a message or its sender. Menus show them from the lowest number, on top, to the highest.
namespace chatConst::OpId {
// A number decides the place in the menu, so a new operation that belongs near the top needs a low
// one: OpOriginText with -5 stands above OpCopy with 13. The numbers run from -5 to 27 without a
// gap or a duplicate.
inline constexpr int
    OpOriginText = -5,          OpCommonView = -4,       OpTranslate = -3,           OpCoordinate = -2,            OpJoin = -1,
    OpInvite = 0,               OpViewBattleReport = 1,  OpViewInfo = 2,             OpSendEmail = 3,              OpSendFlower = 4,
    OpShield = 5,               OpUnShield = 6,          OpForbidLord = 7,           OpShieldThisLord = 8,         OpUnShieldThisLord = 9,
    OpViewAlliance = 10,        OpShieldThisAlliance = 11, OpUnShieldThisAlliance = 12, OpCopy = 13,               OpReport = 14,
    OpReportHeadImg = 15,       OnKickOutAlliance = 16,  OpViewPlayer = 17,          OpBuy = 18,                   OpMuteUser = 19,
    OpKickUser = 20,            OpSetOwner = 21,         OpLookPlayer = 22,          OpUnMuteUser = 23,            OpRemainsReport = 24,
    OpSetCaptain = 25,          OpCancleCaptain = 26,    OpDeleteMsg = 27;
}

namespace chatConst {
// A label does not tell operations apart: OpReport and OpRemainsReport share one key. Compare by
// `id`.
struct Operation { int id; std::string_view name, des; };  // des: its label's key
// The order of the rows has no meaning, and OpCommonView stands before OpOriginText although its
// number is higher. An operation may lack a row, as OpCoordinate and OpMuteUser do, so a caller
// has to expect that.
inline constexpr Operation operations[] = {
    {OpId::OpCommonView, "OpCommonView", "common_text_477"},
    {OpId::OpOriginText, "OpOriginText", "common_text_1636"},
    {OpId::OpTranslate, "OpTranslate", "common_text_1634"},
    {OpId::OpJoin, "OpJoin", "common_text_068"},
    {OpId::OpInvite, "OpInvite", "common_text_075"},
    {OpId::OpViewBattleReport, "OpViewBattleReport", "common_text_504"},
    {OpId::OpViewInfo, "OpViewInfo", "common_text_501"},
    {OpId::OpSendEmail, "OpSendEmail", "chat_text_69"},
    {OpId::OpSendFlower, "OpSendFlower", "common_text_2309"},
    {OpId::OpShield, "OpShield", "common_text_076"},
    {OpId::OpUnShield, "OpUnShield", "common_text_077"},
    {OpId::OpForbidLord, "OpForbidLord", "common_text_1880"},
    {OpId::OpShieldThisLord, "OpShieldThisLord", "common_text_080"},
    {OpId::OpUnShieldThisLord, "OpUnShieldThisLord", "common_text_539"},
    {OpId::OpViewAlliance, "OpViewAlliance", "common_text_082"},
    {OpId::OpShieldThisAlliance, "OpShieldThisAlliance", "common_text_081"},
    {OpId::OpUnShieldThisAlliance, "OpUnShieldThisAlliance", "common_text_540"},
    {OpId::OpCopy, "OpCopy", "common_text_078"},
    {OpId::OpReport, "OpReport", "common_text_1451"},
    {OpId::OpReportHeadImg, "OpReportHeadImg", "common_text_3440"},
    {OpId::OnKickOutAlliance, "OnKickOutAlliance", "common_text_232"},
    {OpId::OpBuy, "OpBuy", "chat_text_bubble"},
    {OpId::OpRemainsReport, "OpRemainsReport", "common_text_1451"},
    {OpId::OpSetCaptain, "OpSetCaptain", "pyramid_btn_17"},
    {OpId::OpCancleCaptain, "OpCancleCaptain", "pyramid_btn_18"},
    {OpId::OpDeleteMsg, "OpDeleteMsg", "alliance_text_49"},
};
/// Null for what has no label of its own, as places and players have.
constexpr const Operation* OpConfig(int id) {
    // Compares the ids row by row, so the table need not be sorted; were an id listed twice, the
    // first row would win. The pointer leads into the constant table, stays valid for the whole
    // run and must not be freed.
    const auto* found = std::ranges::find(operations, id, &Operation::id);
    return found == std::end(operations) ? nullptr : found;
}
}  // namespace chatConst
// clang-format on
