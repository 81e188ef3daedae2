/*
 * Draws a head with what its owner wears: flag, cap, rank badge and GM mark. One box serves many
 * senders in turn, so initWithData and initWithAllianceData also hide or remove what the new one
 * lacks. Cap, badge and GM mark are made when first needed and afterwards only shown or hidden,
 * while the flag is made anew each time. The box can answer taps itself, unless its owner switches
 * that off with setBtnTouchEnabled.
 */
#include "screens/chat/legacyRows/playerAvatarBox.h"

#include "base/constants/allianceDef.h"
#include "base/gameMessageManager.h"
#include "engine/input/touch.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/ornaments.h"
#include "ui/sound.h"

using engine::Image, engine::Vec2;

static constexpr float frameSide = 88;
// The pictures have their middles here and not at half of frameSide: the ring, 88 wide, reaches
// from 6 to 94.
static constexpr Vec2 middle{50, 50};

playerAvatarBox::playerAvatarBox()
    : imgPlayerFrmBg_(picture("frame_square_black_06.png", 80, -1)),
      imgPlayer_(picture("head_m_001.png", 76, 0)),
      imgPlayerBg_(picture("frame_LegendaryKing_head_square.png", frameSide, 1)),
      btnPlayer_(add(engine::create<engine::Node>(), 2)) {
    setSize({frameSide, frameSide});
    btnPlayer_.name = "btnPlayer";
    btnPlayer_.setSize({100, 100});
    engine::observeTouch(btnPlayer_, [this](engine::Touch&, engine::Phase phase) {
        constexpr float pressed = 1.1f;
        // A cancelled touch counts as an end too, or the head would stay enlarged.
        const bool isOver = phase == engine::Phase::Ended || phase == engine::Phase::Cancelled;
        if (phase == engine::Phase::Began || isOver)
            for (Image* part : {&imgPlayer_, &imgPlayerBg_}) part->setScale(isOver ? 1 : pressed);
    });
    setBtnTouchEnabled(true);
}

Image& playerAvatarBox::picture(std::string_view frame, float side, float z) {
    Image& made = add(engine::create<Image>(), z);
    made.setFrame(frame);
    made.setSize({side, side});
    made.setPosition(middle);
    return made;
}

void playerAvatarBox::initWithData(const Player& player) {
    constexpr float flagWidth = 95;
    player_ = player;
    for (engine::Node* part : {&imgPlayerFrmBg_, &imgPlayer_, &imgPlayerBg_}) part->setVisible(true);
    showHead(player);
    // The old flag goes even if the new player has none. The exchange also empties the member, so
    // that showFlag does not remove the same flag again.
    if (spriteFlag_) std::exchange(spriteFlag_, {})->remove();
    if (player.flag) showFlag(*player.flag, flagWidth);
    showCap(player.titles);
    showRank(player.alv);
}

/// Nothing stays of what the sender before him wore.
void playerAvatarBox::initWithAllianceData(Uid playerId, int chatType, int64_t allianceFlag) {
    constexpr float flagWidth = 90;
    // Fields not named here fall back to their defaults, so nothing of the player before remains
    // in player_.
    player_ = {.playerId = playerId, .chatType = chatType};
    imgPlayer_.setVisible(false);
    // A real flag stands alone; background and ring appear only around the substitute used for
    // flag 0.
    for (engine::Node* part : {&imgPlayerFrmBg_, &imgPlayerBg_}) part->setVisible(!allianceFlag);
    // A flag of 0 is drawn as flag 1, so that a post is never without one.
    showFlag(std::max<int64_t>(allianceFlag, 1), flagWidth);
    showCap({});
    showRank(0);
    hideGM();
}

void playerAvatarBox::showHead(const Player& player) {
    VeskDGetHeadFromManager(imgPlayer_, player.imageId, player.avatar);
    // Without an image id, the picture named in imgPlayer is used, or the default head if that is
    // empty.
    if (!player.imageId) imgPlayer_.setFrame(player.imgPlayer.empty() ? "head_m_001.png" : player.imgPlayer);
}

void playerAvatarBox::showFlag(int64_t flag, float width) {
    constexpr float drawn = 80;
    if (spriteFlag_) spriteFlag_->remove();
    spriteFlag_ = VeskDGetAllianceFlagByFid(flag);
    // Flags are reckoned as 80 wide, so a width of 95 gives a scale of 1.1875, and 90 gives 1.125.
    spriteFlag_->setScale(width / drawn);
    spriteFlag_->setPosition(middle);
    add(spriteFlag_, 2);
}

void playerAvatarBox::showCap(const RoyalTitles& titles) {
    // Hidden before the titles are looked at, so that a sender without any does not keep the last
    // one's cap.
    if (imgKing_) imgKing_->setVisible(false);
    if (!titles.any()) return;
    if (!imgKing_) {
        imgKing_ = &add(engine::create<Image>());
        imgKing_->setNatural(true);
        // Anchored at the middle of its foot, so `bottom` below is the height at which the cap
        // rests, whatever the size of its picture.
        imgKing_->setAnchor({0.5f, 0});
    }
    struct Cap {
        const char* frame;
        float scale, bottom, aside = 0;
    };
    // One cap at most is worn: legend goes before hegemon, and any other title gets the king's.
    // The hegemon's rests at 88 + 4 = 92 and 6 to the right of the middle, at 44 + 6 = 50.
    const auto [frame, scale, bottom, aside] = titles.isLegend()  ? Cap{"icon_legendary_01.png", 0.6f, frameSide}
                                               : titles.isHegemon ? Cap{"icon_bazhuzhizhan_01.png", 0.6f, frameSide + 4, 6}
                                                                  : Cap{"icon_chat_king_01.png", 1, 93};
    imgKing_->setVisible(true);
    imgKing_->setFrame(frame);
    imgKing_->setScale(scale);
    imgKing_->setPosition({frameSide / 2 + aside, bottom});
}

// --- Ranks

static std::string rankPicture(int alv) {
    // Rank 4, for example, gives "icon_alliance_R4.png"; OFFICIAL has a picture of its own.
    return alv == gAllianceRank::OFFICIAL ? "icon_alliance_office.png" : "icon_alliance_R" + std::to_string(alv) + ".png";
}

void playerAvatarBox::showRank(int alv) {
    constexpr float plate = 40, icon = 28;
    // Both pointers are null until a rank is first shown, and rank 0 hides what an earlier sender
    // left.
    for (const auto& part : {alvBg_, alvIcon_})
        if (part) part->setVisible(alv != 0);
    if (!alv) return;
    // Plate and icon are made together, so checking one is enough.
    if (!alvBg_) {
        alvBg_ = &picture("frame_round_16.png", plate, 2);
        alvIcon_ = &picture(rankPicture(alv), icon, 2);
    }
    alvIcon_->setFrame(rankPicture(alv));
    for (const auto& part : {alvBg_, alvIcon_}) part->setPosition(VeskDFPoint({plate / 2, plate / 2}, frameSide));
}

void playerAvatarBox::setMailR(int alv) {
    constexpr engine::Size plate{93, 35};
    constexpr float icon = 43;
    // Has to come first: it makes the badge if there is none yet and gives it the usual look,
    // which the lines below replace. With rank 0 the badge may not exist, hence the return before
    // it is used.
    showRank(alv);
    if (!alv) return;
    alvBg_->setFrame("frame_djzs_di.png");
    alvBg_->setSize(plate);
    alvBg_->setFlip(!VeskDFIsRA(), false);
    alvBg_->setPosition(VeskDFPoint({10 + plate.w / 2, 8 + plate.h / 2}, frameSide));
    alvIcon_->setSize({icon, icon});
    // The icon for OFFICIAL is set 10 nearer to the edge than the others, at 22 and not 32.
    alvIcon_->setPosition(VeskDFPoint({alv == gAllianceRank::OFFICIAL ? 22 : 32, 20}, frameSide));
}

void playerAvatarBox::showGM() {
    // Frame and place never change, so they are set once; later calls only make the mark visible.
    if (!spriteGM_) {
        spriteGM_ = &add(engine::create<Image>());
        spriteGM_->setNatural(true);
        spriteGM_->setFrame("icon_chat_gm.png");
        spriteGM_->setAnchor(VeskDFAP({0, 0}));
        spriteGM_->setPosition(VeskDFPoint({50, 0}, frameSide));
    }
    spriteGM_->setVisible(true);
}
void playerAvatarBox::hideGM() {
    if (spriteGM_) spriteGM_->setVisible(false);
}

// --- Taps, where no row answers them

void playerAvatarBox::setBtnTouchEnabled(bool enabled) {
    if (enabled) engine::onTap(btnPlayer_, [this](engine::Touch&) { btnPlayerEvent(); });
    // Switching off leaves the tap handler in place and only stops touches from reaching it.
    engine::setTouch(btnPlayer_, enabled ? engine::Touch::Pass : engine::Touch::Off);
}

void playerAvatarBox::btnPlayerEvent() {
    VeskDPlaySound();
    // The lord's info is requested only for a player with an id, a chat type of 0 and no robot
    // mark; in other cases the tap just makes its sound.
    if (player_.playerId && !player_.chatType && !player_.isRobot)
        VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{.playerID = player_.playerId});
}
