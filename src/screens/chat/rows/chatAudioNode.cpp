/*
 * Draws a voice clip as a speaker and a number of seconds in a bubble. measureSize() stores the
 * plan in the record, and showContent() takes its places from there, so a record has to be
 * measured before it is drawn. Drawing ends in setPlayStatus(), which can also be called alone
 * when playback starts or stops.
 */
#include "screens/chat/rows/chatAudioNode.h"

#include <cmath>

#include "engine/action/action.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "state/chat/chatSkinRead.h"

static const chatNodeClass clip = chatNodeClass::of<chatAudioNode>({gChatNodeType::audio});

chatAudioNode::chatAudioNode()
    : icon_(add(engine::create<engine::Sprite>("et_laba_display03.png"), 1)), length_(add(engine::create<engine::Text>(), 1)) {
    icon_.setAnchor({0.5f, 0});
}

engine::Size chatAudioNode::measureSize(const ChatRecordRef& data) {
    if (isMeasured(*data)) return data->measures->bubble.size;
    constexpr float shortest = 100, longest = 230, height = 32, fullSeconds = 60;
    auto measures = std::make_shared<ChatMeasures>();
    // chooseSkin() also writes the record's showBubbleId, from which showContent() and
    // setPlayStatus() take their colours.
    measureBottom(*data, chatBubbleNode::chooseSkin(data), {}, *measures);
    // 30 seconds give 100 + 130 / 2 = 165; from 60 seconds on the width stays at 230.
    measureBubble(data, {std::lerp(shortest, longest, std::min(1.f, float(data->audioLen) / fullSeconds)), height}, *measures);
    data->measures = std::move(measures);
    return data->measures->bubble.size;
}

/// The speaker stands at one end and looks towards the portrait or away from it, as the bubble does; the seconds stand at the other end.
void chatAudioNode::showContent(const ChatRecord& data) {
    constexpr float iconInset = 12, lengthSize = 22;
    const ChatBubblePlan& bubble = data.measures->bubble;
    const bool fromRight = data.preview && data.preview->isRA.value_or(false);
    const auto* skin = chatSkinRead::getBubbleCfg(data.showBubbleId);
    length_.setStyle({.size = lengthSize, .colour = skin ? skin->fontcolor_rgb : engine::Colour{}, .bold = true});
    length_.setText("\u200e" + std::to_string(data.audioLen) + "'\u200e");  // the mark stays behind its number in both directions
    // The width of the length depends on its text and style, so it is read after both are set.
    const float left = bubble.contentPos.x, right = left + bubble.contentSize.w, half = length_.size().w / 2;
    icon_.setPosition({fromRight ? right - iconInset : left + iconInset, bubble.contentPos.y});
    length_.setPosition({fromRight ? left + half : right - half, bubble.contentPos.y + bubble.contentSize.h / 2});
    icon_.setFlip(data.direction != gChatDirection::right, false);
    setPlayStatus(data.playStatus);
}

// One round shows pictures 1, 2, 3 and 1, so the first one stays for two steps where rounds meet.
engine::Action chatAudioNode::speakerTalks() {
    constexpr float perFrame = 0.25f;
    return engine::forever(engine::sequence(
        {engine::animate("et_laba_display%02d.png", 1, 3, perFrame), engine::animate("et_laba_display%02d.png", 1, 1, perFrame)}));
}

void chatAudioNode::setPlayStatus(int status) {
    const auto* skin = chatSkinRead::getBubbleCfg(data()->showBubbleId);
    const engine::Colour rest = skin ? skin->audiocolor_rgb : engine::Colour{54, 54, 54};
    const engine::Colour playing = skin ? skin->audioplaycolor_rgb : engine::Colour{127, 255, 0};
    // A running animation would go on changing the picture set below, and a repeated call would
    // add a second one to it.
    icon_.stopActions();
    icon_.setColour(status == gPlayStatus::playing_audio ? playing : rest);
    icon_.setFrame("et_laba_display03.png");
    if (status == gPlayStatus::playing_audio) icon_.run(speakerTalks());
}
