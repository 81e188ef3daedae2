#include "screens/city/ring/cityBuildMoveTip.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildMoveTip)

cityBuildMoveTip::cityBuildMoveTip() : basePanel("cityBuildMoveTip") {
    child<engine::Button>("btnClose").onClick([this] {
        VeskDPlaySound();
        close();
    });
}

void cityBuildMoveTip::open(const engine::Value& record) { tip_.setText(record.value("text", i18n("city_text_move", {{"count", 3}}))); }

void cityBuildMoveTip::showTip(std::string_view text) {
    tip_.setText(text);
    if (!node().inScene()) show();
}

void cityBuildMoveTip::close(engine::Node* sender, engine::Phase phase) {
    if (phase != engine::Phase::Ended) return;
    if (stop_) stop_();
    else basePanel::close(sender, phase);
}
