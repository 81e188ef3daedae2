/*
 * Shows a hint and a button that asks for the alliance screen by message. Its layout follows the
 * screen's height.
 */
#include "app/game/chatView/chatJoinAlliance.h"

#include "app/common/helpers/sound.h"
#include "app/game/chatView/commonChatBg.h"
#include "app/game/viewClass.h"
#include "app/records/scenes.h"
#include "app/text/i18n.h"
#include "engine/widget/widgets.h"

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

void chatJoinAlliance::fitToScreen() {
    constexpr float textAbove = 90, pictureAbove = 130, lower = 125;
    engine::Node& area = child("Size_JoinAlliance_Node");
    area.setSize({area.size().w, engine::screenSize().h});
    // The size was set just above, so the middle follows the real height: at 1000 it is 500 - 125
    // = 375, which puts the hint at 465 and the picture at 505.
    const engine::Vec2 middle{area.size().w / 2, area.size().h / 2 - lower};
    child("btnJoin").setPosition(middle);
    tip_.setPosition(middle + engine::Vec2(0, textAbove));
    child("Image_palace").setPosition(middle + engine::Vec2(0, pictureAbove));
}
