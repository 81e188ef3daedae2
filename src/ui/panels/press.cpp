#include "ui/panels/press.h"

#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/overlaps.h"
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

void letRest(engine::Node& node, float seconds) {
    engine::Node& cover = node.parent()->add(engine::create<engine::Node>(), node.z() + 1);
    cover.setSize(node.size());
    cover.setAnchor(node.anchor());
    cover.setPosition(node.position());
    engine::setTouch(cover, engine::Touch::Swallow);
    engine::setOverlaps(cover);
    cover.run(engine::sequence({engine::delay(seconds), engine::removeSelf()}));
}
