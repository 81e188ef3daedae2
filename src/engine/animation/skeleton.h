#pragma once
#include "engine/object/types.h"
#include "engine/texture/recipe.h"

namespace engine {
/// A value over the time of a gesture, from 0 to 1, eased between its keys.
struct Course {
    std::vector<Vec2> keys;
    float at(float time) const;
};

/// How a body is put together and how it moves, from res/art/figures/.
struct Skeleton {
    struct Limb {
        std::string name, recipe, only;  // "$hat": the costume's
        std::string turns;               // instead of a recipe: the stem of a model's frames, STEM_up_1 to STEM_down_7
        Vec2 pivot{0}, at{0};            // pivot: share of its own picture
        float turn = 0;
        bool mirror = false;
        int on = -1;  // an earlier limb
    };
    struct Move {
        int limb = 0;
        Course turn, rise, stretch;
    };
    struct Gesture {
        std::vector<std::string> names;
        float seconds = 1;
        std::vector<Move> moves;
    };
    Size size;
    std::vector<Limb> limbs;
    std::vector<Gesture> gestures;  // the first one never stops
    const Gesture* gesture(std::string_view name) const;
};

/// What one figure wears and holds.
struct Costume {
    const Skeleton* skeleton = nullptr;
    std::map<std::string, std::string> recipes;  // by "$cloth", "$face", "$hat"
    std::set<std::string> has;                   // limbs that only some have
    std::string symbol;
    Tones tones;
};
/// The one of res/tables/figures.csv. Kept, so its address stands for it.
const Costume& findCostume(const std::string& name);
}  // namespace engine
