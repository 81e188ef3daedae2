/*
 * Shows a player's head and turns a tap into a handler call or a request for his profile. The
 * picture and the player's id are set apart from each other: setHeadSprite does not change whom a
 * tap asks about.
 */
#include "ui/widgets/commonHead.h"

#include "base/records/chat.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/nodeSets.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonHead)

commonHead::commonHead(engine::Body body) : baseView(furnished(std::move(body), "commonHead")) {
    constexpr float natural = 100;
    light_.setVisible(false);
    engine::onTap(touchArea_, [this](engine::Touch&) { tapped(); });
    setTouchEnabled(true);
    // The layout is meant for a width of 100, so a node 150 wide gives 1.5, and one without width
    // counts as 1. The places of the parts are scaled only here; a later setScale changes their
    // sizes alone.
    const float scale = node().size().w > 0 ? node().size().w / natural : 1;
    for (const auto& part : node().children()) part->setPosition(part->position() * scale);
    setScale(scale);
}

void commonHead::setHeadSprite() {
    const OwnLord own = VeskDGetCtrl<lordInfoCtrl>().getBaseInfo();
    setHeadSprite(own.imageId, own.avatar);
}
void commonHead::setHeadSprite(int64_t imageId, std::string_view avatar) { VeskDGetHeadFromManager(picture_, imageId, avatar); }
void commonHead::setPlayerID() { player_ = Realm::running().uid(); }

void commonHead::setScale(float scale) {
    light_.setSize({124 * scale, 124 * scale});
    for (engine::Node* part : std::initializer_list<engine::Node*>{&background_, &frame_, &touchArea_})
        part->setSize({100 * scale, 100 * scale});
    picture_.setScale(scale);
}

void commonHead::setGray(bool gray) {
    VeskDSetNodeGray(picture_, gray);
    VeskDSetNodeGray(frame_, gray);
}

void commonHead::tapped() {
    VeskDPlaySound();
    // With neither a handler nor a player id, a tap only makes its sound. kid_ is passed on even
    // when it is empty.
    if (tapped_) tapped_();
    else if (player_) VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{.playerID = *player_, .kid = kid_});
}
