/*
 * Builds the bubble around one emoticon: it picks the background by the sender's title, shrinks
 * the picture, sizes the bubble from the picture, the time and the sent-to-all mark, and then
 * places them. The constructor fixes the anchors and the mark's text once; initWithData does the
 * rest for each record. The picture and texts need their content before the width is summed, and
 * the size must be set before the shaping, the placing and the cap.
 */
#include "screens/chat/legacyRows/playerChatEmotion.h"

#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/texture/texture.h"
#include "state/chat/chatDesRead.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/mirroring.h"

using engine::Image, engine::Size, engine::Text;

playerChatEmotion::playerChatEmotion()
    : imgEmotion_(add(engine::create<Image>(), 1)),
      textInfo_(add(engine::create<Text>(), 1)),
      label_share_1_(add(engine::create<Text>(), 1)) {
    imgEmotion_.setAnchor(VeskDFAP({1, 1}));
    textInfo_.setAnchor(VeskDFAP({0, 0}));
    label_share_1_.setAnchor(VeskDFAP({1, 1}));
    label_share_1_.setStyle({.size = 20, .colour = {119, 204, 255}, .align = VeskDFLabelR()});
    label_share_1_.setText(i18n("common_text_083"));
}

/// The highest title counts; here a hegemon's before a king's.
static Bubble bubbleOf(const ChatRecord& record) {
    // A sender who is both king and hegemon gets the hegemon's bubble here, but the king's in
    // playerChatContent::planFor.
    const RoyalTitles titles = RoyalTitles::of(record);
    if (titles.isLegend()) return Bubble::Legend;
    return titles.isHegemon ? Bubble::Hegemon : titles.isKing ? Bubble::King : Bubble::Plain;
}

void playerChatEmotion::initWithData(const ChatRecord& record) {
    constexpr float widest = 100, leastBubble = 140, mostBubble = 420, aboveTime = 2;
    const Bubble bubble = bubbleOf(record);
    const BubbleLook& look = lookOf(bubble);
    cap_.hide();
    label_share_1_.setVisible(record.isSendToAll);
    imgBg_.setFrame(pictureOf(bubble, chatFunctions::getIsPlayerSelf(record.playerId), record.align));
    const std::string emoticon = chatDesRead::getEmotionImgByName(record.packetId, wholeNumber(record.emoticonId).value_or(0));
    if (emoticon.empty()) return;

    const Size natural = engine::frameSize(emoticon);
    // Pictures are shrunk but not enlarged: one of 160 by 120 becomes 100 by 75, one of 80 by 80
    // stays as it is.
    const float shrink = std::min(1.f, widest / natural.w);
    imgEmotion_.setFrame(emoticon);
    imgEmotion_.setSize({natural.w * shrink, natural.h * shrink});
    textInfo_.setStyle({.size = 18, .colour = look.time, .align = VeskDFLabelR()});
    textInfo_.setText(record.time);

    const Size picture = imgEmotion_.size(), time = textInfo_.size(), mark = record.isSendToAll ? label_share_1_.size() : Size();
    // In a plain bubble, a picture 100 wide and a time 40 wide give 34 + 140 + 10 = 184; a sum
    // under 140 is raised to that. The time counts beside the picture for the width, but below it
    // for the height.
    const float width = look.arrow + std::max(picture.w + time.w, mark.w) + look.far;
    setSize({std::clamp(width, leastBubble, mostBubble), look.top + picture.h + aboveTime + mark.h + time.h + look.bottom});
    shapeBubble(imgBg_, bubble, record.align, size());
    place(record, bubble);
    if (bubble == Bubble::King) cap_.show(record.align);
}

/// The emoticon stands where reading begins, the time where it ends.
void playerChatEmotion::place(const ChatRecord& record, Bubble bubble) {
    const BubbleLook& look = lookOf(bubble);
    const auto [width, height] = size();
    const bool fromArrow = (record.align != 0) == VeskDFIsRA();
    const float start = fromArrow ? look.arrow : look.far, end = fromArrow ? look.far : look.arrow;
    imgEmotion_.setPosition(VeskDFPoint({width - start, height - look.top}, width));
    label_share_1_.setPosition(VeskDFPoint({width - start, height - look.top - imgEmotion_.size().h}, width));
    textInfo_.setPosition(VeskDFPoint({end, look.bottom}, width));
}
