#include "screens/alliance/mobilization/tasks/allianceTaskLogView.h"

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/mobilization/tasks/taskLogLine.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceTaskLogView)

allianceTaskLogView::allianceTaskLogView()
    : touchBaseView("allianceTaskLogView"), log_(VeskDGetCtrl<playerMobilizationCtrl>().getOperateLog()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3565"));
    onPress(child<engine::Button>("Button_older"), [this] {
        closePanel();
        VeskDOpenPanel("allianceTaskLogScrollView");
    });
    template_.setVisible(false);
    if (log_.empty()) log_.emplace_back();
    constexpr float rowHeight = 58;
    list_.setSource({.count = [this] { return int(log_.size()); },
                     .measure =
                         [this](int) {
                             return engine::Size{list_.size().w, rowHeight};
                         },
                     .make = [this](int) { return shownCopy(template_); },
                     .fill = [this](engine::Node& row, int index) { fill(row, log_[size_t(index)]); }});
    list_.refresh();
}

void allianceTaskLogView::fill(engine::Node& row, const MobilizationLogEntry& entry) const {
    constexpr engine::Colour grey{170, 170, 170};
    const TaskLogLine line = taskLogLine(entry).value_or(TaskLogLine{.text = i18n("common_text_3629"), .colour = grey});
    auto& words = engine::part<engine::Text>(row, "txt_content");
    words.setText(line.text);
    words.setColour(line.colour);
    engine::part<engine::Text>(row, "txt_time").setText(line.time);
}
