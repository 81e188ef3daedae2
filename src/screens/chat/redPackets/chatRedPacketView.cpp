#include "app/game/chatView/chatRedPacketView.h"

#include "app/common/helpers/timers.h"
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
    const auto* unread = gChatMgrs().getMgr<chatUnReadMgr>().getUnReadInfo(place.chatChannel);
    waiting_ = unread ? unread->redPacket : 0;
    gChatMgrs().getMgr<chatDataMgr>().cleanData(place);  // others may have emptied what it knew
    list_.onScrollUpdateFirst([this] { seekWaiting(); });
    list_.initWithChatChannel({place});
    list_.requestMore();
}

void chatRedPacketView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_ADD_MESSAGE>(this, [this](auto& news) {
        if (news.place() == place_)
            VeskDDelayCallOnce(
                id(), "seek", [this] { seekWaiting(); }, 0);  // once the list has them
    });
}

/// Older pages come until it is there.
void chatRedPacketView::seekWaiting() {
    if (!waiting_ || gChatMgrs().getMgr<chatDataMgr>().getData(place_).empty()) return;
    if (list_.navigateToChatId(waiting_)) waiting_ = 0;
    else if (list_.isScrollUpdatedFirst() && list_.hasMore()) list_.requestMore();
}

void chatRedPacketView::onExitPanel() {
    basePanel::onExitPanel();
    gChatMgrs().getMgr<chatUnReadMgr>().reqUnReadInfo(place_.chatChannel);
}

void chatRedPacketView::fitToScreen() {
    constexpr float titleBar = 90;
    list_.resizeContentSize({list_.node().size().w, engine::screenSize().h - titleBar});
}
