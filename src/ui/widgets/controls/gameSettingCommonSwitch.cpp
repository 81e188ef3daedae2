#include "ui/widgets/controls/gameSettingCommonSwitch.h"

#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(gameSettingCommonSwitch)

gameSettingCommonSwitch::gameSettingCommonSwitch(engine::Body body) : baseView(furnished(std::move(body), "gameSettingCommonSwitch")) {
    box_.onChange([this](bool on) {
        VeskDPlaySound();
        showKnob(on, 0.12f);
        flipped_(on);
    });
    showKnob(false, 0);
}

void gameSettingCommonSwitch::setVal(bool on) {
    const bool changes = box_.checked() != on;
    box_.setChecked(on);
    if (changes) showKnob(on, 0);
}

void gameSettingCommonSwitch::setEnabledTouch(bool enabled) {
    engine::setTouch(box_, enabled ? engine::Touch::Swallow : engine::Touch::Off);
}

/// On is where reading ends.
void gameSettingCommonSwitch::showKnob(bool on, float seconds) {
    const float reach = node().size().w / 2 - node().size().h / 2;
    const engine::Vec2 to{node().size().w / 2 - VeskDFSign(on ? reach : -reach), node().size().h / 2};
    knob_.stopActions();
    if (seconds > 0) knob_.run(engine::moveTo(seconds, to));
    else knob_.setPosition(to);
}
