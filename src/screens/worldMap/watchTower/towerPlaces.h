#pragma once
#include <string>

#include "base/records/worldmap.h"

/// What stands at a march's goal. An ally's city has his name: the alarm is for the player's troops there, not for his own city.
std::string reOutDoor(const MapEnd& to);
