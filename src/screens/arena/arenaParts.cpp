/*
 * Draws a player's head and orders troops for several screens.
 */
#include "screens/arena/arenaParts.h"

#include "ui/widgets/commonHead.h"

void showArenaHead(engine::Node& place, const ArenaPlayer& player, bool isGrey) {
    auto& head = place.attach<commonHead>();
    // An icon number below 1 becomes 1.
    head.setHeadSprite(std::max<int64_t>(1, player.iconID), player.avatar);
    head.setTouchEnabled(false);
    head.setGray(isGrey);
}

void sortArenaTroops(std::vector<TroopCount>& troops) {
    const auto armyOf = [](const TroopCount& troop) { return troop.id % 1000; };
    std::ranges::stable_sort(troops, [&](const TroopCount& one, const TroopCount& other) {
        const int64_t a = armyOf(one), b = armyOf(other);
        // The last two digits count first, downwards, then the hundreds upwards: 203, 204, 104
        // becomes 104, 204, 203.
        return a % 100 != b % 100 ? a % 100 > b % 100 : a < b;
    });
}
