/*
 * Runs one row of the conversation list: it fills the row from the conversation's latest record
 * and lets it slide left to uncover two buttons. initData has to come before any touch, since
 * touches and buttons rely on the record and the shared Owner that it sets. A touch goes through
 * touched to follow while the finger moves and to letGo once the row has been slid, while a tap
 * that was no slide opens the conversation. Owner::current ties the rows together, so that
 * touching one closes the one touched before.
 */
#include "screens/chat/chatPersonalItem.h"

#include "base/constants/mailDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"
#include "screens/chat/chatLine.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/mailCtrl.h"
#include "state/descriptions/vipLocalData.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/widgets/commonHead.h"

static constexpr float maxMoveWidth = 235;  // the room of the two buttons

static chatCoverMgr& covers() { return gChatMgrs().getMgr<chatCoverMgr>(); }

chatPersonalItem::chatPersonalItem(engine::Body body) : baseView(std::move(body)) {
    engine::onTouch(item_, [this](engine::Touch& finger, engine::Phase phase) { return touched(finger, phase); });
    engine::setTouch(item_, engine::Touch::Pass);
    engine::onTap(item_, [this](engine::Touch&) {
        // way_ is cleared only when a touch begins, so a slide that has just ended does not also
        // open the conversation.
        if (way_ == Way::Undecided) openConversation();
    });
    delete_.onClick([this] { deleteConversation(); });
    top_.onClick([this] { setTop(); });
    setOpen(false);
}

void chatPersonalItem::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS>(this, [this](auto& read) {
        if (cover_ && read.key == cover_->key) refreshRedIcon();
    });
    VeskDAddMessage<MESSAGE_CHAT_TRANSLATION_CHANGED>(this, [this](auto& change) {
        if (cover_ && change.place() == cover_->place()) showLastWords();
    });
}

void chatPersonalItem::onEnterOther() {
    VeskdCreateTimer(id(), [this](float) { showTime(); });
}

// --- What it shows

void chatPersonalItem::initData(const ChatRecordRef& cover, Owner& owner) {
    cover_ = cover;
    owner_ = &owner;
    // A row given another conversation may still stand open or be sliding.
    reset(true);
    showHead();
    title_.setText(chatDataParser::getChatMailTitle(*cover));
    showTime();
    showLastWords();
    refreshRedIcon();
    showIsTop();
}

void chatPersonalItem::showTime() {
    if (cover_) time_.setText(VeskDConvertTimeToDate(cover_->date, {.appendPostfix = true}));
}

void chatPersonalItem::showHead() {
    const engine::Value& partner = cover_->customData["playerInfo"];
    if (cover_->chatChannel == gChatChannel::CHATROOM) head_.setHeadSprite("icon_mail_group.png");
    else head_.setHeadSprite(partner.value("iconID", int64_t{1}), partner.value("avatar", ""));
    head_.setTouchEnabled(false);
}

/// In a room also who said them.
void chatPersonalItem::showLastWords() {
    constexpr float contenWidth = 400, gap = 6;
    const bool isRoom = cover_->chatChannel == gChatChannel::CHATROOM;
    vip_.setVisible(isRoom && cover_->isVip);
    name_.setVisible(isRoom && cover_->playerId);  // what happened to a room nobody says
    vip_.setText(vipLocalData::getVipSmallFntChar(cover_->vipLv));
    name_.setText(chatLine::speaker(cover_->name, cover_->kid, contenWidth, name_.style()));
    chatLine::turnAsWritten(content_, *cover_);
    float way = 0;
    // Ties the line's beginning to the title's x, so moving the title in the layout moves this
    // line too.
    const float start = content_.parent()->size().w - VeskDFPosX(title_.position().x, *title_.parent());
    // The words come last and are cut to what is left: a VIP mark of 40 and a name of 150 use 202
    // with their gaps, which leaves 198.
    for (engine::Text* part : {&vip_, &name_, &content_}) {
        if (!part->visible()) continue;
        if (part == &content_) part->setText(VeskDConvertOmissionText(contenWidth - way, chatLine::words(cover_), content_.style()));
        part->setPosition({VeskDFPosX(part->parent()->size().w - start - way, *part), part->position().y});
        way += part->size().w + gap;
    }
}

void chatPersonalItem::refreshRedIcon() {
    const int unread = covers().getNumInfoByKey(cover_->key).newNum;
    badge_.setVisible(unread > 0);
    unread_.setText(std::to_string(unread));
}

void chatPersonalItem::showIsTop() {
    const bool isTop = covers().isSetTop(cover_->key);
    isTop_.setVisible(isTop);
    top_.setFrames(isTop ? "btn_yjyh_zd_qx_02.png" : "btn_yjyh_zd_01.png");
}

// --- Sliding

bool chatPersonalItem::touched(engine::Touch& finger, engine::Phase phase) {
    if (phase == engine::Phase::Began) {
        way_ = Way::Undecided;
        // The row touched before is closed at once, without the slide back.
        if (chatPersonalItem* open = owner_->current.get()) open->reset(true);
        reset(true);  // it may still be on its way back
        owner_->current = this;
    } else if (phase == engine::Phase::Moved) {
        follow(finger);
    } else if (deltaX_ > 0) {
        letGo();
    }
    return true;
}

void chatPersonalItem::follow(engine::Touch& finger) {
    constexpr float decides = 16;
    const engine::Vec2 moved = finger.point - finger.start;
    if (way_ == Way::Undecided) {
        const bool across = std::abs(moved.x) >= decides, upwards = std::abs(moved.y) >= decides;
        // Both short of 16 or both past it decides nothing: 10 across and 20 up is upwards, 20 and
        // 5 is across, 20 and 18 stays open.
        if (across == upwards) return;
        way_ = across ? Way::Across : Way::Upwards;
        if (across) finger.capture(item_);
    }
    // Leftwards only: 300 to the left stops at 235, and a move to the right stays at 0.
    if (way_ == Way::Across) slideTo(std::clamp(-moved.x, 0.f, maxMoveWidth));
}

void chatPersonalItem::slideTo(float deltaX) {
    deltaX_ = deltaX;
    item_.setPosition({home_ - deltaX, item_.position().y});
}

/// Opens wholly, or closes again.
void chatPersonalItem::letGo() {
    // A third of 235 is about 78: let go at 70 it closes, at 100 it opens and has 135 still to go.
    if (deltaX_ < maxMoveWidth / 3) {
        reset();
        owner_->current = nullptr;
        return;
    }
    doEaseMove(deltaX_ - maxMoveWidth);
    deltaX_ = maxMoveWidth;
    setOpen(true);
}

void chatPersonalItem::reset(bool ignoreAnim) {
    setOpen(false);
    if (ignoreAnim) {
        // deltaX_ may be 0 already while an earlier slide back is running, so the item is stopped
        // and placed whatever deltaX_ says.
        item_.stopActions();
        slideTo(0);
    } else if (deltaX_ > 0) {
        doEaseMove(std::exchange(deltaX_, 0));
    }
}

/// A little too far, and back.
void chatPersonalItem::doEaseMove(float dx) {
    constexpr float beyond = 25, speed = 1000;
    item_.stopActions();
    // Without this a row already in place would still swing out by 25 and back.
    if (dx == 0) return;
    const float over = std::copysign(beyond, dx);
    // For 135 to the left: 160 left in 0.16 seconds, then 25 back in 0.025.
    item_.run(engine::sequence({engine::moveBy(std::abs(dx + over) / speed, {dx + over, 0}), engine::moveBy(beyond / speed, {-over, 0})}));
}

// The buttons work only while the row stands open; during a drag they are off as well.
void chatPersonalItem::setOpen(bool open) {
    delete_.setEnabled(open);
    top_.setEnabled(open);
    engine::setOverlaps(item_, open);  // it stands beyond the screen's edge then
}

// --- What one may do with it

void chatPersonalItem::openConversation() {
    VeskDPlaySound();
    const ChatChannelInfo info = chatFunctions::getConversation(*cover_);
    // Hidden at once; refreshRedIcon sets it by the real count when the mail is reported read.
    badge_.setVisible(false);
    reset();
    owner_->openConversation(info);
    gChatMgrs().getMgr<chatSendMgr>().requestHistory({info});
    // The main screen's box for private talk answers this by loading the store's current
    // conversation.
    VeskDSendMessage(MESSAGE_CHAT_CHANGE_CHAT_CHANEL{cover_->chatChannel});
}

void chatPersonalItem::deleteConversation() {
    VeskDPlaySound();
    reset(true);
    // The row itself stays as it is, and just the request goes out: rooms by their target, other
    // talks by their key.
    if (cover_->chatChannel == gChatChannel::CHATROOM) VeskDGetCtrl<chatroomCtrl>().reqChatRoomDelCover({cover_->target});
    else VeskDGetCtrl<mailCtrl>().removeMailList(gMailSetType::CHAT, cover_->key);
}

void chatPersonalItem::setTop() {
    VeskDPlaySound();
    reset(true);
    // Asked anew at each tap, which makes the button a toggle; the pin's look is renewed in
    // initData.
    const bool isRoom = cover_->chatChannel == gChatChannel::CHATROOM, isTop = covers().isSetTop(cover_->key);
    auto& rooms = VeskDGetCtrl<chatroomCtrl>();
    auto& mails = VeskDGetCtrl<mailCtrl>();
    if (isTop) isRoom ? rooms.reqCancelChatTop(cover_->target) : mails.reqCancelChatTop(cover_->key);
    else isRoom ? rooms.reqSetChatTop(cover_->target) : mails.reqSetChatTop(cover_->key);
}
