#include "screens/chat/chatSysContentView.h"

#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "screens/chat/chatScrollView.h"
#include "screens/chat/commonChatBg.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatSysContentView)

static constexpr float drawerSeconds = 0.2f;

chatSysContentView::chatSysContentView() : baseView("chatSysContentView") {
    engine::setTouch(node(), engine::Touch::Swallow);  // the bar to write lies below it
    widget<commonChatBg>("CCS_commonChatBg");
    child<engine::Button>("Button_toggle").onClick([this] { onHide(); });
}

void chatSysContentView::open(const engine::Value& record) {
    init(record.value("chatChannel", gChatChannel::KINGDOM));
    onShow();
}

/// It is filled when it has come to rest.
void chatSysContentView::init(int chatChannel) {
    constexpr float afterSlide = drawerSeconds + 0.01f;
    node().setPosition({0, getPanelOffsetHeight()});
    VeskDDelayCallOnce(
        id(), "fill",
        [this, place = ChatPlace{chatChannel, gChatSet::NOTICE}] {
            list_.initWithChatChannel({place});
            list_.requestFirst();
        },
        afterSlide);
}

void chatSysContentView::onShow() {
    isShown_ = true;
    node().stopActions();
    node().setVisible(true);
    node().run(engine::moveTo(drawerSeconds, {0, 0}));
}
void chatSysContentView::onHide() {
    isShown_ = false;
    node().run(engine::sequence({engine::moveTo(drawerSeconds, {0, getPanelOffsetHeight()}), engine::hide()}));
}

void chatSysContentView::fitToScreen() {
    constexpr float footer = 84, header = 150;
    const float height = getPanelOffsetHeight();
    node().setSize({node().size().w, height});
    list_.resizeContentSize({node().size().w, height - header - footer});
    if (!isShown_) node().setPosition({0, height});
}
