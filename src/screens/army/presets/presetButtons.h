#pragma once
#include <span>
#include <vector>

#include "engine/widget/widgets.h"

// The row of presets that the army's screen, the hunt's setup and others show; a button's tag is its preset's number.

/// The layout's four buttons "Button_team_1" to "Button_team_4". Who may keep more presets gets a button for each, closer together.
std::vector<engine::Button*> presetButtons(engine::Node& screen, const engine::Fn<int>& tapped);
/// For whoever fills a team: the layout's "Button_team" once for each preset. More than four also take the place of "Text_presets".
void addPresetChoice(engine::Node& screen, const engine::Fn<int>& tapped);
/// Each shows its preset's name, or its number as long as it has none.
void namePresets(std::span<engine::Button* const> buttons);
/// For whoever chooses one.
void greyEmptyPresets(std::span<engine::Button* const> buttons);
