#include "screens/chat/redPackets/chatRedPacketView.h"

#include "base/text/i18n.h"
#include "screens/chat/chatScrollView.h"
#include "screens/chat/commonChatBg.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatUnReadMgr.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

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
