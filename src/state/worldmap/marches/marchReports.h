#pragma once
#include <optional>

#include "app/records/ids.h"
#include "app/records/marches.h"

class Realm;

/// Tells a lord what happened to his troops.
void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report);
/// What weighs most of all that was told before anybody listened, as while an absence is caught up; of equals the last. It is told once.
std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMissedReport();
