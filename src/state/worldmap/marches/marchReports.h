#pragma once
#include <optional>

#include "app/records/ids.h"
#include "app/records/marches.h"

class Realm;
struct MapObject;

/// The place of a battle, for its report.
BattlePlace battlePlaceOf(const MapObject& object);
/// Tells a lord what happened to his troops; who plays another account now hears of it when he is back.
void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report);
/// The dead, else the wounded, else an attack on his troops, else news of them, before what others brought him; of equals the later one.
bool outweighs(const MESSAGE_WORLD_MAP_MARCH_REPORT& later, const MESSAGE_WORLD_MAP_MARCH_REPORT& earlier);
/// What weighs most of all that was told before anybody listened, as while an absence is caught up or he played another account. It is told
/// once.
std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMissedReport();
