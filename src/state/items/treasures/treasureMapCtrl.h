#pragma once
#include <optional>

#include "state/ctrl.h"

/// Treasure maps that were found whole: one page for each that the player holds, from 1. A map has no place before he looks at it.
class treasureMapCtrl : public Ctrl {
public:
    static constexpr int noPlace = 9999;
    struct Data {
        int x = noPlace, y = noPlace;
        int quality = 1;                // to 5
        int64_t disappearLeftTime = 0;  // s until the map ends
        bool isMarch = false;           // somebody is on his way there
        bool isEndCD = true;            // it can be moved
        int64_t refreshLeftTime = 0;    // s until then
        int treasureMapType = 1;        // to 8: the direction from the city, counter-clockwise from the right
    };
    std::optional<Data> getTreasureMapDataByIndex(int page) const;  // none before it was asked for

    void sendTreasureMapByRange(int first, int last);  // MESSAGE_ITEM_TREASUREMAP_INFO_BACK
    /// Moves it, or gives it its first place: MESSAGE_ITEM_TREASUREMAP_REFRESH_BACK.
    void sendRefresh(int page);
};
