/*
 * Draws a notice as text on a plate in the middle of a fixed-width row. measureSize wraps the text
 * once and keeps it in the record's measures; init takes both its size and its text from there, so
 * the row drawn is as high as the row measured.
 */
#include "screens/chat/rows/chatSysTipNode.h"

#include "screens/chat/rows/chatMeasures.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "ui/nodes/mirroring.h"

using engine::Size;

static const chatNodeClass tipRow = chatNodeClass::of<chatSysTipNode>({gChatNodeType::systip});
static constexpr float rowWidth = 640, widestText = 400, tipSize = 20;
static constexpr Size aroundText{32, 12};
static constexpr float aroundPlate = 20;

chatSysTipNode::chatSysTipNode() : plate_(add(engine::create<engine::Image>())), text_(plate_.add(engine::create<engine::Text>())) {
    plate_.setFrame("frame_mailinfo_10.png");
}

Size chatSysTipNode::measureSize(const ChatRecordRef& data) {
    if (!data->measures) {
        const engine::TextStyle style{.size = tipSize, .align = isRA(*data) ? engine::Align::Right : engine::Align::Left};
        data->measures = std::make_shared<ChatMeasures>();
        data->measures->text = engine::layoutText(data->content, style, {widestText, 0}, engine::Fit::Wrap);
    }
    // Text 24 high gives a plate of 24 + 12 = 36 and a row of 56, which leaves 10 free above and
    // below the plate.
    return {rowWidth, data->measures->text->size().h + aroundText.h + aroundPlate};
}

void chatSysTipNode::init(const ChatRecordRef& data) {
    // Comes first because measureSize also fills data->measures, which the next line reads.
    setSize(measureSize(data));
    text_.show(data->measures->text);
    const Size words = text_.size(), plate{words.w + aroundText.w, words.h + aroundText.h};
    plate_.setSize(plate);
    plate_.setPosition({rowWidth / 2, size().h / 2});
    text_.setPosition({plate.w / 2, plate.h / 2});
    outline(*data);
}
