/*
 * Looks up offsets and waypoints of the opening battle by type number; an unknown type gives a
 * zero vector or an empty span.
 */
#include "base/constants/cityBuildConstDef.h"

glm::vec2 cityBuildConstDef::attackOffset(int type) {
    static constexpr glm::vec2 offsets[] = {{590, -731}, {800, -636}, {880, -640}, {-730, 570},
                                            {-680, 510}, {-780, 580}, {-880, 640}, {-858, 680}};
    // Types count from 1, the table from 0: type 4 reads offsets[3], {-730, 570}.
    return attackOffset_Type1 <= type && type <= attackOffset_Type8 ? offsets[type - attackOffset_Type1] : glm::vec2{};
}

std::span<const glm::vec2> cityBuildConstDef::movePoints(int moveType) {
    // Static, because the returned span only refers to these points and must outlive the call.
    static constexpr glm::vec2 toTheGate[] = {{3675, 750}}, scouting[] = {{3777, 654}};
    switch (moveType) {
        case moveType1:
        case moveType2: return toTheGate;
        case moveType3: return scouting;
        default: return {};
    }
}
