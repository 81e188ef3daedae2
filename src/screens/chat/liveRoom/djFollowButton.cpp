#include "app/game/chatView/djView/djFollowButton.h"

#include "app/common/helpers/press.h"
#include "app/common/helpers/secondTap.h"
#include "app/game/chatView/djView/liveRoom.h"
#include "app/text/i18n.h"
#include "engine/widget/widgets.h"
#include "state/player/gametop.h"

void showFollowState(engine::Button& button, Uid anchor, std::string_view size) {
    const bool isFollowed = liveRoom().isAttentionDJ(anchor), isOwn = anchor == gametop::getPlayerID();
    button.setTitle(i18n(isFollowed ? "Anchor_text_38" : "Anchor_text_39"));
    button.setFrames((isFollowed ? "btn_red_" : "btn_green_") + std::string(size) + "_01.png");
    setUsable(button, !isOwn);
}

void toggleFollowing(Uid anchor) {
    auto& room = liveRoom();
    shieldFromSecondTap();
    if (room.isAttentionDJ(anchor)) room.sendDJAttentionCancel(anchor);
    else room.sendDJAttention(anchor);
}
