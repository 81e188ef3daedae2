/*
 * Fills and lays out one chat bubble of a legacy row. For a new record, initWithData makes a Plan
 * of insets and width limits, resets what the last record left, shows the shared parts, measures
 * the words, sets the node's size, and only then shapes the background and places the children.
 * That order matters: width and height come from texts that already have their style and string,
 * and the placing reads size(). A tap on the shared part goes out through SharedThing::open.
 */
#include "screens/chat/legacyRows/playerChatContent.h"

#include <cmath>

#include "base/constants/chatLineDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/chat/rows/chatAudioNode.h"
#include "state/chat/rules/speaking.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/sound.h"

using engine::Colour, engine::Image, engine::Size, engine::Text, engine::Vec2;
using namespace gChatDataType;

namespace {
constexpr float narrowest = 170, widest = 420;
constexpr Size systemIcon{53, 31}, packetIcon{41, 70}, speaker{24, 32};
constexpr float afterIcon = 6, iconBelow = 9, bottomGap = 20, bottomArrow = 34, bottomFar = 10;
constexpr Colour white, black{0, 0, 0}, linkColour{119, 204, 255};  // a link is read on dark bubbles

bool isPacket(const ChatRecord& record) { return record.dataType == dataType_red_packet && !record.isSysMsg; }
bool isClip(const ChatRecord& record) { return record.dataType == dataType_audio && !record.isSysMsg; }
/// Lines begin on the portrait's side.
bool beginsAtArrow(int align) { return (align != 0) == VeskDFIsRA(); }

/// Everything stands as a reader from right to left sees it, measured from there.
void put(engine::Node& part, Vec2 anchor, Vec2 at, float width) {
    part.setAnchor(VeskDFAP(anchor));
    part.setPosition(VeskDFPoint(at, width));
}
}  // namespace

playerChatContent::playerChatContent()
    : img_share_1_(add(engine::create<Image>(), 1)),
      spriteSys_(add(engine::create<Image>(), 1)),
      spriteAudio_(add(engine::create<Image>(), 1)),
      imgIcon_(add(engine::create<Image>(), 3)),
      textChat_(add(engine::create<Text>(), 2)),
      textInfo_(add(engine::create<Text>(), 2)),
      label_share_1_(add(engine::create<Text>(), 2)),
      btnTouch_(add(engine::create<engine::Node>(), 2)) {
    setSize({widest, 70});
    spriteSys_.setFrame("icon_chat_sys.png");
    spriteSys_.setSize(systemIcon);
    spriteAudio_.setFrame("et_laba_display03.png");
    spriteAudio_.setSize(speaker);
    img_share_1_.setFrame("frame_redpacket_text_02.png");
    img_share_1_.setNineSlice({10, 10, 50, 16});
    img_share_1_.setAnchor({0, 0});
    imgIcon_.setNatural(true);
    btnTouch_.name = "btnTouch";
}

// --- What a record shows

playerChatContent::Plan playerChatContent::planFor(const ChatRecord& record) {
    Plan plan;
    if (record.isSysMsg) {
        plan.arrow = 30, plan.far = 10, plan.icon = systemIcon.w + afterIcon;
    } else if (isPacket(record)) {
        plan.arrow = 30, plan.far = 10, plan.icon = packetIcon.w + afterIcon;
        plan.tall = packetIcon.h, plan.gap = 6, plan.narrow = 126;
    } else {
        // The first matching title wins: legend, king, hegemon. A notice keeps the plain bubble
        // whatever its sender's titles are.
        const bool isLegend = record.isLegendKing || record.isLegendForSepKing;
        if (!record.isKNotice)
            plan.bubble = isLegend ? Bubble::Legend : record.isKing ? Bubble::King : record.isHegemon ? Bubble::Hegemon : Bubble::Plain;
        plan.arrow = lookOf(plan.bubble).arrow, plan.far = lookOf(plan.bubble).far;
        plan.tall = isClip(record) ? speaker.h : 0;
    }
    // The limits are for the words alone. A plain bubble spends 34 + 10 beside them, so they get
    // 126 to 376; a system message spends 30 + 10 + 59, so they get 71 to 321. A packet has set
    // its own least width, 126, and keeps it.
    const float around = plan.arrow + plan.far + plan.icon;
    plan.wide = widest - around;
    if (!plan.narrow) plan.narrow = narrowest - around;
    return plan;
}

// Undoes what an earlier record may have left on the node. spriteSys_, the frame and the words are
// not reset here because initWithData sets them for each record.
void playerChatContent::clear() {
    setColour(white);
    setOpacity(255);
    cap_.hide();
    for (engine::Node* part : std::initializer_list<engine::Node*>{&img_share_1_, &spriteAudio_, &imgIcon_, &label_share_1_, &btnTouch_})
        part->setVisible(false);
}

void playerChatContent::showIcon(std::string_view frame, bool isMirrored) {
    imgIcon_.setVisible(true);
    imgIcon_.setFrame(frame);
    imgIcon_.setFlip(isMirrored, false);
}
void playerChatContent::showLabel(std::string_view text, Colour colour) {
    label_share_1_.setVisible(true);
    label_share_1_.setStyle({.size = 20, .colour = colour, .align = VeskDFLabelR()});
    label_share_1_.setFit(engine::Fit::Natural, {});
    label_share_1_.setText(text);
}

// A share's name, a packet's line and the mark for a message sent to all go into one label, so the
// last writer wins, in that order. This has to run before fitWords and the sum of the height,
// which both ask what is visible.
void playerChatContent::loadShare(const ChatRecord& record) {
    constexpr float anyWay = 10'000;
    shared_ = SharedThing::in(record);
    if (shared_.icon) showIcon(shared_.icon, !shared_.label.empty());
    if (!shared_.label.empty()) showLabel(shared_.label, shared_.colour.value_or(linkColour));
    if (record.redPacketInfo && isPacket(record)) loadRedPacket(*record.redPacketInfo);
    if (isClip(record)) {
        constexpr Colour green{110, 205, 150};  // seen on the blue of others
        spriteAudio_.setVisible(true);
        spriteAudio_.setColour(chatFunctions::getIsPlayerSelf(record.playerId) ? white : green);
    }
    if (record.isSendToAll) showLabel(i18n("common_text_083"), linkColour);
    btnTouch_.setVisible(shared_.leads);
    const bool isGame = record.dataType == dataType_eliminateGame_share;  // opens at any release, without a sound
    // The handler reads record_ when the tap comes, so it opens the record that the bubble holds
    // then, not the one it was set up with.
    engine::onTap(btnTouch_,
                  [this, isGame](engine::Touch&) {
                      if (!isGame) VeskDPlaySound();
                      SharedThing::open(*record_);
                  },
                  {.slop = isGame ? anyWay : engine::TapOptions().slop});
}

/// One that the player has opened fades.
void playerChatContent::loadRedPacket(const RedPacket& packet) {
    constexpr Colour faded{125, 125, 125};
    const bool isClaimed = packet.getStatus == gUserRedEnvelopesStatus::ALREADY_GET;
    showIcon(packet.redEnvelopesType == gRedEnvelopesType::RECHARGE_GOLD_GIFT   ? "icon_recharge_wallet_02.png"
             : packet.redEnvelopesType == gRedEnvelopesType::ICE_CRAZY_ACTIVITY ? "8355.png"
                                                                                : "icon_redpacket_bag_02.png");
    showLabel(i18n(isClaimed ? "common_text_1892" : "common_text_1776"), black);
    img_share_1_.setVisible(true);
    if (!isClaimed) return;
    // Set on the bubble node itself, which is why clear() puts white and 255 back for the next
    // record.
    setColour(faded);
    setOpacity(155);
}

void playerChatContent::initWithData(const Message& message) {
    constexpr float royalLift = 5;
    record_ = message.record;
    const ChatRecord& it = *record_;
    const Plan plan = planFor(it);
    const BubbleLook& look = lookOf(plan.bubble);
    clear();
    loadShare(it);
    spriteSys_.setVisible(it.isSysMsg);
    chooseFrame(it, plan.bubble);
    textChat_.setStyle({.size = 20, .colour = white, .align = VeskDFLabelR()});
    textInfo_.setStyle({.size = 16, .colour = isPacket(it) ? black : look.time, .align = VeskDFLabelR()});
    textInfo_.setText(message.info);

    const float width = fitWords(plan, message);
    // A packet's label shares the bottom line with the time, so it adds no height. A plain bubble
    // with words 24 high and a time 18 high comes to 14 + 24 + 18 + 4 + 10 = 70; the same sum in a
    // king's bubble is raised to its least, 75.
    const float label = label_share_1_.visible() && !isPacket(it) ? label_share_1_.size().h : 0;
    const float height = look.top + std::max(plan.tall, textChat_.size().h) + label + textInfo_.size().h + plan.gap + look.bottom;
    setSize({width, std::max(height, look.least)});
    shapeBubble(imgBg_, plan.bubble, it.align, size(), royalLift);
    if (it.align == 0 || it.align == 1) place(plan);
    if (plan.bubble == Bubble::King) cap_.show(it.align);
}

void playerChatContent::chooseFrame(const ChatRecord& record, Bubble bubble) {
    const std::string side = record.align == 0 ? ".png" : "_2.png";
    imgBg_.setFlip(false, false);
    // The order decides: a record that is both a notice and a system message gets the notice's
    // frame.
    if (isPacket(record)) {
        imgBg_.setFrame("frame_redpacket_text_01.png");
        imgBg_.setFlip(record.align == 0, false);
    } else if (record.isKNotice) {
        imgBg_.setFrame("frame_chat_dialogue_04" + side);
    } else if (record.isSysMsg) {
        imgBg_.setFrame("frame_chat_dialogue_01" + side);
    } else {
        imgBg_.setFrame(pictureOf(bubble, chatFunctions::getIsPlayerSelf(record.playerId), record.align));
    }
}

// --- Sizes and places

/// Wraps the words where they must be, and gives the bubble's width.
float playerChatContent::fitWords(const Plan& plan, const Message& message) {
    constexpr float besideIcon = 55;
    const ChatRecord& it = *message.record;
    const bool isMeasured = message.labelSize.w > 0 && message.labelSize.h > 0, hasLabel = label_share_1_.visible();
    textChat_.setFit(isMeasured ? engine::Fit::Wrap : engine::Fit::Natural, isMeasured ? message.labelSize : Size());
    textChat_.setText(message.content);
    const float words = textChat_.size().w, label = hasLabel ? label_share_1_.size().w : 0;

    float width = std::max(words, textInfo_.size().w);
    if (hasLabel && !isPacket(it)) width = std::max(width, label + (imgIcon_.visible() ? besideIcon : 0));
    width = std::clamp(width, plan.narrow, plan.wide);
    // A clip's bubble grows with its length: in a plain one, half of the longest clip adds
    // floor(250 * 0.5) = 125, and a clip beyond the longest adds no more than 250.
    if (isClip(it)) {
        const float more = std::floor((plan.wide - plan.narrow) * std::clamp(float(it.audioLen) / voiceClip::longest, 0.f, 1.f));
        width = std::min(width + more, plan.wide);
    }
    // Without words the bubble takes its full width, clip or not. Words that are too wide are
    // wrapped to a width that the clamp has already brought down to plan.wide. This changes the
    // text's height, so the caller sums the height only after this method.
    if (words == 0) width = plan.wide;
    if (words == 0 || words > plan.wide) VeskDGetAutoHeightLabel(textChat_, width);
    if (label > plan.wide) VeskDGetAutoHeightLabel(label_share_1_, width);

    const float bubble = plan.arrow + plan.icon + width + plan.far;
    // A packet's label and time must fit side by side: a label of 150 and a time of 80 need 150 +
    // 20 + 80 + 30 + 10 = 290, more than the 213 of its narrowest bubble.
    if (isPacket(it)) return std::max(bubble, label + bottomGap + textInfo_.size().w + 30 + bottomFar);
    return hasLabel && !it.isSysMsg ? std::max(bubble, label + bottomGap + bottomArrow + bottomFar) : bubble;
}

void playerChatContent::place(const Plan& plan) {
    const ChatRecord& it = *record_;
    const BubbleLook& look = lookOf(plan.bubble);
    const auto [width, height] = size();
    const bool fromArrow = beginsAtArrow(it.align), hasOwnInsets = it.isSysMsg || isPacket(it);
    // The inset on the arrow's side goes to whichever end of the line the portrait is at, so the
    // two insets swap with align and with the reading direction.
    const float start = fromArrow ? plan.arrow : plan.far;
    const float endInset = hasOwnInsets ? (fromArrow ? bottomFar : bottomArrow) : (fromArrow ? plan.far : plan.arrow);
    const float words = textChat_.size().h;
    // Centres a packet's words on its picture: words 30 high start 7 + (70 - 30) / 2 = 27 below
    // the top, and words of 70 or more start at 7.
    const float below = isPacket(it) ? 7 + (std::max(packetIcon.h, words) - words) / 2 : look.top;
    put(textChat_, {1, 1}, {width - start - plan.icon, height - below}, width);
    put(textInfo_, {0, 0}, {endInset, look.bottom}, width);
    put(spriteSys_, {1, 1}, {width - start, height - iconBelow}, width);
    put(spriteAudio_, {0.5f, 1}, {endInset + speaker.w / 2, height - look.top}, width);
    spriteAudio_.setFlip(it.align == 0, false);
    if (isPacket(it)) placePacket(fromArrow ? bottomArrow : bottomFar);
    else placeShare(plan);
}

/// Under the words; a tap may fall between both. A report's sign stands under the system's instead.
void playerChatContent::placeShare(const Plan& plan) {
    constexpr float reportBelow = 37, iconAfter = 36, iconBelowWords = 2, equipmentBelow = 6;
    const auto [width, height] = size();
    const float start = beginsAtArrow(record_->align) ? plan.arrow : plan.far, from = width - start - plan.icon;
    const float line = height - lookOf(plan.bubble).top - textChat_.size().h;
    const bool hasIcon = imgIcon_.visible();
    if (!label_share_1_.visible()) {
        constexpr Size touch{56, 43};
        put(imgIcon_, {1, 1}, {width - start, height - reportBelow}, width);
        btnTouch_.setSize(touch);
        put(btnTouch_, {1, 1}, {width - start, height - reportBelow}, width);
        return;
    }
    const Size label = label_share_1_.size();
    imgIcon_.setSize({label.h, label.h});
    put(label_share_1_, {1, 1}, {from, line - (hasIcon ? equipmentBelow : 0)}, width);
    // The icon's far edge lies 36 past the label's end whatever its size. As it is a square as
    // high as the label, a label 24 high leaves a gap of 12.
    put(imgIcon_, {1, 1}, {from - label.w - iconAfter + imgIcon_.size().w, line - iconBelowWords}, width);
    // Twice the label's height and centred on the line where the words end, so it reaches one
    // label height up into the words and one down.
    btnTouch_.setSize({label.w + (hasIcon ? 55 : 30), 2 * label.h});
    put(btnTouch_, {1, 0.5f}, {from, line}, width);
}

void playerChatContent::placePacket(float startInset) {
    constexpr float stripBelow = 8;
    const auto [width, height] = size();
    const bool isLeft = record_->align == 0;
    put(imgIcon_, {1, 1}, {width - (beginsAtArrow(record_->align) ? 30 : 10), height - iconBelow}, width);
    put(label_share_1_, {1, 0}, {width - startInset, 10}, width);
    img_share_1_.setSize({width - 28, 14 + textInfo_.size().h});
    // The strip follows the portrait's side and not the reading direction, so it is not mirrored:
    // in a bubble 300 wide it covers 22 to 294 with the portrait on the left, and 4 to 276 with it
    // on the right.
    img_share_1_.setPosition({isLeft ? 22 : 4, stripBelow});
}

// --- Clips

void playerChatContent::showPlayAudioAnim() {
    // Ends a run that is still going, so that two do not work on the speaker at once.
    spriteAudio_.stopActions();
    spriteAudio_.run(chatAudioNode::speakerTalks());
}
void playerChatContent::stopPlayAudioAnim() {
    spriteAudio_.stopActions();
    // The same resting frame that the constructor gives.
    spriteAudio_.setFrame("et_laba_display03.png");
}
