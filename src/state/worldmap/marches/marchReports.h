#pragma once
#include <optional>

#include "app/records/ids.h"
#include "app/records/marches.h"

class Realm;
struct MapObject;

/// The place of a battle, for its report.
BattlePlace battlePlaceOf(const MapObject& object);
/// Tells a lord what happened to his troops. Who isn't there reads of it when he is back.
void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report);
/// Of all that the player hasn't read, what weighs most, and with that he has read all: the dead, else the wounded, else an attack on his
/// troops, else other news of them, before what others brought him; of equals the latest.
std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMarchReport();
