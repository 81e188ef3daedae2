#include "screens/chat/liveRoom/djScrollView.h"

#include <algorithm>
#include <ranges>

#include "base/constants/wholeDefineInterface.h"
#include "screens/chat/commonChatBg.h"
#include "screens/chat/liveRoom/djHead.h"
#include "state/chat/djCtrl.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"

REGISTER_VIEW(djScrollView)

using engine::ScrollView;

static constexpr float underGift = 10;  // the air below a line, which the lowest doesn't need

static chatDataMgr& liveStore() { return gChatMgrs().getMgr<chatDataMgr>(); }

djScrollView::djScrollView(engine::Body body)
    : chatScrollView(furnished(std::move(body), "djScrollView"),
                     {.newestRange = 100, .jumpSeconds = 0.2f, .hasHistory = false, .followsSender = false}) {
    followTheme(quiet_);
    veil_ = &child<engine::Panel>("Panel_veil");
}

void djScrollView::onMessageListener() {
    chatScrollView::onMessageListener();
    VeskDAddMessage<MESSAGE_CHAT_DJ_HEAD_UPDATE>(this, [this](auto&) {
        if (!headNode_) return;
        initScrollSize();
        updateScrollView();
    });
    VeskDAddMessage<MESSAGE_CHAT_DJ_SCROLL_RELOAD>(this, [this](auto&) {
        if (!isShown()) return;
        chatScrollView::initWithChatChannel(channel());
    });
}

void djScrollView::onEnterOther() {
    chatScrollView::onEnterOther();
    if (isShown()) updateGiftMsgScrollView();
}

void djScrollView::initWithChatChannel(const ChatChannelInfo& channel, int showType, const djHead& headNode) {
    showType_ = showType;
    headNode_ = &headNode;
    initScrollSize();
    chatScrollView::initWithChatChannel(channel);
    for (bool isLong = true; isLong;) isLong = trim();  // nobody has looked for a whole evening
    updateGiftMsgScrollView();
}

void djScrollView::enterRoom() {
    const auto enter = [this] {
        entering_.ask([] { VeskDGetCtrl<djCtrl>().checkAndSendPrivilegeDebut(); },
                      [this](bool accepted) {
                          isInRoom_ |= accepted;
                          scrollView.content().setVisible(isInRoom_);  // where he can't enter he hears nobody
                          rowsShown();
                      });
    };
    VeskDAskForPage(scrollView, enter, !isInRoom_);
}

void djScrollView::fitToScreen() {
    if (!headNode_) return;
    initScrollSize();
    updateGiftMsgScrollView();
}

/// The room between header and bar, less the lane.
void djScrollView::initScrollSize() {
    constexpr float aroundInChat = 415, aroundInStudio = 355, width = 640;
    const float around = showType_ == gChatDJShowType::DJ_VIEW ? aroundInStudio : aroundInChat;
    const float height = engine::screenSize().h - around - headNode_->getSingleHeight();
    resizeContentSize({width, height});
    edge_.setPosition({edge_.position().x, height - 2});
    constexpr float picture = 200, lowest = 140;  // how far it reaches above the middle of its words, and how low these may stand
    const bool hasPicture = height - picture > lowest;
    quiet_.setPosition({width / 2, hasPicture ? std::min(height / 2, height - picture) : height / 2});
    child("Image_quiet").setVisible(hasPicture);
}

// --- What comes

/// Lines and gifts.
bool djScrollView::hears(const ChatPlace& place) const {
    return isShown() && place.chatChannel == channel().chatChannel && place.chatSet == channel().chatSet;
}

/// One was refused, or the theme is another.
void djScrollView::rowsChanged(const ChatPlace& place) {
    if (place.key == channel().key) updateScrollView();
    else updateGiftMsgScrollView();
}

void djScrollView::messagesCame(const MESSAGE_CHAT_ADD_MESSAGE& news) {
    updateKey_ = news.key;
    if (news.key == channel().key) {
        chatScrollView::messagesCame(news);
        const bool isLonger = scrollView.count() > std::ssize(liveStore().getData(channel()));  // the other screen's list dropped some
        if (trim() || isLonger) updateScrollView();
        return;
    }
    if (!news.chatData.isHistoryMsg && scrollView.offset().y < -100) countNews(int(news.chatData.data.size()));
    updateGiftMsgScrollView();
    VeskDCloseLoading(nullptr, gShowLoadingMark::chat);
}

void djScrollView::rowsShown() {
    quiet_.setVisible(isInRoom_ && !scrollView.count());
    updateGiftMsgScrollView();
}

/// The oldest lines go, sooner while nobody reads them.
bool djScrollView::trim() {
    constexpr float nearNewest = 10000;
    const size_t lines = liveStore().getData(channel()).size();
    const size_t spare = -scrollView.offset().y < nearNewest && lines > 1500 ? 1000 : lines > 2000 ? 1500 : 0;
    liveStore().trim(channel(), spare);
    return spare > 0;
}

/// The lane is as high as the lines that it shows whole, from its oldest or its newest, and stands in the middle of its room.
void djScrollView::fitLane(bool showsNewest) {
    constexpr float room = 128, aboveTalk = 12;
    const auto fitting = [](auto&& lines) {
        float height = -underGift;
        for (const auto& line : lines) {
            if (height + line->size().h > room) break;
            height += line->size().h;
        }
        return height > 0 ? height : room;
    };
    const float height = showsNewest ? fitting(itemsGiftNodes_) : fitting(itemsGiftNodes_ | std::views::reverse);
    gifts_.setSize({gifts_.size().w, height});
    gifts_.setPosition({gifts_.position().x, scrollView.size().h + aboveTalk + (room - height) / 2});
}

/// The newest stands at the bottom, and slides into view when it has just come; else the lane rests at its oldest.
void djScrollView::updateGiftMsgScrollView() {
    constexpr size_t giftMsgNum = 5;
    constexpr float seconds = 0.3f;
    ChatPlace place = channel();
    place.key = std::to_string(gChatDjMTypeToKey(gChatTypeDef::chat_content_dj_gift));
    const chatDataMgr::List& gifts = liveStore().getData(place);
    edge_.setVisible(!gifts.empty());
    veil_->setVisible(!gifts.empty() || (isInRoom_ && scrollView.count()));
    for (const auto& node : std::exchange(itemsGiftNodes_, {})) giftTableSpare_.add(node, gChatNodeType::dj_text);
    float y = -underGift;
    for (size_t i = 0; i < std::min(gifts.size(), giftMsgNum); ++i) {
        const auto [node, isNew] = chatNodeFactory::getNode(gifts[i]->nodeType, &giftTableSpare_);
        if (isNew) gifts_.content().add(node);
        node->init(gifts[i]);
        node->setPosition({0, y});
        y += node->size().h;
        itemsGiftNodes_.push_back(node);
    }
    if (!gifts_.isDragged()) gifts_.stopScrolling();  // else it would come to rest between two rows
    const bool isNews = updateKey_ == place.key;
    fitLane(isNews);
    gifts_.setContentSize({gifts_.size().w, y}, ScrollView::Hold::Start);
    if (isNews) gifts_.scrollTo(ScrollView::Edge::Bottom, seconds);
}
