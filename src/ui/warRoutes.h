#pragma once
#include <optional>

#include "base/records/mapChanges.h"
#include "engine/object/fn.h"

namespace engine {
class Object;
}

/// Before his city leaves its place for a war, or for the palace: his marches come home with it, and allies stop guarding it. Who
/// has either is asked first.
void askBeforeCityLeaves(engine::Fn<> go);

/// Where the wars between kingdoms lead the player by themselves: onto their maps, home again, and to their results.
void followWars(const engine::Object* listener);

/// The oldest thing that his battlefield has announced, also while he was in his city, and that he still has to see. It waits no longer.
std::optional<MESSAGE_WORLD_MAP_WAR_NEWS> takeWarNews();
