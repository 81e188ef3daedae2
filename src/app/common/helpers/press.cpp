#include "app/common/helpers/press.h"

#include "app/common/helpers/sound.h"
#include "app/common/nodes/refit.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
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

void passOverHastyTaps() {
    constexpr float untilSeen = 0.7f, aboveAll = 900000;
    const auto shield = engine::create<engine::Node>();
    fillScreen(*shield);
    engine::setTouch(*shield, engine::Touch::Swallow);
    engine::scene().add(shield, aboveAll);
    engine::scheduler().once(shield->id(), untilSeen, [shield = shield.get()] { shield->remove(); });
}
