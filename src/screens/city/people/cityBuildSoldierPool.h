#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "engine/widget/widgets.h"

/// Soldiers that stand nowhere just now, to be shown again. What was put in last is taken out first.
class CityBuildSoldierPool {
public:
    struct Taken {
        engine::Ref<engine::Sprite> sprite;
        bool fromPool = false;
    };
    /// A soldier of that kind (worldMapDefine) who looks that way. One who stood that way before comes back as he was.
    Taken getSoldierSprite(int soldierType, std::string_view direction, std::string_view index = "01");
    /// The caller detaches it then.
    void addToSoldierPool(int soldierType, std::string_view direction, engine::Ref<engine::Sprite> sprite);
    void removeAll();

    static std::string_view standingDirection(int soldierType);

private:
    using Pool = std::vector<engine::Ref<engine::Sprite>>;
    std::map<int, Pool> tblSoldierTypePool;    // by kind: they stand as soldiers of their kind do
    Pool tblSoldierPool, tblSoldierPoolElite;  // of any frame: they get another
};
inline CityBuildSoldierPool& cityBuildSoldierPool = *new CityBuildSoldierPool;  // outlives the engine
