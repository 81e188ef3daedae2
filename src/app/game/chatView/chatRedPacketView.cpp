/*
 * Shows one channel's red packets in a scrolling list. Opening it from a record leads to init,
 * which empties the cached rows, points the list at the place and requests rows. Leaving it asks
 * for the channel's unread information anew.
 */
#include "app/game/chatView/chatRedPacketView.h"

#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/chatView/chatMgr/chatUnReadMgr.h"
#include "app/game/chatView/chatScrollView.h"
#include "app/game/chatView/commonChatBg.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"

REGISTER_VIEW(chatRedPacketView)

chatRedPacketView::chatRedPacketView() : basePanel("chatRedPacketView") { widget<commonChatBg>("CCS_commonChatBg_node"); }

void chatRedPacketView::open(const engine::Value& record) {
    init({record.value("chatChannel", gChatChannel::KINGDOM), gChatSet::RED_PACKET});
}

void chatRedPacketView::init(const ChatPlace& place) {
    place_ = place;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_chat").setTitle(i18n("common_text_4097"));
    gChatMgrs().getMgr<chatDataMgr>().cleanData(place);  // others may have emptied what it knew
    list_.initWithChatChannel({place});
    // Comes after initWithChatChannel, which tells the list whose rows to request.
    list_.requestMore();
}

void chatRedPacketView::onExitPanel() {
    basePanel::onExitPanel();
    gChatMgrs().getMgr<chatUnReadMgr>().reqUnReadInfo(place_.chatChannel);
}

void chatRedPacketView::fitToScreen() {
    constexpr float titleBar = 90;
    // A screen 1000 high leaves the list 910.
    list_.resizeContentSize({list_.node().size().w, engine::screenSize().h - titleBar});
}
