/*
 * Draws a sender's picture in a square of 132 with optional layers around it, or an alliance flag
 * in their place. The node is reused: init calls reset, which hides the optional parts and
 * restores the plain size, and the steps after it turn on what the new record needs. Head wear can
 * make the node taller than the square, and addedHeight and addedH tell a row by how much, so that
 * it can line up the name with the square and not with the hat.
 */
#include "screens/chat/rows/chatHeadNode.h"

#include "base/constants/allianceDef.h"
#include "base/lists.h"
#include "engine/input/touch.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "state/chat/chatSkinRead.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatResMgr.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/ornaments.h"
#include "ui/sound.h"

using engine::Size, engine::Sprite, engine::Vec2;

static const chatNodeClass head = chatNodeClass::of<chatHeadNode>({gChatNodeType::head});
static constexpr float headSide = 132;
static constexpr Vec2 headMiddle{headSide / 2, headSide / 2};

chatHeadNode::chatHeadNode()
    : backing_(add(engine::create<engine::Image>())),
      picture_(add(engine::create<engine::Image>())),
      avatarFrame_(add(engine::create<Sprite>(), 1)),
      button_(add(engine::create<engine::Node>(), 2)) {
    name = "chatHeadNode";
    backing_.setFrame("chat_head_backing.png");
    backing_.setSize({90, 90});
    picture_.name = "imgPlayer";
    picture_.setFrame("head_m_001.png");
    picture_.setSize({80, 80});
    avatarFrame_.name = "imgAvatarFrame";
    for (Sprite* part : std::initializer_list<Sprite*>{&backing_, &picture_, &avatarFrame_}) part->setPosition(headMiddle);
    button_.setSize({headSide, headSide});
    engine::onTap(button_, [this](engine::Touch&) { btnPlayerEvent(); });
    engine::observeTouch(button_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Cancelled) picture_.setScale(1), backing_.setScale(1);
    });
    setBtnTouchEnabled(true);
    // Within a constructor the virtual call runs this class's own reset.
    reset();
}

void chatHeadNode::setBtnTouchEnabled(bool enabled) { engine::setTouch(button_, enabled ? engine::Touch::Pass : engine::Touch::Off); }

void chatHeadNode::reset() {
    addedH_ = 0;
    setSize({headSide, headSide});
    backing_.setVisible(true);
    picture_.setVisible(true);
    avatarFrame_.setVisible(false);
    if (headWear_) headWear_->setVisible(false);
    // Frame and icon are created together in checkAndCreateALV, so one test covers both.
    if (rankFrame_) rankFrame_->setVisible(false), rankIcon_->setVisible(false);
    // Removed, not hidden, because initFlag fetches a new flag each time.
    if (flag_) std::exchange(flag_, {})->remove();
}

/// A hat that sits low needs no room above the picture.
float chatHeadNode::addedHeight(const ChatRecord& data) {
    const auto* wear = data.allianceFlag ? nullptr : chatSkinRead::getHeadWearCfg(data.headWearId);
    // The picture's middle sits on the square's upper edge, moved by the offset, so half of its
    // height counts. A scale of 0.8, a height of 100 and an offset of -10 give 40 - 10 = 30; an
    // offset of -50 would give -10, which becomes 0.
    return wear ? std::max(0.f, wear->scale * wear->imgHeight / 2 + wear->offset.y) : 0;
}
Size chatHeadNode::measureSize(const ChatRecordRef& data) { return {headSide, headSide + addedHeight(*data)}; }

void chatHeadNode::init(const ChatRecordRef& data) {
    data_ = data;
    reset();
    if (data->allianceFlag) {
        initFlag();
    } else {
        initHead();
        initAvatarFrame();
        initHeadWear();
        checkAndCreateALV();
    }
    outline(*data);
}

void chatHeadNode::initHead() {
    // An imageId other than 0 wins over imgPlayer, and a record with neither gets the default
    // head.
    if (data_->imageId) VeskDGetHeadFromManager(picture_, data_->imageId, data_->avatarUrl);
    else picture_.setFrame(data_->imgPlayer.empty() ? "head_m_001.png" : data_->imgPlayer);
}

/// One that is still on its way isn't shown; its row hears when it has come.
static bool isHere(const chatSkinRead::Skin& skin, const std::string& picture) {
    return skin.isLocal() || gChatMgrs().getMgr<chatResMgr>().hasRes(picture);
}

void chatHeadNode::initAvatarFrame() {
    /// Some pictures aren't drawn around their middle.
    struct Place {
        int index;
        float up, scale;
    };
    // Looked up by the skin's index: 58 is raised by 7 and drawn at 0.9, while an index that isn't
    // listed stays in the middle at full size.
    static constexpr Place places[] = {{53, 7, 1}, {61, 7, 1}, {62, 7, 1}, {86, 7, 1}, {92, 7, 1}, {58, 7, 0.9f}, {63, 10, 1}};
    const auto* skin = chatSkinRead::getAvatarFrameCfg(data_->avatarFrameId);
    // The record's own id decides whether there is a frame at all; which one is drawn comes from
    // getShowAvatarFrameId.
    if (!skin) return;
    skin = chatSkinRead::getAvatarFrameCfg(chatFunctions::getShowAvatarFrameId(data_, true));
    if (!isHere(*skin, skin->img)) skin = chatSkinRead::getAvatarFrameCfg(gAvatarFrameId::AVATAR_FRAME_ID_NORMAL);
    // Searched after the normal frame may have stepped in, so that the place belongs to the
    // picture really drawn.
    const auto* found = findIn(places, skin->index, &Place::index);
    const Place place = found ? *found : Place{0, 0, 1};
    avatarFrame_.setVisible(true);
    avatarFrame_.setFrame(skin->img);
    avatarFrame_.setPosition(headMiddle + Vec2(0, place.up));
    avatarFrame_.setScale(place.scale);
}

void chatHeadNode::initHeadWear() {
    const auto* skin = chatSkinRead::getHeadWearCfg(data_->headWearId);
    if (!skin) return;
    skin = chatSkinRead::getHeadWearCfg(chatFunctions::getShowHeadWearId(data_, true));
    if (!headWear_) {
        headWear_ = &add(engine::create<Sprite>(), 2);
        headWear_->name = "imgHeadWear";
    }
    // Unlike the avatar frame, a head wear that has not come has no substitute and stays hidden.
    headWear_->setVisible(isHere(*skin, skin->img));
    headWear_->setFrame(skin->img);
    headWear_->setScale(skin->scale);
    headWear_->setPosition(Vec2(headMiddle.x, headSide) + skin->offset);
    // The room is kept even while the picture is hidden, so the node has the height that
    // measureSize promised the list.
    addedH_ = addedHeight(*data_);
    setSize({headSide, headSide + addedH_});
}

void chatHeadNode::checkAndCreateALV() {
    constexpr Size frameSize{40, 40}, iconSize{28, 28};
    const int rank = data_->alv.value_or(0);
    // A missing rank and a rank of 0 both show no sign; reset has already hidden an older one.
    if (!rank) return;
    if (!rankFrame_) {
        rankFrame_ = &add(engine::create<engine::Image>(), 3);
        rankFrame_->setFrame("frame_round_16.png");
        rankFrame_->setSize(frameSize);
        rankFrame_->setAnchor(VeskDFAP({0, 0}));
        rankFrame_->setPosition(VeskDFPoint({0, 0}, headSide));
        rankIcon_ = &add(engine::create<Sprite>(), 4);
    }
    const bool isOfficial = rank == gAllianceRank::OFFICIAL;
    rankIcon_->setFrame(isOfficial ? "icon_alliance_office.png" : "icon_alliance_R" + std::to_string(rank) + ".png");
    // Needs the frame set above, whose width it reads: a picture 56 wide is scaled by 28 / 56 =
    // 0.5.
    rankIcon_->setScale(iconSize.w / rankIcon_->size().w);
    rankIcon_->setPosition(VeskDFPoint({20, isOfficial ? 23 : 20}, headSide));
    rankFrame_->setVisible(true);
    rankIcon_->setVisible(true);
}

/// An alliance speaks, not a player.
void chatHeadNode::initFlag() {
    backing_.setVisible(false);
    picture_.setVisible(false);
    constexpr float portrait = 88, drawn = 80;
    flag_ = VeskDGetAllianceFlagByFid(data_->allianceFlag);
    // The flag is drawn for 80 and has to fill 88, a scale of 1.1.
    flag_->setScale(portrait / drawn);
    flag_->setPosition(headMiddle);
    add(flag_, 4);
}

void chatHeadNode::btnPlayerEvent() {
    // There is no profile to ask for before the first init, without a player id, or for an NPC or
    // a robot.
    if (!data_ || !data_->playerId || data_->npcId || (data_->preview && data_->preview->isRobot)) return;
    gChatMgrs().getMgr<chatAudioMgr>().stopCurPlayAudio();
    VeskDPlaySound();
    // A kid of 0 is sent as no kid at all.
    const auto kid = data_->kid ? std::optional(data_->kid) : std::nullopt;
    VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{.playerID = data_->playerId, .kid = kid});
}
