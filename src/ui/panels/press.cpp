#include "app/common/helpers/press.h"

#include "app/common/helpers/sound.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"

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
