#pragma once
#include <optional>
#include <string_view>

#include "app/records/scenes.h"

class baseView;

// What everybody asks of the main scene. Any other scene answers nothing.

/// The city ("mainCityView") or the map ("worldMapView"); with a name only the view of that name.
baseView* VeskDCurrentSceneShowView(std::string_view targetName = {});
/// The step of the tutorial that runs now.
std::optional<int> VeskDIsGameGuide();
/// Hides or shows what lies under a panel, as long as the panel is open; without one until the next such call.
void VeskDHideCurrentSceneViewAndMainUI(HideData hideData, engine::Node* owner = nullptr);

/// When the player is idle in the city, asks for the consent to notices, once.
void VeskDShowPopUpView();
void VeskDShowNoticeApplyView();
