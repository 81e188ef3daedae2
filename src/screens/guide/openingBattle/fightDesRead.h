#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/object/types.h"

namespace engine {
class Cells;
}

/// One piece, soldier or effect of the opening battle. Times are seconds from when its part of the battle begins; without one it does not
/// do that.
struct FightUnit {
    std::string stateType;  // cityBuildConstDef::stateType_...
    std::string image;      // frame, until it acts
    std::string imageType;  // of a piece: c body, q wall, r turret, m gate
    engine::Vec2 pos{0};
    bool mirrored = false;
    float scale = 1, zOrder = 1;
    int eType = 0;  // cityBuildConstDef::effect_Type...
    bool isShow = true;
    std::optional<float> delay, move, attack, dead;
    int moveType = 0;
    float moveSpeed = 0;   // points a second
    int attackOffset = 0;  // how its missiles fly
    std::string direction = "wn";
    int soldierType = 0, subType = 0;
    void read(const engine::Cells& cells);
};

namespace fightDesRead {
/// In the order in which they are drawn and begin: res/tables/fight.csv.
const std::vector<FightUnit>& fightData();
}  // namespace fightDesRead
