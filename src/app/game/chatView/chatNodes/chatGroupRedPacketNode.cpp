/*
 * Handles the chat row for a red packet or drop box, from its size to the tap. A tap passes
 * several checks that may end it, and then asks the server about the packet. What the answer needs
 * to know is noted in chatRedPacketMgr before the request goes out.
 */
#include "app/game/chatView/chatNodes/chatGroupRedPacketNode.h"

#include "app/common/helpers/activities/clientEventMgr.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/playerFacts.h"
#include "app/common/helpers/sound.h"
#include "app/common/text/i18n.h"
#include "app/constdef/activityDef.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/chatView/chatMgr/chatFunctions.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/chatView/chatMgr/chatRedPacketMgr.h"
#include "app/game/chatView/chatNodes/chatNodeFactory.h"
#include "app/game/chatView/chatNodes/chatRedPacketNode.h"
#include "state/chat/redenvelopesCtrl.h"
#include "state/player/constantRead.h"
#include "state/worldmap/worldMapDefine.h"

static const chatNodeClass packetRow = chatNodeClass::of<chatGroupRedPacketNode>({gChatNodeType::group_red_packet});

engine::Size chatGroupRedPacketNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatRedPacketNode::measureSize(data));
}

/// Why a drop box that he hasn't claimed stays closed for the player, as a text's key; null: it doesn't.
static const char* whyBoxStaysClosed() {
    // The first reason that applies wins: closed activity, low castle, then the day's limit. With
    // a limit of 5, a fifth box today still opens and a sixth doesn't.
    if (!clientEventMgr::judgeIsOpen(gActivityTimeActivityID::DROP_BOX_ACTIVITY)) return "treasureChest_text_12";
    if (VeskDGetCastleLv() < CASTLE_LV6_LIMITED) return "treasureChest_text_20";
    const int64_t most = constantRead::getConstValue("TREASURECHEAT_DAILY_USE_MAX");
    return VeskDGetCtrl<dropBoxCtrl>().getToDayReceiveCount() >= most ? "treasureChest_text_25" : nullptr;
}

void chatGroupRedPacketNode::onClickHandler() {
    VeskDPlaySound();
    if (worldMapDefine::inInCrossWar()) return (void)VeskDShowMsgTip(i18n("common_text_4479"));
    if (!data()->redPacketInfo) return;
    const RedPacket& packet = *data()->redPacketInfo;
    const bool isBox = packet.redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY,
               isClaimed = chatRedPacketNode::getIsClaimed(*data());
    // A claimed box skips these reasons, because its tap leads to the list of shares and opens
    // nothing new.
    if (const char* reason = isBox && !isClaimed ? whyBoxStaysClosed() : nullptr) return (void)VeskDShowMsgTip(i18n(reason));
    VeskDShowLoading();
    chatRedPacketMgr& packets = gChatMgrs().getMgr<chatRedPacketMgr>();
    // Set on each box request, true or false, so an earlier wish to see the list doesn't carry
    // over.
    if (isBox) packets.setIsReqViewDropBox(isClaimed);
    else packets.setReqChatMessage(data());
    VeskDGetCtrl<redenvelopesCtrl>().sendCheck(chatFunctions::getSelfId(), packet.RID);
}
