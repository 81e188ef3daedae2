/*
 * Lists the city tiles of both camps; the northern ones are the southern with their coordinates
 * swapped, place by place.
 */
#include "base/constants/remainsWarDef.h"

std::span<const Tile> RW_PLAYER_CAMP_POS(int camp) {
    static constexpr Tile south[] = {{2, 67}, {2, 64}, {5, 67}, {2, 61}, {8, 67}, {5, 61}, {8, 64}, {8, 61}};
    static constexpr Tile north[] = {{67, 2}, {64, 2}, {67, 5}, {61, 2}, {67, 8}, {61, 5}, {64, 8}, {61, 8}};
    if (camp == RW_CAMP::SOUTH) return south;
    // Any number but SOUTH ends here, even one that is no camp.
    return north;
}
