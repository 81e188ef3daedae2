#pragma once
#include "app/game/marchLists/placeLink.h"
#include "app/records/worldmap.h"

/// What stands at a march's goal.
std::string reOutDoor(const MapEnd& to);
/// Coordinates as the watch tower's screens underline them.
void linkToTowerPlace(engine::Text& text, engine::Fn<> tapped);
