/*
 * Shows a message's words in a bubble. measureWords wraps the text, adds an optional line on top
 * and a tip below, works out the bubble and stores it all in the record's measures; showContent
 * only places that result. measureSize works with the full width and leaves measured records
 * alone, while a node's own measure uses the limit from setMaxtextw, so the line breaks depend on
 * which of them reaches a record first.
 */
#include "screens/chat/rows/chatTextNode.h"

#include "base/constants/chatLineDef.h"
#include "base/text/i18n.h"
#include "base/text/legible.h"
#include "engine/input/touch.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "state/chat/chatSkinRead.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/htmlRichText.h"

static const chatNodeClass words = chatNodeClass::of<chatTextNode>({gChatNodeType::text});

chatTextNode::chatTextNode() : text_(add(engine::create<engine::Text>(), 1)) {
    text_.setAnchor({0, 0});
    enableCache(true);
    engine::onTap(text_, [this](engine::Touch& touch) { richHandle_(text_, touch); });
    engine::setTouch(text_, engine::Touch::Pass);
}

void chatTextNode::enableCache(bool on) { VeskDChangeTextToHtml(text_).enableCache(on); }

/// Below a translation stands the language from which it was made, below a wish that it is granted.
static std::optional<std::string> tipOf(const ChatRecord& data) {
    // The record's own tip comes first, then a wish that is no longer open, then the translation.
    // A wish of 0 means that the message holds none.
    if (data.preview && data.preview->bottomTextTip) return data.preview->bottomTextTip;
    const int64_t wish = chatFunctions::wishIn(data);
    if (wish && !VeskDGetCtrl<collectSalaryCtrl>().isOpenWish(wish)) return i18n("treasuremap_text_ended");
    const bool translated = data.dataType == gChatDataType::dataType_text && data.isShowTranslate && data.translation;
    return translated ? std::optional(data.translation->translateInfo) : std::nullopt;
}

engine::Size chatTextNode::measureSize(const ChatRecordRef& data) {
    if (!isMeasured(*data)) measureWords(data, maxWidth);
    return data->measures->bubble.size;
}

void chatTextNode::measureWords(const ChatRecordRef& data, float width) {
    constexpr float topSize = 18;
    const auto& skin = chatBubbleNode::chooseSkin(data);
    auto measures = std::make_shared<ChatMeasures>();
    const engine::TextStyle style{
        .size = skin.fontsize, .colour = skin.fontcolor_rgb, .align = alignOf(*data), .byPlayer = !data->isSysMsg};
    // A preview may fix the content's size: the words then wrap inside it, and the bubble is built
    // around that size instead of around the words. Without one only the width is limited.
    const std::optional<engine::Size> place = data->preview ? data->preview->contentSize : std::nullopt;
    measures->text =
        engine::layoutText(legible(data->text, skin.fontcolor_rgb), style, place.value_or(engine::Size(width, 0)), engine::Fit::Wrap);
    if (!data->topText.empty()) measures->topText = engine::layoutText(data->topText, {.size = topSize});
    measureBottom(*data, skin, tipOf(*data), *measures);
    engine::Size content = place.value_or(measures->text->size());
    // Words that take no width, such as an empty text, would leave the content with none, so it
    // gets the full width.
    if (content.w == 0) content.w = width;
    measureBubble(data, content, *measures);
    data->measures = std::move(measures);
}

void chatTextNode::showContent(const ChatRecord& data) {
    text_.show(data.measures->text);
    text_.setPosition(data.measures->bubble.contentPos);
}
