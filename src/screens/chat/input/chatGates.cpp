/*
 * Decides whether the player may speak in a channel, and carries out the typed words that act on
 * the client itself. maySpeakIn checks the mute first, then the castle gate of the channel and
 * whatever else that channel asks for. It stops at the first refusal, so the player sees one tip
 * and not several. isMutedIn and isKickedFrom only answer and show nothing.
 */
#include "screens/chat/input/chatGates.h"

#include "base/constants/chatroomDef.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "engine/dev/overlay.h"
#include "engine/phone/phone.h"
#include "state/alliance/allianceMsg.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/kingdomSettingAPI.h"
#include "state/chat/rules/speaking.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/userSDKManager.h"

using namespace gChatChannel;

// The result is false whatever is passed, so a caller can write `allowed || refuse(...)`: the tip
// appears only when the left side fails, and the false becomes the answer.
static bool refuse(std::string_view key, std::string_view icon = {}) {
    VeskDShowMsgTip(i18n(key), icon);
    return false;
}
static bool isCastleLargeEnough(const kingdomSettingAPI::Gate& gate, std::string_view refusal) {
    if (!gate.isAllowed) VeskDShowMsgTip(i18n(refusal, {{"lv", gate.level}}));
    return gate.isAllowed;
}

ChatChannelInfo currentConversation() { return gChatMgrs().getMgr<chatDataMgr>().getChatChannelInfo().value_or(ChatChannelInfo{}); }

// Where hearsMuted holds for the channel, nobody counts as muted and canChat is not asked.
bool isMutedIn(int chatChannel) { return !hearsMuted(chatChannel) && !VeskDGetCtrl<chatCtrl>().canChat(); }

bool isKickedFrom(const ChatChannelInfo& where) {
    if (where.chatChannel != CHATROOM) return false;
    const auto room = VeskDGetCtrl<chatroomCtrl>().getChatRoom(where.target);
    // A room that the controller does not hold counts as one he was not kicked from.
    return room && room->state == gChatRoomState::KICKED;
}

bool maySpeakIn(const ChatChannelInfo& where) {
    constexpr std::string_view locked = "#icon_mail_lock.png";
    if (isMutedIn(where.chatChannel)) return refuse("common_text_1039", locked);
    switch (where.chatChannel) {
        case KINGDOM:
            return isCastleLargeEnough(kingdomSettingAPI::canChatInWorld(), "common_text_3669");
        case ALLIANCE:
            if (!isCastleLargeEnough(kingdomSettingAPI::canChatInAlliance(), "common_text_3667")) return false;
            return !VeskDGetCtrl<allianceMsg>().isLordInShieldList(chatFunctions::getSelfId()) || refuse("common_text_2766", locked);
        case MAIL:
        case CHATROOM:
            // Mail shares this path with the rooms. isKickedFrom answers false for any channel but
            // CHATROOM, so for mail the castle gate alone decides.
            if (!isCastleLargeEnough(kingdomSettingAPI::canSendChatMail(), "common_text_3668")) return false;
            return !isKickedFrom(where) || refuse("common_text_2213");
        default:
            return true;
    }
}

bool handleCMD(std::string_view message) {
    if (message == "@showfps") {
        engine::setOverlay(engine::Overlay::Numbers);
        return true;
    }
    if (message == "@hidefps") {
        engine::setOverlay(engine::Overlay::Off);
        return true;
    }
    const bool isTestBuild = userSDKManager::isBeta() || engine::platform() == engine::Platform::Desktop;
    // Outside a test build "@tn" is no command, and false is returned as for ordinary words.
    if (message != "@tn" || !isTestBuild) return false;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_TOGGLE_DARK{});
    return true;
}
