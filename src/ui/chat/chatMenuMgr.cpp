/*
 * Builds the operations for a chat row in two passes: getMenus takes an ordered list of candidates
 * for the row's channel and sender, then drops those whose condition fails in isOffered. The order
 * is settled by the first pass alone, so a new operation needs an entry in candidates as well as a
 * case in isOffered. Nothing is remembered between calls: the conditions read the record and the
 * current alliance, permission and blocking state, so the same row can give another list a moment
 * later.
 */
#include "ui/chat/chatMenuMgr.h"

#include "base/constants/allianceDef.h"
#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/textParserDef.h"
#include "engine/text/language.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceMsg.h"
#include "state/alliance/permissionCtrl.h"
#include "state/condParser.h"
#include "ui/chat/chatFunctions.h"

using namespace chatConst::OpId;

namespace {
constexpr int64_t guidesVoice = 1000;  // with that sender there is nothing to talk about

/// In the order in which they are offered. Where one reads from right to left, reporting comes before blocking.
std::vector<int> candidates(const ChatRecord& record) {
    using namespace gChatChannel;
    const int channel = record.chatChannel;
    if (channel == ESCORTKINGDOM || channel == ESCORTALLIANCE || record.npcId == guidesVoice) return {};
    // isOffered doesn't compare the sender with the player, so this early return is what keeps
    // blocking, reporting and inviting away from one's own rows.
    if (chatFunctions::getIsPlayerSelf(record.playerId)) return {OpCopy, OpCommonView};
    std::vector<int> all{OpCopy, OpTranslate, OpOriginText, OpCommonView};
    const auto add = [&](std::initializer_list<int> more) { all.insert(all.end(), more); };
    if (channel == TEAM) {
        add({OpReportHeadImg, OpInvite, OpJoin, OpReport});
    } else {
        add({OpUnShield, OpShield, OpReport, OpReportHeadImg});
        // The swap needs both entries to be in the list already, which holds here because the line
        // above has just added them. The four become OpUnShield, OpReport, OpShield,
        // OpReportHeadImg.
        if (engine::readsRightToLeft()) std::iter_swap(std::ranges::find(all, OpShield), std::ranges::find(all, OpReport));
        if (channel != DJ) add({OpInvite, OpJoin});
    }
    // Rows of TEAM get these too, but several can't survive there: OpDeleteMsg, for one, holds
    // only on the alliance's own board. Rows of DJ get none of them, not even OpBuy.
    if (channel != DJ)
        add({OpForbidLord, OpBuy, OpUnShieldThisLord, OpShieldThisLord, OpUnShieldThisAlliance, OpShieldThisAlliance, OpDeleteMsg,
             OpViewAlliance});
    return all;
}

bool isPlainText(const ChatRecord& record) {
    const bool isText = record.dataType == gChatDataType::dataType_text ||
                        (record.dataType == gChatDataType::dataType_dj && record.messageType == gChatTypeDef::chat_content_dj_text);
    // A row without a text type counts as plain.
    return isText && (!record.textType || record.textType == gChatTextType::text_plain) && !record.isSysMsg &&
           record.chatChannel != gChatChannel::TEAMMSG;
}

/// A new member's greeting by the alliance names him as its sender, but he didn't write it.
bool isJoinNotice(const ChatRecord& record) {
    // The type must match as well as the text, so a message of another type that merely contains
    // this id isn't taken for the notice.
    const engine::Value& content = record.serverMsg["content"];
    return content.value("textType", 0) == gChatTextType::text_id && content["text"] == engine::Value("alliance_chat_notice_02");
}

bool isOffered(int operation, const ChatRecord& record) {
    using namespace gCondType;
    // This may be null. Such a row can still be copied, but OpCommonView needs an entry that asks
    // for it.
    const ChatDataTypeCfg* kind = gChatDataTypeCfg(record.dataType);
    const auto hasAlliance = [] { return VeskDGetCtrl<allianceMgr>().hasJoinAlliance(); };
    // The player may be reading another alliance's board, where the rights from his own don't
    // count. Membership is checked before the ids are compared, so without an alliance equal ids
    // mean nothing.
    const bool isOnBoard = record.chatChannel == gChatChannel::ALLIANCEMSG,
               isOnOwnBoard = isOnBoard && hasAlliance() && record.targetAllianceId == VeskDGetCtrl<allianceMgr>().getOwnAid();
    const auto may = [](int right) { return VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(right); };
    // The right to block is bound to the own board here, while mayMute isn't bound to any channel.
    // That is why OpForbidLord and OpShieldThisLord each add their own test of the place.
    const auto mayBlock = [&] { return isOnOwnBoard && may(gAPermission::MESSAGE_SHIELD); };
    const auto mayMute = [&] { return VeskDGetCtrl<allianceMsg>().mayShieldLord(record.playerId); };
    // This is the alliance's list of muted players; OpShield and OpUnShield ask about
    // playerInShiled instead. A player can be on one and not on the other.
    const auto isMuted = [&] { return condParser::verify(playerInAllianceShiled, record.playerId); };
    const auto isAllianceMuted = [&] { return condParser::verify(allianceInShield, record.allianceId); };
    const bool isSomebody = record.playerId > 0;
    switch (operation) {
        case OpCopy:
            return !(kind && kind->noMenuCopy) && !record.isSysMsg;
        case OpCommonView:
            return kind && kind->needCommonView && !chatFunctions::isBareReport(record);
        case OpTranslate:
            // OpTranslate and OpOriginText differ only in isShowTranslate, so a strip shows at
            // most one of them.
            return isPlainText(record) && !record.isShowTranslate;
        case OpOriginText:
            return isPlainText(record) && record.isShowTranslate;
        case OpUnShield:
            return isSomebody && condParser::verify(playerInShiled, record.playerId);
        case OpShield:
            return isSomebody && !condParser::verify(playerInShiled, record.playerId);
        case OpReport:
            return !record.isSysMsg && record.dataType != gChatDataType::dataType_emotion;
        case OpReportHeadImg:
            return !record.avatarUrl.empty();
        case OpInvite:
            // The sender must be without an alliance and the player in one. OpJoin asks for the
            // reverse on both sides, so the two never appear together.
            return isSomebody && !record.allianceId && hasAlliance() && condParser::verify(alliancePermission, gAPermission::RECRUIT);
        case OpJoin:
            return record.allianceId && !hasAlliance();
        case OpForbidLord:
            // Once the player is muted this entry goes, and the alliance channel offers no way
            // back: OpUnShieldThisLord needs the board.
            return isSomebody && record.chatChannel == gChatChannel::ALLIANCE && mayMute() && !isMuted() && !isJoinNotice(record);
        case OpBuy:
            return chatFunctions::isBubbleForSale(record);
        case OpUnShieldThisLord:
            // Lifting a mute asks for the MESSAGE_SHIELD right, whereas imposing one on a lord
            // asks mayShieldLord about that very player.
            return isSomebody && mayBlock() && isMuted();
        case OpShieldThisLord:
            return isSomebody && isOnOwnBoard && mayMute() && !isMuted();
        case OpUnShieldThisAlliance:
            return record.allianceId && mayBlock() && isAllianceMuted();
        case OpShieldThisAlliance:
            return record.allianceId && !record.member && mayBlock() && !isAllianceMuted();
        case OpDeleteMsg:
            return isOnOwnBoard && may(gAPermission::ALLIANCE_DEL_MSG);
        case OpViewAlliance:
            return isOnBoard && record.allianceId && !record.member;
        default:
            return false;
    }
}
}  // namespace

std::vector<int> chatMenuMgr::getMenus(const ChatRecord& record) const {
    std::vector<int> menus = candidates(record);
    // Erasing keeps the order of what remains. Take a player without an alliance and a plain,
    // untranslated KINGDOM row from an unblocked sender in alliance 5, without avatar address,
    // bubble for sale or common view: OpCopy, OpTranslate, OpShield, OpReport and OpJoin are left.
    std::erase_if(menus, [&](int operation) { return !isOffered(operation, record); });
    return menus;
}
