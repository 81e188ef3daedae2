#include "screens/alliance/allianceLogSingle.h"

#include "screens/alliance/logLine.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceLogSingle)
REGISTER_VIEW(allianceLogTimeSingle)

allianceLogSingle::allianceLogSingle(engine::Body body) : baseView(std::move(body)) {}

void allianceLogSingle::setTouchEventCallBack(engine::Fn<const AllianceLog&> handle) {
    onRowTap(touch_, [this, handle] { handle(AllianceLog(tableSingleData_)); });
}

void allianceLogSingle::initData(const AllianceLog& log, bool isLast) {
    constexpr float wrapWidth = 480, oneLineWidth = 420, leastHeight = 69, leastPlate = 56;
    tableSingleData_ = log;
    LogLine line = logLineOf(log, isLast);
    if (isLast) {
        std::ranges::replace(line.sentence, '\n', ' ');
        line.sentence = VeskDConvertOmissionText(oneLineWidth, line.sentence, sentence_.style());
    }
    sentence_.setText(line.sentence);
    sentence_.setColour(line.tone);
    icon_.setFrame(line.icon);

    const float textHeight = VeskDGetAutoHeightLabel(sentence_, wrapWidth) + 20, height = std::max(leastHeight, textHeight + 20);
    node().setSize({node().size().w, height});
    touch_.setSize({touch_.size().w, height});
    plate_.setSize({plate_.size().w, std::max(leastPlate, textHeight + 10)});
    for (engine::Node* part : std::array<engine::Node*, 3>{&plate_, &sentence_, &icon_})
        part->setPosition({part->position().x, height / 2});
}
