/*
 * Builds and places what message rows share: the head, the name, the bubble, the status sign and a
 * panel over the whole row that takes the taps. A derived box calls keep first, then fills its
 * bubble, and only then calls showName, layOut and showStatus, since the places depend on the
 * record and on the bubble's size. Taps are sorted by their point and end in onAvatar or onBubble.
 */
#include "screens/chat/legacyRows/chatMessageBox.h"

#include "base/gameMessageManager.h"
#include "base/text/format.h"
#include "engine/input/touch.h"
#include "screens/chat/legacyRows/playerNameBox.h"
#include "screens/chat/rows/chatStatusNode.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/sound.h"

using engine::Size, engine::Vec2;

chatMessageBox::chatMessageBox(engine::Ref<playerBubble> bubble)
    : avatar_(add(engine::create<playerAvatarBox>(), 1)),
      ChatPanel_(add(engine::create<engine::Node>())),
      bubble_(add(std::move(bubble), 1)),
      name_(add(engine::create<playerNameBox>(), 1)),
      status_(add(engine::create<chatStatusNode>(), 2)) {
    ChatPanel_.name = "ChatPanel";
    ChatPanel_.setAnchor({0, 0});
    // The panel answers taps for the whole row, so the head's own button, which would ask for the
    // lord's info, is switched off.
    avatar_.setBtnTouchEnabled(false);
    // layOut reckons each part's lower left corner, which needs this anchor.
    for (engine::Node* part : std::initializer_list<engine::Node*>{&avatar_, &bubble_, &name_}) part->setAnchor({0, 0});
    engine::onTap(ChatPanel_, [this](engine::Touch& touch) { tapped(touch.point); });
    engine::setTouch(ChatPanel_, engine::Touch::Pass);
    status_.setHandle([this] {
        VeskDPlaySound();
        gChatMgrs().getMgr<chatSendMgr>().handleNodeStatusClick(itemData_);
    });
}

// --- Places

void chatMessageBox::showName() {
    const ChatRecord& it = *itemData_;
    name_.initWithData({formatPlayerName(it.alliance, it.nickName), it.isVip, it.isGM, it.vipLv, it.kid});
}

void chatMessageBox::layOut(bool isCrowned) {
    constexpr float lowest = 105, crownBand = 50, bubbleBelow = 35;
    const float band = isCrowned ? crownBand : 0;
    // A bubble 60 high needs 60 + 35 = 95, so the row gets the least height, 105. With a crown it
    // is 60 + 35 + 50 = 145.
    setSize({rowWidth, std::max(lowest, bubble_.size().h + bubbleBelow + band)});
    ChatPanel_.setSize(size());
    const int align = itemData_->align;
    // With any other alignment the row has its size, but the parts stay where they were.
    if (align != 0 && align != 1) return;
    struct Place {
        engine::Node& part;
        float aside, below;
    };
    for (const auto& [part, aside, below] : {Place{avatar_, 10, 5}, Place{bubble_, 110, bubbleBelow}, Place{name_, 135, 10}})
        part.setPosition({align ? rowWidth - aside - part.size().w : aside, size().h - below - part.size().h - band});
}

Vec2 chatMessageBox::besideBubble(float away, float below) const {
    constexpr float bubbleAside = 110;
    // With a bubble 200 wide and `away` at 30, x is 340, or 600 - 340 = 260 in a mirrored row.
    const float x = bubbleAside + bubble_.size().w + away;
    return {itemData_->align == 0 ? x : rowWidth - x, size().h - below};
}

void chatMessageBox::showStatus(int netStatus, Vec2 at) {
    status_.setNetStaus(netStatus);
    // The sign tells only of the net status; chatNormalBox marks unread messages with a dot of its
    // own.
    status_.setReadStatus(gChatReadStatus::normal);
    status_.setPosition(at - Vec2(status_.size().w, status_.size().h) / 2.f);
}

// --- Taps

void chatMessageBox::tapped(Vec2 world) {
    // Until keep has been called there is no record that a tap could refer to.
    if (!itemData_) return;
    // The head is asked first, so a point that lies in both counts as the head.
    if (avatar_.getIsTouchPointInPlayer(world)) onAvatar();
    else if (bubble_.getIsTouchPointInPlayer(world)) onBubble();
}

bool chatMessageBox::isOwn() const { return chatFunctions::getIsPlayerSelf(itemData_->playerId); }
void chatMessageBox::showMenu() { VeskDSendMessage(MESSAGE_CHAT_SHOW_CHAT_MENU{itemData_, &ChatPanel_}); }
