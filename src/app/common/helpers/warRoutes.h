#pragma once

namespace engine {
class Object;
}

/// Where the wars between kingdoms lead the player by themselves: onto their maps, home again, and to their results.
void followWars(const engine::Object* listener);
