#include "screens/alliance/mobilization/tasks/allianceTaskLogItem.h"

#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/alliance/mobilization/tasks/taskLogLine.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceTaskLogItem)

allianceTaskLogItem::allianceTaskLogItem(engine::Body body) : baseView(std::move(body)) {
    onRowTap(icon_, [] { VeskDSendMessage(MESSAGE_ALLIANCE_HIDE_LOGS{}); });
    engine::setTouch(icon_, engine::Touch::Pass);
}

void allianceTaskLogItem::init(const MobilizationLogEntry& entry) {
    constexpr float widest = 350, lowest = 30, frame = 30, frameWidth = 515;
    const auto line = taskLogLine(entry);
    const bool isEmpty = !entry.tasktypeid;
    words_.setFit(engine::Fit::Natural, {});
    words_.setText(isEmpty ? i18n("common_text_3629") : line ? line->text : "undefined");
    time_.setVisible(!isEmpty);
    if (line && !isEmpty) {
        words_.setColour(line->colour);
        ground_.setFrame(line->frame);
        time_.setText(line->time);
    }
    if (words_.drawnSize().w > widest) words_.setFit(engine::Fit::Wrap, {widest, 0});
    height_ = std::max(lowest, words_.drawnSize().h) + frame;
    ground_.setSize({frameWidth, height_});
    node().setSize({getItemWidth(), height_});
    for (engine::Node* part : std::initializer_list<engine::Node*>{&ground_, &words_, &time_, &icon_})
        part->setPosition({part->position().x, height_ / 2});
}

void allianceTaskLogItem::disableEvent() { engine::setTouch(icon_, engine::Touch::Off); }
