/*
 * Builds the row of preset buttons and keeps their looks in step with the stored armies.
 * presetButtons gathers the layout's four buttons, adds clones where the privilege allows more,
 * then tags them from 1 upwards. namePresets and greyEmptyPresets find a button's army by that
 * tag, so the tags must be set before either runs.
 */
#include "app/game/buildView/troopFlagView/presetButtons.h"

#include "app/common/helpers/sound.h"
#include "app/common/nodes/mirroring.h"
#include "app/constdef/exaltedPrivilegeDef.h"
#include "engine/scene/part.h"
#include "state/army/armyCtrl.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"

using engine::Button;
using engine::part;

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
        // Centres the row on 0 in steps of 80: with 6 presets the values before VeskDFSign run
        // from 200 down to -200. The index stays within bounds because the vector holds the larger
        // of 4 and count.
        for (int i = 0; i < count; ++i)
            buttons[size_t(i)]->setPosition({VeskDFSign(pitch * (float(count - 1) / 2 - float(i))), first.position().y});
    }
    for (int preset = 1; Button * button : buttons) {
        button->tag = preset;
        button->onClick([tapped, preset] {
            VeskDPlaySound();
            tapped(preset);
        });
        ++preset;
    }
    namePresets(buttons);
    return buttons;
}

void greyEmptyPresets(std::span<Button* const> buttons) {
    for (Button* button : buttons) button->setBright(VeskDGetCtrl<armyCtrl>().hasArmyCompile(int(button->tag)));
}

void namePresets(std::span<Button* const> buttons) {
    for (Button* button : buttons)
        part<engine::Text>(*button, "Text_teamNum")
            .setText(VeskDGetCtrl<armyCtrl>().getArmyCompileName(int(button->tag)).value_or(std::to_string(button->tag)));
}
