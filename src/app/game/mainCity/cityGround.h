#pragma once
#include "engine/scene/node.h"

/// Everything of the city that never changes: land, water, streets, sky.
class cityGround : public engine::Node {
public:
    cityGround();
};
