#pragma once
#include <map>
#include <span>

#include "engine/scene/node.h"
#include "state/worldMap/mapObject.h"
#include "state/worldMap/terrain.h"

/// Palms, crags and stones on the tiles on which nothing stands. They follow from the terrain, and have sprites only while in view.
class MapScenery {
public:
    MapScenery(engine::Node& layer, int64_t mapId) : layer_(layer), terrain_(mapId) {}
    void show(const engine::Rect& box, std::span<const MapObject> objects);

private:
    engine::Ref<engine::Sprite> plant(Tile tile);

    engine::Node& layer_;
    MapTerrain terrain_;
    std::map<std::pair<int, int>, engine::Ref<engine::Sprite>> tiles_;  // null: that one is bare
    std::vector<engine::Ref<engine::Sprite>> spare_;
};
