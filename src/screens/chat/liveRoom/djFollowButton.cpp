#include "screens/chat/liveRoom/djFollowButton.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "state/player/gametop.h"
#include "ui/panels/press.h"

void showFollowState(engine::Button& button, Uid anchor, std::string_view size) {
    const bool isFollowed = liveRoom().isAttentionDJ(anchor), isOwn = anchor == gametop::getPlayerID();
    button.setTitle(i18n(isFollowed ? "Anchor_text_38" : "Anchor_text_39"));
    button.setFrames((isFollowed ? "btn_red_" : "btn_green_") + std::string(size) + "_01.png");
    setUsable(button, !isOwn);
}

void toggleFollowing(Uid anchor) {
    auto& room = liveRoom();
    if (room.isAttentionDJ(anchor)) room.sendDJAttentionCancel(anchor);
    else room.sendDJAttention(anchor);
}
