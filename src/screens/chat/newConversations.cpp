#include "screens/chat/newConversations.h"

#include "base/constants/chatConst.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"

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
