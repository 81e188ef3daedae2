#include "app/game/chatView/newConversations.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/playerFacts.h"
#include "app/common/helpers/sound.h"
#include "app/constdef/chatConst.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/game/chatView/chatMgr/chatFunctions.h"
#include "app/records/scenes.h"
#include "app/text/i18n.h"
#include "state/alliance/allianceMgr.h"

void openFriendsToChat() {
    VeskDPlaySound();
    if (VeskDGetCastleLv() >= CASTLE_LV6_LIMITED) return (void)VeskDOpenPanel("friendView");
    VeskDShowMsgTip(i18n("overview_text_01", {{"build", i18n("buildDes_name_101")}, {"lv", CASTLE_LV6_LIMITED}}));
}

void chooseRoomMembers() {
    VeskDPlaySound();
    if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return VeskDSendMessage(MESSAGE_CHAT_OPEN_UI_ALLIANCE{"From MAIL"});
    const Uid own = chatFunctions::getSelfId();
    VeskDOpenPanel("chatRoomSelPlayers", {{"selPlayerOpType", chatConst::selPlayerOpType::selPlayerCreateChatRoom},
                                          {"members", engine::Value::list({engine::Value(own)})},
                                          {"owner", own}});
}
