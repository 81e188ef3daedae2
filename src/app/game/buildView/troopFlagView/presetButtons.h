#pragma once
#include <span>
#include <vector>

#include "engine/widget/widgets.h"

// The row of presets that the army's screen and the hunt's setup show.

/// The layout's four buttons "Button_team_1" to "Button_team_4". Who may keep more presets gets a button for each, closer together.
std::vector<engine::Button*> presetButtons(engine::Node& screen, const engine::Fn<int>& tapped);
/// Each shows its preset's name, or its number as long as it has none.
void namePresets(std::span<engine::Button* const> buttons);
