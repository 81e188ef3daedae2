#pragma once
#include <algorithm>
#include <iterator>
#include <string_view>

// clang-format off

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

namespace chatConst {
/// des: its label's key. Custom ones have a button for each place or player in the message, which it names.
struct Operation { int id; std::string_view name, des; bool isCustom = false; };
inline constexpr Operation operations[] = {
    {OpId::OpCommonView, "OpCommonView", "common_text_1343"},
    {OpId::OpOriginText, "OpOriginText", "common_text_1636"},
    {OpId::OpTranslate, "OpTranslate", "common_text_1634"},
    {OpId::OpCoordinate, "OpCoordinate", "", true},
    {OpId::OpJoin, "OpJoin", "common_text_068"},
    {OpId::OpInvite, "OpInvite", "common_text_075"},
    {OpId::OpViewBattleReport, "OpViewBattleReport", "common_text_504"},
    {OpId::OpViewInfo, "OpViewInfo", "common_text_501"},
    {OpId::OpSendEmail, "OpSendEmail", "common_text_079"},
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
    {OpId::OpViewPlayer, "OpViewPlayer", "", true},
    {OpId::OpBuy, "OpBuy", "common_text_282"},
    {OpId::OpMuteUser, "OpMuteUser", "chat_btn_03"},
    {OpId::OpKickUser, "OpKickUser", "chat_btn_05"},
    {OpId::OpSetOwner, "OpSetOwner", "chat_btn_06"},
    {OpId::OpLookPlayer, "OpLookPlayer", "chat_btn_07"},
    {OpId::OpUnMuteUser, "OpUnMuteUser", "chat_btn_04"},
    {OpId::OpDeleteMsg, "OpDeleteMsg", "alliance_text_49"},
};
/// Null for what only menus about a player offer.
constexpr const Operation* OpConfig(int id) {
    const auto* found = std::ranges::find(operations, id, &Operation::id);
    return found == std::end(operations) ? nullptr : found;
}
/// Null for a name that no operation has.
constexpr const int* opName2OpId(std::string_view name) {
    const auto* found = std::ranges::find(operations, name, &Operation::name);
    return found == std::end(operations) ? nullptr : &found->id;
}

/// What stands beside the field of an input bar.
namespace ChatInputType {
inline constexpr int
    Input_Text = 1,           Input_Text_Emo = 2,   Input_Text_Emo_Horn = 3,        Input_Text_Emo_Audio = 4,
    Input_Text_Audio = 5,     Input_Text_Horn = 6,  Input_Text_Emo_Audio_Horn = 7,  Input_Text_Emo_Quick = 8;
}

// Rooms of several players: the rows of their lists, and what players are chosen for.
namespace memberListDataType { inline constexpr int dt_member = 1, dt_op = 2; }
namespace memberListOpType { inline constexpr int op_add = 1, op_del = 2, op_ok = 3; }
namespace ctSelPlayerDataType { inline constexpr int dt_player = 1, dt_groupBar = 2; }
namespace selPlayerOpType {
inline constexpr int selPlayerOnly = 1, selPlayerJoinChatRoom = 2, selPlayerCreateChatRoom = 3, selPlayerOnlineVoice = 4;
}

/// The picture that rains down at a festive word (gChatKeyWordEffectType); empty for an effect without one.
constexpr std::string_view getChatEffectPathByType(int type) {
    constexpr std::string_view pictures[] = {
        "",                                      "SinglePicture/icon_chat_food_06.png", "SinglePicture/icon_chat_food_07.png",
        "SinglePicture/icon_chat_food_09.png",   "SinglePicture/icon_chat_food_08.png", "SinglePicture/icon_chat_food_05.png",
        "SinglePicture/icon_chat_food_02.png",   "SinglePicture/icon_chat_food_03.png", "SinglePicture/icon_chat_food_01.png",
        "SinglePicture/icon_chat_word_13.png",   "SinglePicture/icon_chat_word_06.png", "SinglePicture/icon_chat_word_12.png",
        "SinglePicture/icon_chat_word_10.png",   "SinglePicture/icon_chat_word_02.png", "SinglePicture/icon_chat_word_01.png",
        "SinglePicture/icon_chat_word_05.png",   "SinglePicture/icon_chat_word_04.png", "SinglePicture/icon_chat_word_11.png",
        "SinglePicture/icon_chat_word_09.png",   "SinglePicture/icon_chat_word_03.png", "SinglePicture/icon_chat_word_07.png",
        "SinglePicture/icon_chat_word_08.png"};
    return 0 < type && type < int(std::size(pictures)) ? pictures[type] : "";
}
}  // namespace chatConst
// clang-format on
