#pragma once
#include "app/game/marchLists/placeLink.h"
#include "app/records/worldmap.h"

/// What stands at a march's goal. An ally's city has his name: the alarm is for the player's troops there, not for his own city.
std::string reOutDoor(const MapEnd& to);
/// Coordinates as the watch tower's screens underline them.
void linkToTowerPlace(engine::Text& text, engine::Fn<> tapped);
