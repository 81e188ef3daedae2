/*
 * Turns messages about players and the alliance into questions, requests, tips and panels.
 * Blocking, muting and deleting wait for a Yes before a controller is called, while lifting a
 * block or a mute on the board goes straight through. Success is told separately: by a later
 * message for the player's own blocks, by VeskDTellWhenAccepted for the alliance's list. A profile
 * request leaves its place of asking in a static variable, which the answer takes out again.
 * Losing the alliance empties its chat data before the open views are told.
 */
#include "ui/chat/chatMsgMgr.h"

#include "base/constants/chatConst.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/alliance.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceMsg.h"
#include "state/chat/chatCtrl.h"
#include "state/constantRead.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/asking.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"

/// Each question carries whom it is about: another one that is asked meanwhile changes nothing.
static void askFirst(const engine::Markup& question, engine::Fn<> agreed) {
    // The box answers after this function has returned, so the action is captured by copy. Any
    // answer but Yes drops it.
    VeskDShowMsgBox(question, i18n("common_text_054"), i18n("common_text_185"), [agreed](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) agreed();
    });
}

// --- Blocking in the chat

static void confirmShield(const MESSAGE_CHAT_REQUEST_SHIELD_USER& wish) {
    // Only the id is copied into the action, as the message itself need not live until the answer.
    askFirst(i18n("common_text_512", {{"name", wish.nickName}}), [player = wish.playerId] { VeskDGetCtrl<chatCtrl>().shieldUser(player); });
}
/// A full list loses its first one. The player may ask not to be told again.
static void askToShield(const MESSAGE_CHAT_REQUEST_SHIELD_USER& wish) {
    // The list is full as soon as it reaches the limit: with a limit of 50, 50 entries are full
    // and 49 are not.
    const bool isFull =
        std::ssize(VeskDGetCtrl<chatCtrl>().getShieldList()) >= constantRead::getConstValue("BLACKLIST_LIMIT_MAX_MEMBER_NUM");
    // With room in the list, or with the flag off, the player gets just the ordinary question.
    if (!isFull || !IS_BLOCK_USERS_CHAT) return confirmShield(wish);
    VeskDShowBuyBox({.msg = i18n("block_list_tips_02"),
                     .title = i18n("common_text_204"),
                     .checkTip = i18n("block_list_tips_quiet"),
                     .isCheck = true,
                     .panelName = "chatMsgMgr"},
                    [wish](int answer, bool) {
                        // Agreeing to lose the oldest entry doesn't block yet: the ordinary
                        // question follows. Any other answer turns on the flag that the warning
                        // depends on.
                        if (answer == MSGBOX_CALLBACK_YES) confirmShield(wish);
                        else IS_BLOCK_USERS_CHAT = true;
                    });
}

// --- The alliance's board

static void operateShieldList(gAShieldListOperate operation, const ShieldTarget& target, std::string_view name) {
    // Whatever isn't an addition gets the text for unmuting.
    const bool mutes = operation == gAShieldListOperate::add;
    VeskDTellWhenAccepted([&] { VeskDGetCtrl<allianceMsg>().reqOperateShieldList(operation, target); },
                          i18n(mutes ? "alliance_society_muted" : "alliance_society_unmuted", {{"name", name}}));
}

static void operate(const MESSAGE_ALLIANCE_OPERATE_SHIELD_LIST& wish) {
    // An alliance id decides that an alliance is meant, and then its abbreviation is shown; with
    // aid 0 it is the lord's nickname. This is a reference into the message, but the capture below
    // copies the string.
    const std::string& name = wish.opList.aid ? wish.abbr : wish.nickName;
    // The operation type is looked at before opId, so a wish to add mutes even if its opId is
    // OpDeleteMsg. Deleting is reached only with another type, and what is left after both is an
    // unmute.
    if (wish.opType == gAShieldListOperate::add) {
        // With neither an alliance nor a player there is nobody to mute, so no question is asked.
        if (!wish.opList.aid && !wish.opList.uid) return;
        askFirst(i18n(wish.opList.aid ? "common_text_538" : "common_text_1881", {{"name", name}}),
                 [target = wish.opList, name] { operateShieldList(gAShieldListOperate::add, target, name); });
    } else if (wish.opId == chatConst::OpId::OpDeleteMsg) {
        askFirst(i18n("alliance_text_50"), [id = wish.msgID] { VeskDGetCtrl<allianceMsg>().reqDeleteAllianceMsg(id); });
    } else {
        operateShieldList(gAShieldListOperate::del, wish.opList, name);
    }
}

// --- Profiles

static std::optional<PlaceOfAsking> lordAskedFrom;

static void askForLord(const MESSAGE_CHAT_REQUEST_LORD_INFO& wish) {
    constexpr Uid nobody = 1000;
    // Leaving here, before the place is stored and the loading sign shown, matters because no
    // answer would come to clear them.
    if (wish.playerID == nobody) return;
    // A new request replaces the place kept for an earlier one.
    lordAskedFrom.emplace();
    VeskDShowLoading();
    VeskDGetCtrl<lordInfoCtrl>().getLordInfoByUid(
        wish.playerID, wish.kid,
        {.targetName = "chatMsgMgr", .isFromChat = true, .isFromChatSDK = wish.isFromChatSDK, .SDKSource = wish.SDKSource});
}
static void showLord(const MESSAGE_LORDINFO_BY_UID& answer) {
    VeskDCloseLoading();  // whoever asked
    if (!answer.clientData.isFromChat) return;
    // Taking the place out keeps it from being applied to a later answer. If the player has left
    // it, nothing opens; if none is stored, the answer is shown.
    if (const auto from = std::exchange(lordAskedFrom, std::nullopt); from && from->isLeft()) return;
    if (answer.lord) VeskDOpenPanel("lordView", {{"uid", answer.lord->uid}});
    else VeskDShowMsgTip(i18n("lord_text_gone"));
}

// --- The alliance

/// If the chat stands open, it shows now how to join another.
static void emptyAllianceChat() {
    // The data must go first, because the messages that follow make the views draw from it.
    gChatMgrs().getMgr<chatDataMgr>().cleanAllianceData();
    VeskDSendMessage(MESSAGE_CHAT_UPDATE_CHAT_BOX{{{gChatChannel::ALLIANCE}}});
    VeskDSendMessage(MESSAGE_ALLIACNE_BE_KICKED_UI{});
}
/// Who goes by himself finds the chat in his kingdom.
static void leftAlliance() {
    emptyAllianceChat();
    auto& data = gChatMgrs().getMgr<chatDataMgr>();
    // The channel is set and saved before the message asks the view to go there. Being expelled
    // doesn't pass through here, so the chosen channel then stays as it was.
    data.setGChatChannel(gChatChannel::KINGDOM);
    data.saveGChatChannel();
    VeskDSendMessage(MESSAGE_CHAT_GO_TO_CHANNEL{gChatChannel::KINGDOM});
}

// --- What allies ask for

static void wishGranted(const MESSAGE_CHAT_WISH_GRANTED& news) {
    for (const int channel : {gChatChannel::ALLIANCE, gChatChannel::KINGDOM})
        for (const ChatRecordRef& row : gChatMgrs().getMgr<chatDataMgr>().getData({channel}))
            if (chatFunctions::wishIn(*row) == news.wish) chatDataMgr::redraw(*row);
}

void chatMsgMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_CHAT_REQUEST_SHIELD_USER>(askToShield);
    hear<MESSAGE_CHAT_REQUEST_UNSHIELD_USER>([](auto& wish) { VeskDGetCtrl<chatCtrl>().unShieldUser(wish.playerId); });
    // The tip hangs on this message and not on the player's Yes.
    hear<MESSAGE_CHAT_SHIELD_USER>([](auto& done) { VeskDShowMsgTip(i18n("common_text_511", {{"name", done.nickName}})); });
    hear<MESSAGE_CHAT_UNSHIELD_USER>([](auto& done) { VeskDShowMsgTip(i18n("common_text_513", {{"name", done.nickName}})); });
    hear<MESSAGE_CHAT_FORBID_LORD>([](auto& wish) {
        askFirst(i18n("common_text_1881", {{"name", wish.nickName}}),
                 [operation = wish.opType, target = wish.opList, name = wish.nickName] { operateShieldList(operation, target, name); });
    });
    hear<MESSAGE_ALLIANCE_OPERATE_SHIELD_LIST>(operate);
    hear<MESSAGE_CHAT_REQUEST_LORD_INFO>(askForLord);
    hear<MESSAGE_LORDINFO_BY_UID>(showLord);
    hear<MESSAGE_ALLIACNE_BE_KICKED>([](auto&) { emptyAllianceChat(); });
    hear<MESSAGE_ALLIANCE_QUIT_SUCCESS>([](auto&) { leftAlliance(); });
    hear<MESSAGE_ALLIANCE_DISMISS_SUCCESS>([](auto&) { leftAlliance(); });
    hear<MESSAGE_CHAT_WISH_GRANTED>(wishGranted);
    hear<MESSAGE_CHAT_SERVER_SDK_VOICE_INVITATION>(
        [](auto& news) { VeskDSendMessage(MESSAGE_VOICECHAT_SERVER_NOTICE_INVITEMSG{news.data}); });
}
