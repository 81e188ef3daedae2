/*
 * Lays out the invitation to join an alliance: a line of words above a button that plays a sound
 * and sends the message asking for the alliance's window.
 */
#include "screens/chat/chatJoinAlliance.h"

#include <algorithm>

#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/chat/commonChatBg.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatJoinAlliance)

chatJoinAlliance::chatJoinAlliance(engine::Body body) : baseView(furnished(std::move(body), "chatJoinAlliance")) {
    tip_.setText(i18n("common_text_067"));
    auto& join = child<engine::Button>("btnJoin");
    join.setTitle(i18n("common_text_068"));
    join.onClick([] {
        VeskDPlaySound();
        VeskDSendMessage(MESSAGE_CHAT_OPEN_UI_ALLIANCE{"From Chat"});
    });
}

void chatJoinAlliance::onMessageListener() { readOnChatBg(*this, {&tip_}); }

/// The palace stands on the chat's dunes, which grow with a high screen; the words have what lies above.
void chatJoinAlliance::fitToScreen() {
    constexpr float head = 140, dunes = 0.055f, lowest = 1200, textAbove = 70, buttonBelow = 24;
    engine::Node &area = child("Size_JoinAlliance_Node"), &palace = child("Image_palace");
    // The palace's place, its top edge and the middle are worked out from the height set here, so
    // this comes first.
    area.setSize({area.size().w, engine::screenSize().h});
    // A screen up to 1200 high puts the palace at 66, one of 1600 at 88.
    palace.setPosition({palace.position().x, dunes * std::max(lowest, area.size().h)});
    const float top = palace.position().y + palace.size().h;
    const engine::Vec2 middle{area.size().w / 2, (top + area.size().h - head) / 2};
    child("btnJoin").setPosition(middle - engine::Vec2(0, buttonBelow));
    tip_.setPosition(middle + engine::Vec2(0, textAbove));
}
