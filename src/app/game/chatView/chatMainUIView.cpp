/*
 * Shows a strip of three one-line chat boxes, one page per channel, and lets the player swipe
 * between them or tap to open the chat. OnChatClick tells a swipe from a tap, changeToChannel
 * stores and logs the new channel, and MoveToChannel shifts the strip and the marker. A message
 * can move the strip too, but then the channel isn't stored here.
 */
#include "app/game/chatView/chatMainUIView.h"

#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/phone/userSDKManager.h"
#include "app/constdef/SDKDef.h"
#include "app/game/chatView/chatMainUIViewBox.h"
#include "app/game/viewClass.h"
#include "app/records/chat.h"
#include "app/records/mainCity.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/chatCtrl.h"

REGISTER_VIEW(chatMainUIView)

namespace {
struct Page {
    int channel;
    const char *box, *frame, *word;
};
// The order is the strip's order: MoveToChannel takes an entry's index as its page number.
constexpr Page pages[] = {
    {gChatChannel::KINGDOM, "CCS_chatMainUIViewBox_Kingdom", "img_chatR", "kingdom"},
    {gChatChannel::ALLIANCE, "CCS_chatMainUIViewBox_Alliance", "img_chatC", "alliance"},
    {gChatChannel::MAIL, "CCS_chatMainUIViewBox_Personal", "img_chatL", "mail"},
};
const Page* pageOf(int channel) {
    if (channel == gChatChannel::TEAM) channel = gChatChannel::ALLIANCE;
    if (channel == gChatChannel::CHATROOM) channel = gChatChannel::MAIL;
    const auto found = std::ranges::find(pages, channel, &Page::channel);
    return found == std::end(pages) ? nullptr : found;
}
}  // namespace

chatMainUIView::chatMainUIView(engine::Body body) : baseView(furnished(std::move(body), "chatMainUIView")) {
    engine::observeTouch(child<engine::Button>("Button_chat"),
                         [this](engine::Touch& finger, engine::Phase phase) { OnChatClick(finger, phase); });
    MoveToChannel(VeskDGetCtrl<chatCtrl>().getChatChannel(), false);
}

void chatMainUIView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_GO_TO_CHANNEL>(this, [this](auto& to) { MoveToChannel(to.channel, false); });
}

void chatMainUIView::initWithData() {
    for (const Page& page : pages) widget<chatMainUIViewBox>(page.box).initWithData(page.channel);
}

void chatMainUIView::OnChatClick(const engine::Touch& finger, engine::Phase phase) {
    constexpr float slop = 4 * TOUCH_MOVED_ERROR_VALUE;
    const float way = finger.point.x - finger.start.x;
    if (phase == engine::Phase::Moved && std::abs(way) > slop) swipe_ = way > 0 ? 1 : -1;
    if (phase == engine::Phase::Moved) return;
    // The direction is kept until a phase other than Moved arrives and is cleared there, so a
    // touch that doesn't end normally leaves no swipe for the next one.
    const int swipe = std::exchange(swipe_, 0);
    if (phase != engine::Phase::Ended) return;
    VeskDPlaySound();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE{});
    // At either end the clamp holds, and a further swipe selects the same channel again.
    if (swipe) changeToChannel(std::clamp(curChannel_ + VeskDFSign(swipe), gChatChannel::KINGDOM, gChatChannel::MAIL));
    else VeskDOpenPanel("chatView");
}

// The channel must have a page, because its word is read for the log without a check.
void chatMainUIView::changeToChannel(int chatChannel) {
    MoveToChannel(chatChannel);
    VeskDGetCtrl<chatCtrl>().setChatChannel(chatChannel);
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_chat_channel, {{"channel", pageOf(chatChannel)->word}});
    if (chatChannel == gChatChannel::ALLIANCE && !VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) VeskDOpenPanel("chatView");
}

/// Channels without a box change nothing.
void chatMainUIView::MoveToChannel(int targetChannel, bool bAnimate) {
    const Page* page = pageOf(targetChannel);
    if (!page) return;
    // TEAM and CHATROOM are kept as ALLIANCE and MAIL, so the next swipe counts from a page on the
    // strip.
    curChannel_ = page->channel;
    // ALLIANCE has index 1 and so lies 640 from the first place, MAIL 1280.
    const engine::Vec2 place = firstPlace_ + engine::Vec2{VeskDFSign(640.f * float(page - pages)), 0};
    // A slide still running would otherwise carry on over the new place.
    boxes_.stopActions();
    if (bAnimate) boxes_.run(engine::moveTo(0.3f, place));
    else boxes_.setPosition(place);
    if (const engine::Node* frame = node().find(page->frame)) current_.setPosition(frame->position());
}
