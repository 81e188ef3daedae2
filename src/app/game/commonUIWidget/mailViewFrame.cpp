#include "app/game/commonUIWidget/mailViewFrame.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(mailViewFrame)

mailViewFrame::mailViewFrame(engine::Body body) : baseView(furnished(std::move(body), "mailViewFrame")) {}

void mailViewFrame::fitToScreen() {
    constexpr float titleBar = 84, margins = 24, roomy = 1120;
    sheet_.setSize({sheet_.size().w, getPanelOffsetHeight() - titleBar - margins});
    desert_.setVisible(getPanelOffsetHeight() >= roomy);
}
