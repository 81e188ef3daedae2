#include "screens/chat/redPackets/mailViewFrame.h"

#include "ui/viewClass.h"

REGISTER_VIEW(mailViewFrame)

mailViewFrame::mailViewFrame(engine::Body body) : baseView(furnished(std::move(body), "mailViewFrame")) {}

float mailViewFrame::landscapeHeight() {
    constexpr float roomy = 1120, domes = 264;
    return engine::screenSize().h >= roomy ? domes : 0;
}

void mailViewFrame::fitToScreen() {
    constexpr float titleBar = 84, margins = 24;
    sheet_.setSize({sheet_.size().w, getPanelOffsetHeight() - titleBar - margins});
    desert_.setVisible(landscapeHeight() > 0);
}
