/*
 * Drives the chat ticker on the main screen, where three boxes share a container that slides to
 * bring one into view. A touch on the button is read either as a swipe, which changes, stores and
 * logs the channel, or as a tap, which opens the chat panel. curChannel_ holds the channel of the
 * page in view, and the marker and the box that is asked for its message follow from it. The boxes
 * load their channels in initWithData, which the constructor doesn't call.
 */
#include "screens/chat/chatMainUIView.h"

#include "base/constants/gameDefines.h"
#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/mainCity.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/chat/chatMainUIViewBox.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/djCtrl.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatMainUIView)

namespace {
struct Page {
    int channel;
    const char *box, *frame;
};
// The order counts: a page's index times 640 is how far the boxes slide to show it.
constexpr Page pages[] = {
    {gChatChannel::KINGDOM, "CCS_chatMainUIViewBox_Kingdom", "img_chatR"},
    {gChatChannel::ALLIANCE, "CCS_chatMainUIViewBox_Alliance", "img_chatC"},
    {gChatChannel::MAIL, "CCS_chatMainUIViewBox_Personal", "img_chatL"},
};
/// Null for channels that the ticker doesn't show.
const Page* pageOf(int channel) {
    // A team's talk shares the alliance's box, and a chatroom's the mail box.
    if (channel == gChatChannel::TEAM) channel = gChatChannel::ALLIANCE;
    if (channel == gChatChannel::CHATROOM) channel = gChatChannel::MAIL;
    const auto found = std::ranges::find(pages, channel, &Page::channel);
    return found == std::end(pages) ? nullptr : found;
}
/// For analytics.
const char* wordFor(int channel) {
    return channel == gChatChannel::ALLIANCE   ? "alliance"
           : channel == gChatChannel::MAIL     ? "mail"
           : channel == gChatChannel::CHATROOM ? "chatroom"
                                               : "kingdom";
}
}  // namespace

chatMainUIView::chatMainUIView(engine::Body body) : baseView(furnished(std::move(body), "chatMainUIView")) {
    engine::observeTouch(child<engine::Button>("Button_chat"),
                         [this](engine::Touch& finger, engine::Phase phase) { OnChatClick(finger, phase); });
    updatePersonalRedIcon();
    // MoveToChannel returns early when the stored channel is the kingdom, which curChannel_
    // already holds, so the marker is placed here first.
    udpateImgState();
    MoveToChannel(gChatMgrs().getMgr<chatDataMgr>().getGChatChannel(), false);
}

void chatMainUIView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_GO_TO_CHANNEL>(this, [this](auto& to) { MoveToChannel(to.channel, false); });
    VeskDAddMessage<MESSAGE_CHAT_DJ_INFO_UPDATE>(this, [this](auto&) { upateDJInfo(); });
    VeskDAddMessage<MESSAGE_MAIL_UI_GET_COVER_BACK, MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS>(this,
                                                                                           [this](auto&) { updatePersonalRedIcon(); });
}

void chatMainUIView::initWithData() {
    for (const Page& page : pages) widget<chatMainUIViewBox>(page.box).initWithData(page.channel);
}

// curChannel_ starts as KINGDOM and is otherwise set from a page's own channel, so pageOf finds a
// page here.
chatMainUIViewBox& chatMainUIView::shownBox() { return widget<chatMainUIViewBox>(pageOf(curChannel_)->box); }

void chatMainUIView::OnChatClick(const engine::Touch& finger, engine::Phase phase) {
    constexpr float slop = 4 * TOUCH_MOVED_ERROR_VALUE;
    const float way = finger.point.x - finger.start.x;
    // The last side reached beyond the slop counts: a finger that comes back near its start still
    // swipes, and one that crosses to the other side turns the swipe round.
    if (phase == engine::Phase::Moved && std::abs(way) > slop) swipe_ = way > 0 ? 1 : -1;
    if (phase == engine::Phase::Moved) return;
    // Cleared on every phase but Moved, so a cancelled touch leaves nothing for the next.
    const int swipe = std::exchange(swipe_, 0);
    if (phase != engine::Phase::Ended) return;
    VeskDPlaySound("uicontrol", 17);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE{});
    // One step at a time, held at the two ends; it needs the three channels to be numbered in a
    // row.
    if (swipe) changeToChannel(std::clamp(curChannel_ + VeskDFSign(swipe), gChatChannel::KINGDOM, gChatChannel::MAIL));
    else openChat();
}

/// Where he was last; but instead of another conversation the one whose message is shown.
void chatMainUIView::openChat() {
    chatDataMgr& store = gChatMgrs().getMgr<chatDataMgr>();
    const ChatRecordRef line = curChannel_ == gChatChannel::MAIL ? shownBox().getShown() : nullptr;
    const auto& last = store.getChatChannelInfo();
    // A plain opening will do unless the mail box shows a message from a conversation other than
    // the stored one.
    if (!line || !last || last->key.empty() || last->key == line->key) return void(VeskDOpenPanel("chatView"));
    const ChatChannelInfo talk = chatFunctions::getConversation(*line);
    store.setGChatChannel(talk.chatChannel);
    store.setChatChannelInfo(talk);
    VeskDOpenPanel("chatView");
    gChatMgrs().getMgr<chatSendMgr>().requestHistory({talk});
}

/// The chat opens there from now on, also on the player's other devices.
void chatMainUIView::changeToChannel(int chatChannel) {
    MoveToChannel(chatChannel);
    chatDataMgr& store = gChatMgrs().getMgr<chatDataMgr>();
    // Asked after the move, so the new box answers; it may say TEAM or CHATROOM, which its page
    // stands for too.
    const int channel = chatChannel == gChatChannel::KINGDOM ? chatChannel : shownBox().getChatChannel();
    store.setGChatChannel(channel);
    store.saveGChatChannel();
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_chat_channel, {{"channel", wordFor(channel)}});
    if (curChannel_ == gChatChannel::ALLIANCE && !VeskDGetCtrl<allianceMgr>().hasJoinAlliance(true)) VeskDOpenPanel("chatView");
}

/// Channels without a box change nothing.
void chatMainUIView::MoveToChannel(int targetChannel, bool bAnimate) {
    const Page* page = pageOf(targetChannel);
    // TEAM and ALLIANCE share a page, so going from one to the other does nothing.
    if (!page || page->channel == curChannel_) return;
    curChannel_ = page->channel;
    // Reckoned from the first place and not from the present one, so a slide cut short adds no
    // error: ALLIANCE is 640 away, MAIL 1280.
    const engine::Vec2 place = firstPlace_ + engine::Vec2{VeskDFSign(640.f * float(page - pages)), 0};
    // A slide still running would go on pulling the boxes to its old goal.
    boxes_.stopActions();
    if (bAnimate) boxes_.run(engine::moveTo(0.3f, place));
    else boxes_.setPosition(place);
    udpateImgState();
    updatePersonalRedIcon();
}

void chatMainUIView::udpateImgState() {
    if (const engine::Node* frame = node().find(pageOf(curChannel_)->frame)) current_.setPosition(frame->position());
    initStyle();
}

void chatMainUIView::initStyle() {
    if (GLOBAL_MAINUI_STYLE != gMainUIStype::HALLOWEEN) return;
    for (const Page& page : pages)
        if (auto* frame = node().find<engine::Image>(page.frame)) {
            frame->setFrame("btn_ZJM_dhk_wxz_wsj.png");
            frame->setFlip(page.channel == gChatChannel::MAIL, false);
        }
    current_.setFrame("btn_ZJM_dhk_xz_wsj.png");
    // This flip depends on the channel in view, so the style is applied again whenever the channel
    // changes.
    current_.setFlip(curChannel_ != gChatChannel::KINGDOM, false);
}

void chatMainUIView::upateDJInfo() { icon_.setFrame(VeskDGetCtrl<djCtrl>().isListen() ? "icon_chat_bugle1.png" : "icon_main_message.png"); }

void chatMainUIView::updatePersonalRedIcon() { redPoint_.setVisible(gChatMgrs().getMgr<chatCoverMgr>().getTotalNewNum() > 0); }
