#include "ui/panels/press.h"

#include "engine/input/touch.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/sound.h"

void onPress(engine::Button& button, engine::Fn<> act) {
    button.onClick([act = std::move(act)] {
        VeskDPlaySound();
        act();
    });
}

void onRowTap(engine::Node& row, engine::Fn<> act) {
    engine::onTap(row, [act = std::move(act)](engine::Touch&) {
        VeskDPlaySound();
        act();
    });
}

void setUsable(engine::Button& button, bool usable) {
    button.setEnabled(usable);
    button.setBright(usable);
}
