#pragma once
#include "engine/object/types.h"

namespace engine {
/// What an emitter's particles are like.
struct Emitter {
    enum Property {
        Duration,
        Rate,
        Life,
        Speed,
        Angle,
        X,
        Y,
        GravityX,
        GravityY,
        Radial,
        Tangential,
        StartSize,
        EndSize,
        StartSpin,
        EndSpin,
        StartRed,
        StartGreen,
        StartBlue,
        StartAlpha,
        EndRed,
        EndGreen,
        EndBlue,
        EndAlpha,
        Count
    };
    struct Spread {
        float value = 0, spread = 0;
    };
    std::array<Spread, Count> values{};
    std::string picture = "dot";
    int total = 25;
    bool additive = false;

    Emitter();
    static std::optional<Property> property(std::string_view name);
};

/// Read once and kept.
const Emitter& findEmitter(const std::string& name);
}  // namespace engine
