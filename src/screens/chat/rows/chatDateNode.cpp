/*
 * Draws a date plate from one half picture and its mirror image, with the record's content on it.
 * The constructor builds the plate at its fixed size, and init only exchanges the words.
 */
#include "screens/chat/rows/chatDateNode.h"

#include "screens/chat/rows/chatNodeFactory.h"
#include "ui/nodes/htmlRichText.h"

static const chatNodeClass dateRow = chatNodeClass::of<chatDateNode>({gChatNodeType::date});

chatDateNode::chatDateNode() {
    constexpr engine::Vec2 middle{300, 45};
    constexpr engine::Colour brown{97, 52, 19};
    setSize(measureSize({}));
    for (const bool isRight : {false, true}) {  // each half of the plate is drawn once
        engine::Sprite& half = add(engine::create<engine::Sprite>("frame_yjyh_zdbt_01.png"));
        half.setScale(0.8f);
        half.setFlip(isRight, false);
        // The left half is anchored at its right edge and the other at its left, so they meet at
        // the middle.
        half.setAnchor({isRight ? 0 : 1, 0.5f});
        half.setPosition(middle);
    }
    text_ = VeskDCreateHtmlRichText({.fontSize = 20, .hAlign = engine::Align::Centre, .pos = middle});
    text_->setColour(brown);
    add(text_, 1);
}

void chatDateNode::init(const ChatRecordRef& data) {
    text_->setText(data->content);
    outline(*data);
}
