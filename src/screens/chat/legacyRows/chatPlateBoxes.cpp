/*
 * Centres a text on a plate in a row of full width. The date box sets its fixed measures once, in
 * its constructor; the notice box measures each text and fits plate and row around it.
 */
#include "screens/chat/legacyRows/chatPlateBoxes.h"

#include "screens/chat/legacyRows/chatMessageBox.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"

chatPlateBox::chatPlateBox() : text_(add(engine::create<engine::Text>(), 1)), plate_(add(engine::create<engine::Image>())) {
    plate_.setFrame("frame_mailinfo_10.png");
}

void chatPlateBox::layOut(engine::Size plate, float height, float middle) {
    setSize({chatMessageBox::rowWidth, height});
    plate_.setSize(plate);
    for (engine::Node* part : std::initializer_list<engine::Node*>{&plate_, &text_}) part->setPosition({size().w / 2, middle});
}

chatDateBox::chatDateBox() {
    text_.setStyle({.size = 20, .align = engine::Align::Centre, .font = "default"});
    layOut({160, 34}, 90, 40);
}

void chatSystemInfoBox::initWithData(const ChatRecord& record) {
    constexpr float widest = 400, aroundPlate = 20;
    text_.setStyle({.size = 20, .align = VeskDFLabelR()});
    // The box is reused, and the last notice may have been held to a width, so the natural fit is
    // restored before measuring.
    text_.setFit(engine::Fit::Natural, {});
    text_.setText(record.content);
    // A text that is too wide, or whose natural width comes out as 0, is held to 400.
    if (const float width = text_.size().w; width == 0 || width > widest) VeskDGetAutoHeightLabel(text_, widest);
    // A text of 100 by 24 gets a plate of 132 by 36 in a row 56 high, with its middle at 28.
    const engine::Size plate{text_.size().w + 32, text_.size().h + 12};
    const float height = plate.h + aroundPlate;
    layOut(plate, height, height / 2);
}
