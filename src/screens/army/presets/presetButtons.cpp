/*
 * Makes the rows of preset buttons, either from the four that a layout draws or by cloning a
 * single pattern. Both ways end in numberPresets, which gives the buttons their tags and taps.
 * namePresets and greyEmptyPresets read the preset's number from the tag, so they must come after
 * it.
 */
#include "screens/army/presets/presetButtons.h"

#include "base/constants/exaltedPrivilegeDef.h"
#include "engine/scene/part.h"
#include "state/army/armyCtrl.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"

using engine::Button;
using engine::part;

// Numbers run from 1 in the order of the span. The lambda copies tapped, since the reference may
// be gone when a button is tapped.
static void numberPresets(std::span<Button* const> buttons, const engine::Fn<int>& tapped) {
    for (int preset = 1; Button * button : buttons) {
        button->tag = preset;
        button->onClick([tapped, preset] {
            VeskDPlaySound();
            tapped(preset);
        });
        ++preset;
    }
    namePresets(buttons);
}

std::vector<Button*> presetButtons(engine::Node& screen, const engine::Fn<int>& tapped) {
    constexpr int drawn = 4;
    constexpr float pitch = 80;
    const std::string stem = "Button_team_";
    std::vector<Button*> buttons;
    for (int preset = 1; preset <= drawn; ++preset) buttons.push_back(&part<Button>(screen, stem + std::to_string(preset)));
    if (VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::ARMY_COMPILE_LIMIT)) {
        const int count = VeskDGetCtrl<armyCtrl>().getArmyCompileCount();
        Button& first = *buttons.front();
        for (int preset = drawn + 1; preset <= count; ++preset) {
            buttons.push_back(static_cast<Button*>(&first.parent()->add(first.clone())));
            buttons.back()->name = stem + std::to_string(preset);
        }
        // Centres the row on x 0 before mirroring: five presets stand at 160, 80, 0, -80 and -160.
        // Without the privilege the buttons keep the layout's positions.
        for (int i = 0; i < count; ++i)
            buttons[size_t(i)]->setPosition({VeskDFSign(pitch * (float(count - 1) / 2 - float(i))), first.position().y});
    }
    numberPresets(buttons, tapped);
    return buttons;
}

void addPresetChoice(engine::Node& screen, const engine::Fn<int>& tapped) {
    constexpr int besideCaption = 4;
    constexpr float pitch = 74, captionWidth = 107;
    const int count = VeskDGetCtrl<armyCtrl>().getArmyCompileCount();
    const bool hasCaption = count <= besideCaption;
    part(screen, "Text_presets").setVisible(hasCaption);
    auto& pattern = part<Button>(screen, "Button_team");
    std::vector<Button*> buttons;
    for (int i = 0; i < count; ++i) {
        buttons.push_back(static_cast<Button*>(&pattern.parent()->add(pattern.clone())));
        buttons.back()->name += std::to_string(i + 1);
        // With the caption the offsets are 0, -74, -148 and so on. Without it the row starts 107
        // further along, in the caption's place: 107, 33, -41, -115, -189 for five.
        buttons.back()->setPosition(pattern.position() + engine::Vec2(VeskDFSign((hasCaption ? 0 : captionWidth) - pitch * float(i)), 0));
    }
    // Only after the loop, which needs the pattern for its clones, its parent and its position.
    pattern.remove();
    numberPresets(buttons, tapped);
    greyEmptyPresets(buttons);
}

void greyEmptyPresets(std::span<Button* const> buttons) {
    for (Button* button : buttons) button->setBright(VeskDGetCtrl<armyCtrl>().hasArmyCompile(int(button->tag)));
}

void namePresets(std::span<Button* const> buttons) {
    for (Button* button : buttons)
        part<engine::Text>(*button, "Text_teamNum")
            .setText(VeskDGetCtrl<armyCtrl>().getArmyCompileName(int(button->tag)).value_or(std::to_string(button->tag)));
}
