#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/action/action.h"
#include "engine/widget/widgets.h"

/// The small goods that fly from a building when it is harvested, and how each kind of them moves.
class CityBuildSpritePool {
public:
    /// Makes some ahead of use.
    void init();
    /// One that was used before looks as it did then; a new one as the goods of that building.
    engine::Ref<engine::Sprite> getSprite(int64_t buildID);
    void addToSpritePool(engine::Ref<engine::Sprite> sprite);
    /// Also ends those that still fly.
    void removeAll();

    /// "animation_iron", .._steel, .._food, .._wood, .._crystal; null before init().
    const engine::Action* getAnimation(std::string_view name) const;
    static constexpr std::string_view collectNode = "mainCityView_batchNode_collect";  // of the running scene: they fly in it

private:
    std::vector<engine::Ref<engine::Sprite>> tblCollectSpritePool;
    std::map<std::string, engine::Action, std::less<>> animations_;
};
inline CityBuildSpritePool& cityBuildSpritePool = *new CityBuildSpritePool;  // outlives the engine
