#pragma once
#include "engine/scene/node.h"

namespace engine {
/// A VirtualList whose content is broader than its view, across the way that it flows: its columns share that breadth.
struct ListBreadth : Behaviour {
    using Behaviour::Behaviour;
    float points = 0;
};
}  // namespace engine
