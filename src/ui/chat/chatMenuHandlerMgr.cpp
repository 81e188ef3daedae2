/*
 * Carries out the operation that was picked in a chat row's menu. onMenuClick is the single way in
 * and sends each OpId to a message, a panel or one of the methods below. Translation works on rows
 * that are being drawn and tells the others through a message. Joining takes two steps: join asks
 * for the alliance and remembers where it was asked, and the listener opens the panel when the
 * answer arrives. Methods test permissions and ids again, since the state may have changed while
 * the menu stood open.
 */
#include "ui/chat/chatMenuHandlerMgr.h"

#include "base/constants/allianceDef.h"
#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/alliance/permissionCtrl.h"
#include "state/player/gametop.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatTranslateMgr.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/device.h"
#include "ui/scenes.h"
#include "ui/timers.h"

using namespace chatConst::OpId;

// The handlers that only read get the row itself; the two for translations get the reference,
// because the translate manager works on the shared record.
void chatMenuHandlerMgr::onMenuClick(int operation, const ChatRecordRef& record) {
    const ChatRecord& row = *record;
    using enum gAShieldListOperate;
    switch (operation) {
        case OpCopy:
            return VeskDCopyText(row.content);  // as it was written, also while its translation is shown
        case OpOriginText:
            return onMenuOrigin(record);
        case OpTranslate:
            return onMenuTranslate(record);
        case OpCommonView:
            return onMenuCommonView(row);
        case OpJoin:
            return join(row.allianceId);
        case OpViewAlliance:
            return viewAlliance(row.allianceId);
        case OpInvite:
            return invite(row.playerId, row.kid);
        case OpShield:
            return VeskDSendMessage(MESSAGE_CHAT_REQUEST_SHIELD_USER{row.playerId, row.nickName});
        case OpUnShield:
            return VeskDSendMessage(MESSAGE_CHAT_REQUEST_UNSHIELD_USER{row.playerId, row.nickName});
        case OpForbidLord:
            return VeskDSendMessage(MESSAGE_CHAT_FORBID_LORD{.opList = {.uid = row.playerId}, .nickName = row.nickName});
        case OpReport:
            return onMenuReport(row);
        case OpReportHeadImg:
            return VeskDReportHeadImg(row.playerId, row.avatarUrl);
        case OpBuy:
            return buyBubble(row.customProperty.sysBubbleId);
        case OpShieldThisAlliance:
            // The target names either an alliance or a lord, and the field that is set tells
            // which. The row adds the names that go along.
            return operateShieldList(add, {.aid = row.allianceId}, row);
        case OpUnShieldThisAlliance:
            return operateShieldList(del, {.aid = row.allianceId}, row);
        case OpShieldThisLord:
            return operateShieldList(add, {.uid = row.playerId}, row);
        case OpUnShieldThisLord:
            return operateShieldList(del, {.uid = row.playerId}, row);
        case OpDeleteMsg:
            // Deleting shares a message with the shield list. Here opId and msgID are set instead
            // of opType and opList.
            return VeskDSendMessage(MESSAGE_ALLIANCE_OPERATE_SHIELD_LIST{.opId = OpDeleteMsg, .msgID = row.chatId});
        default:
            // Logged once, so repeated taps on an operation without a handler don't fill the log.
            engine::logOnce(engine::LogLevel::Warning, "chat", "nobody does operation " + std::to_string(operation));
    }
}

void chatMenuHandlerMgr::operateShieldList(gAShieldListOperate operation, const ShieldTarget& target, const ChatRecord& record) {
    VeskDSendMessage(
        MESSAGE_ALLIANCE_OPERATE_SHIELD_LIST{.opType = operation, .opList = target, .nickName = record.nickName, .abbr = record.alliance});
}

// --- Translations: only of what is being drawn

static void tellTranslation(const ChatRecord& record) {
    // The row is named by its place, so a listener can find it without holding the record.
    MESSAGE_CHAT_TRANSLATION_CHANGED changed{{record.place()}};
    // Without a translation the list stays empty, and the flag below still tells which text is
    // shown.
    if (record.translation) changed.translationList = {*record.translation};
    changed.isShowTranslate = record.isShowTranslate;
    VeskDSendMessage(changed);
}

void chatMenuHandlerMgr::onMenuOrigin(const ChatRecordRef& record) {
    // A row without an item node isn't on screen, so there is nothing to switch.
    if (!record->itemNode) return;
    gChatMgrs().getMgr<chatTranslateMgr>().toggleTranslate(record);
    tellTranslation(*record);
}

void chatMenuHandlerMgr::onMenuTranslate(const ChatRecordRef& record) {
    if (!record->itemNode) return;
    auto& translations = gChatMgrs().getMgr<chatTranslateMgr>();
    // If there is no translation fit to show, one is requested and the switch is left alone. The
    // row changes at once only when the text is already here.
    if (!translations.canShowTranslation(record->translation, false)) return translations.reqTranslate({record}, false);
    translations.toggleTranslate(record);
    tellTranslation(*record);
}

// --- Alliances

void chatMenuHandlerMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_ALLIANCE_REQ_INFO_BACK>([this](auto& answer) {
        // Others ask with the same message. viewAlliance sends "allianceChat", so its answers
        // aren't handled here and don't touch the loading sign.
        if (answer.clientData.from != "chat") return;
        // Comes before the next two tests, so that the loading sign also goes when no panel opens.
        VeskDCloseLoading();
        // The exchange empties the member as it reads it, so one request's origin can't decide
        // about a later answer. If the player has left that place, the panel would only get in his
        // way.
        if (const auto from = std::exchange(allianceAskedFrom_, std::nullopt); from && from->isLeft()) return;
        if (answer.alliance) VeskDOpenPanel("allianceInfoView", {{"aid", answer.alliance->aid}});
    });
}

void chatMenuHandlerMgr::join(int64_t allianceId) {
    if (!allianceId || VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return;
    // Set before the request, so that it is there however soon the answer comes.
    allianceAskedFrom_.emplace();
    VeskDShowLoading();
    VeskDGetCtrl<allianceQuery>().reqAllianceByID(allianceId, {.from = "chat"});
}

void chatMenuHandlerMgr::viewAlliance(int64_t allianceId) {
    if (allianceId) VeskDGetCtrl<allianceQuery>().reqAllianceByID(allianceId, {.from = "allianceChat"});
}

void chatMenuHandlerMgr::invite(Uid playerId, int64_t kid) {
    // The permission is asked again here, so an invitation doesn't rest on what the menu once
    // offered.
    if (playerId <= 0 || !VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::RECRUIT)) return;
    // Only a known kingdom other than his own is refused; a kid of 0 skips the test.
    if (kid && kid != gametop::getKingdomID()) return VeskDShowMsgTip(i18n("common_text_2168"));
    if (allianceDesRead::isPlayerMigrated(true)) return;
    // The id is captured by value, because the row may be gone by the time he answers. Any answer
    // but yes sends nothing.
    VeskDShowMsgBox(i18n("common_text_2301"), i18n("common_text_204"), i18n("common_text_185"), [playerId](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES)
            VeskDTellWhenAccepted([&] { VeskDGetCtrl<allianceMgr>().reqInviteJoin(playerId); }, "alliance_society_invited");
    });
}

// --- Reports and purchases

void chatMenuHandlerMgr::onMenuReport(const ChatRecord& record) {
    // For a clip the message is its audioId, as the content isn't what was said. The chatId comes
    // from getReportKey, the same key that ShowPlayerMenu passes to its panel.
    VeskDOpenPanel("chatReportView", {{"complainid", gametop::getPlayerID()},
                                      {"bycomplainid", record.playerId},
                                      {"message", record.dataType == gChatDataType::dataType_audio ? record.audioId : record.content},
                                      {"serverid", gametop::getKingdomID()},
                                      {"targetName", record.nickName},
                                      {"chatChannel", record.chatChannel},
                                      {"chatId", chatFunctions::getReportKey(record)}});
}

/// Later, so that two quick taps open one shop: everything that stands open closes.
void chatMenuHandlerMgr::buyBubble(int64_t dress) {
    VeskDDelayCallOnce(owner(), "onMenuBuy", [dress] {
        // Holds its own copy of the dress, since it runs after this method has returned.
        const engine::Fn<> openShop = [dress] {
            VeskDOpenPanel("castleChangeView", {{"dressID", dress}, {"toShop", true}, {"backToChat", true}});
        };
        // Closing comes before the way to the city. In the other order it could close the shop
        // that has just opened.
        VeskDRemoveAllPanelFromManager();
        VeskDGoToMainCityAndSendMsg(openShop);
    });
}
