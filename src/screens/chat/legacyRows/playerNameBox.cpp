/*
 * Lays out the line over a message from the widths of its visible parts. The constructor makes the
 * name and the badge; initWithData then refills them, adds the GM mark when it is first needed,
 * sums the width and places the parts within it. The badge must have its level's image before its
 * width is read.
 */
#include "screens/chat/legacyRows/playerNameBox.h"

#include "base/text/textRules.h"
#include "state/player/gametop.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/ornaments.h"

static constexpr float lineHeight = 25;

playerNameBox::playerNameBox() : spriteVip_(VeskDSetVipImage(1)), textPlayerName_(add(engine::create<engine::Text>())) {
    setSize({300, lineHeight});
    add(spriteVip_);
    textPlayerName_.setStyle({.size = 20, .align = VeskDFLabelR()});
}

/// From where the line ends: the name, the badge, the mark.
void playerNameBox::initWithData(const Player& player) {
    constexpr engine::Colour day{48, 47, 47}, night{255, 243, 214};
    constexpr float gap = 5, gmWidth = 54, gmOverlap = 10, gmBelow = 3;
    // A kid of 0 does not make a stranger; such a name is shown as it is.
    const bool isStranger = player.kid && player.kid != gametop::getKingdomID();
    const bool isDay = gChatMgrs().getMgr<chatThemeMgr>().getCurChatTheme() == gChatTheme::normal;
    textPlayerName_.setText(isStranger ? serviceFunctions::getKingdomFormatName(player.name, player.kid) : player.name);
    textPlayerName_.setColour(isDay ? day : night);
    spriteVip_->setVisible(player.isVip);
    for (const char* light : {"effect_vip_bling_bg", "effect_vip_bling_top"})  // low levels have none
        if (engine::Node* shown = spriteVip_->find(light)) shown->setVisible(false);
    if (player.isVip) {
        VeskDSetVipImage(player.vipLv, spriteVip_);
        VeskDGetVIPEffectByLv(*spriteVip_, player.vipLv);
    }
    if (player.isGM && !spriteGM_) spriteGM_ = &add(engine::create<engine::Sprite>("icon_chat_gm.png"));
    if (spriteGM_) spriteGM_->setVisible(player.isGM);

    const float name = textPlayerName_.size().w, badge = player.isVip ? gap + spriteVip_->size().w : 0;
    // With a name of 100 and a badge of 40, the mark begins at 100 + 45 - 10 = 135 and the line is
    // 100 + 45 + 54 = 199 wide. The width has to be known before put is used, since points are
    // mirrored within it.
    const float width = name + badge + (player.isGM ? gmWidth : 0);
    const auto put = [&](engine::Node& part, engine::Vec2 at) {
        part.setAnchor(VeskDFAP({0, 0}));
        part.setPosition(VeskDFPoint(at, width));
    };
    put(textPlayerName_, {0, 0});
    put(*spriteVip_, {name + gap, 0});
    if (spriteGM_) put(*spriteGM_, {name + badge - (player.isVip ? gmOverlap : 0), -gmBelow});
    setSize({width, lineHeight});
}
