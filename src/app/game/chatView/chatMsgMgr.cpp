/*
 * Connects chat requests about a player with the code that carries them out. Asking for a lord's
 * info and unshielding act at once, while shielding first asks the player. The tips answer to
 * separate messages that report the finished change, so the request alone doesn't bring them up.
 */
#include "app/game/chatView/chatMsgMgr.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/text/i18n.h"
#include "app/constdef/gameDefines.h"
#include "app/game/lordView/lordView.h"
#include "app/records/chat.h"
#include "state/chat/chatCtrl.h"

static void askToShield(const MESSAGE_CHAT_REQUEST_SHIELD_USER& wish) {
    VeskDShowMsgBox(i18n("common_text_512", {{"name", wish.nickName}}), i18n("common_text_054"), i18n("common_text_185"),
                    [player = wish.playerId](int answer, commonPromptBox&) {
                        // The id was copied into the callback, since the answer may come after the
                        // request's message is gone.
                        if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<chatCtrl>().shieldUser(player);
                    });
}

void chatMsgMgr::listen(const engine::Object& owner) {
    VeskDAddMessage<MESSAGE_CHAT_REQUEST_LORD_INFO>(&owner, [](auto& wish) { lordView::ask(wish.playerID, wish.kid); });
    VeskDAddMessage<MESSAGE_CHAT_REQUEST_SHIELD_USER>(&owner, askToShield);
    VeskDAddMessage<MESSAGE_CHAT_REQUEST_UNSHIELD_USER>(&owner, [](auto& wish) { VeskDGetCtrl<chatCtrl>().unShieldUser(wish.playerId); });
    VeskDAddMessage<MESSAGE_CHAT_SHIELD_USER>(&owner, [](auto& done) {
        VeskDShowMsgTip(i18n("common_text_511", {{"name", done.nickName}}));
    });
    VeskDAddMessage<MESSAGE_CHAT_UNSHIELD_USER>(&owner, [](auto& done) {
        VeskDShowMsgTip(i18n("common_text_513", {{"name", done.nickName}}));
    });
}
