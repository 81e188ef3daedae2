/*
 * Fills a scrolling list with the quick messages and passes a tapped one to the chat delegate.
 * Opening leads to initData, which makes the rows once and returns to the top each time. The
 * delegate has to be set through init first; until then taps on rows and beside them send and
 * close nothing.
 */
#include "screens/chat/input/chatSelectBottomView.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "screens/chat/input/chatDelegate.h"
#include "state/chat/chatDesRead.h"
#include "ui/nodes/copies.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatSelectBottomView)

chatSelectBottomView::chatSelectBottomView(engine::Body body)
    : baseView(furnished(std::move(body), "chatSelectBottomView")), scroll_(child<engine::ScrollView>("scroll")) {
    // The template serves only to be copied; each row is a shown copy of it.
    template_.setVisible(false);
    engine::Node& around = child("Size_Select_Bottom_View");
    engine::onTouch(around, [this](engine::Touch&, engine::Phase phase) {
        // Closes as soon as the finger goes down, not when it is lifted.
        if (phase == engine::Phase::Began && chatDelegate_) chatDelegate_->toogleSelectBottomUI(false);
        return true;
    });
    engine::setTouch(around, engine::Touch::Pass);
}

void chatSelectBottomView::initData() {
    if (!std::exchange(isInit_, true)) makeRows();
    scroll_.scrollTo(engine::ScrollView::Edge::Top);
}

void chatSelectBottomView::makeRows() {
    constexpr float middle = 250, rowHeight = 50;
    const auto& messages = chatDesRead::getQuickMessages();
    // The content is at least as high as the view, so that a short list begins at the top. Three
    // messages in a view 400 high give a height of 400, and row 1 stands at 350; with 150 it would
    // stand at 100.
    const float height = std::max(scroll_.size().h, float(messages.size()) * rowHeight);
    scroll_.setContentSize({scroll_.size().w, height});
    for (size_t i = 0; i < messages.size(); ++i) {
        const int number = int(i) + 1;
        engine::Node& row = scroll_.content().add(shownCopy(template_));
        row.tag = number;
        row.setPosition({middle, height - float(number) * rowHeight});
        engine::part<engine::Text>(row, "text_label").setText(i18n(messages[i].message));
        // The last row has no line under it.
        engine::part(row, "line").setVisible(i + 1 < messages.size());
        engine::Node& area = engine::part(row, "eventBtn");
        engine::onTap(area, [this, number](engine::Touch&) { clickCell(number); });
        engine::setTouch(area, engine::Touch::Pass);
    }
}

void chatSelectBottomView::clickCell(int number) {
    VeskDPlaySound();
    if (!chatDelegate_) return;
    // What is sent is the row's number, counted from 1, and not its words: the third row sends
    // "3".
    chatDelegate_->chatSendOneMessage({.kind = int(gChatTypeDef::chat_content_devil_valley_battle), .text = std::to_string(number)});
    chatDelegate_->toogleSelectBottomUI(false);
}

void chatSelectBottomView::onOffsetUI(float duration, float offsetY) {
    // A move still under way is stopped first, and the goal is reckoned from home_, so repeated
    // calls do not add up.
    frame_.stopActions();
    frame_.run(engine::moveTo(duration, home_ + engine::Vec2(0, offsetY)));
}
