#pragma once
#include <string>

#include "base/records/allianceEvents.h"
#include "engine/object/value.h"
#include "engine/scene/node.h"

/// What the screens about enemies have in common.
namespace counterEnemies {
std::string nameOf(const CounterEnemy& enemy);
/// The head, name, castle and hostility at the top of both pop-ups.
void showHead(engine::Node& view, const CounterEnemy& enemy);
/// Asks where he is, and goes there.
void leadTo(Uid enemy);
/// What a call for help in the chat says of an enemy; none when something is missing or his city isn't on the map.
std::optional<CounterEnemy> readCall(const engine::Value& values);
/// For screens that are opened by their names alone.
CounterEnemy example();
}  // namespace counterEnemies
