#pragma once
#include <cstdint>
#include <utility>
#include <vector>

namespace engine {
class Cells;
}

/// The crafts of the brave statue: technologies that open with its stars, some with each quality that it reaches.
namespace technologyLocalData {
struct Quality {
    int quality = 1;
    std::pair<int64_t, int> lvLimit;    // a building and the stars that it must be able to reach
    std::vector<int64_t> technologyID;  // in the order of their stars

    void read(const engine::Cells& cells);
};
const std::vector<Quality>& processData();  // from quality 1 on
/// Qualities that the statue can reach.
std::vector<Quality> reachableQualities();

/// How far the player is with a craft.
struct Process {
    int64_t technologyID = 0;
    bool isUnlock = false;  // the statue has the stars for its next level
    bool isStudying = false;
    int lv = 0;  // those stars
};
Process processOf(int64_t technologyID);
}  // namespace technologyLocalData
