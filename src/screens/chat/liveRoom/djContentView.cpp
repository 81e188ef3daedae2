#include "screens/chat/liveRoom/djContentView.h"

#include "engine/action/action.h"
#include "screens/chat/chatView.h"
#include "screens/chat/liveRoom/djBottomView.h"
#include "screens/chat/liveRoom/djHead.h"
#include "screens/chat/liveRoom/djScrollView.h"
#include "ui/viewClass.h"

REGISTER_VIEW(djContentView)

djContentView::djContentView(engine::Body body) : baseView(furnished(std::move(body), "djContentView")) {
    bottomViewNode.setViewType("chatView");
}

void djContentView::fitToScreen() {
    constexpr float aboveHead = 153;
    const float height = engine::screenSize().h;
    node().setSize({node().size().w, height});
    panel_.setSize({node().size().w, height - aboveHead});
    head_.node().setPosition({head_.node().position().x, height - aboveHead});
    fitHead();
}

/// Where little is left between head and bar, two lines of the talk are worth more than the anchor's points.
void djContentView::fitHead() {
    constexpr float openHead = 180, bar = 124, twoLines = 90;
    head_.fold(covered_ > 0 && panel_.size().h - covered_ - openHead - bar < twoLines);
}

void djContentView::init(int chatChannel, chatView& window) {
    chatChannel_ = chatChannel;
    chatDelegate_ = &window;
    updateView();
    isInit_ = true;
}

void djContentView::enterRoom() { list_.enterRoom(); }

void djContentView::updateView() {
    bottomViewNode.initData(gChatDJShowType::CHAT_VIEW);
    bottomViewNode.setChatDelegate(*chatDelegate_);
    head_.initData(0, gChatDJShowType::CHAT_VIEW);
    list_.initWithChatChannel({{chatChannel_, gChatSet::TOTAL, "1"}}, gChatDJShowType::CHAT_VIEW, head_);
}

void djContentView::initInputView(int chatInputType) { bottomViewNode.setChatInputType(chatInputType); }

void djContentView::onOffsetUI(float duration, float offsetY) {
    constexpr float barSeconds = 0.25f;
    covered_ = offsetY;
    fitHead();
    engine::Node& bar = bottomViewNode.node();
    bar.stopActions();
    bar.run(engine::moveTo(barSeconds, {bar.position().x, offsetY}));
    list_.raise(offsetY, duration);
}
