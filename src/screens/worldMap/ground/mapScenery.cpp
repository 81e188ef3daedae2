#include "screens/worldMap/ground/mapScenery.h"

#include "engine/texture/texture.h"
#include "screens/worldMap/mapProjection.h"
#include "state/worldMap/mapNoise.h"

using engine::Vec2;
using Ground = MapTerrain::Ground;

namespace {
constexpr struct Plant {
    Ground ground;
    std::string_view frame;
    float share;  // of that ground's tiles
} plants[] = {
    {Ground::Grass, "map_palms_1", 0.17f},  {Ground::Grass, "map_palms_2", 0.2f},     {Ground::Grass, "map_palms_3", 0.2f},
    {Ground::Grass, "map_shrub", 0.14f},    {Ground::Grass, "map_tuft", 0.12f},       {Ground::Rock, "map_crag_1", 0.3f},
    {Ground::Rock, "map_crag_2", 0.3f},     {Ground::Rock, "map_crag_3", 0.4f},       {Ground::Sand, "map_tuft", 0.035f},
    {Ground::Sand, "map_cactus", 0.022f},   {Ground::Sand, "map_stones_1", 0.008f},   {Ground::Sand, "map_stones_2", 0.008f},
    {Ground::Sand, "map_deadTree", 0.008f}, {Ground::BlackLand, "map_spikes", 0.07f}, {Ground::BlackLand, "map_deadTree", 0.02f},
    {Ground::Water, "map_palms_2", 0.25f},  {Ground::Water, "map_palms_3", 0.2f},     {Ground::Water, "map_tuft", 0.3f},
};
constexpr float scatter = 0.5f;   // tiles
constexpr float dryFeet = -0.2f;  // tiles from the water
enum Draw : uint32_t { Kind = 50, AlongX, AlongY, Growth };

const Plant* drawPlant(Ground ground, float lot) {
    for (const Plant& plant : plants)
        if (plant.ground == ground && (lot -= plant.share) < 0) return &plant;
    return nullptr;
}
}  // namespace

void MapScenery::show(const engine::Rect& box, std::span<const MapObject> objects) {
    const auto isWanted = [&](Tile tile) {
        return box.contains(mapProjection::middleOf(tile)) &&
               std::ranges::none_of(objects, [&](const MapObject& object) { return object.area().contains(tile); });
    };
    std::erase_if(tiles_, [&](const auto& shown) {
        if (isWanted({shown.first.first, shown.first.second})) return false;
        if (shown.second) spare_.push_back(shown.second), shown.second->remove();
        return true;
    });
    mapProjection::tilesUnder(box).within(terrain_.tiles()).forEach([&](Tile tile) {
        if (!tiles_.contains({tile.x, tile.y}) && isWanted(tile)) tiles_[{tile.x, tile.y}] = plant(tile);
    });
}

engine::Ref<engine::Sprite> MapScenery::plant(Tile tile) {
    const auto lot = [&](Draw draw) { return mapNoise::share(tile.x, tile.y, terrain_.seed() + draw); };
    const Plant* kind = drawPlant(terrain_.groundOf(tile), lot(Kind));
    const Vec2 place = Vec2(tile.x, tile.y) + 0.5f + (Vec2(lot(AlongX), lot(AlongY)) - 0.5f) * scatter;
    if (!kind || terrain_.depthsAt(place).water > dryFeet) return nullptr;

    if (spare_.empty()) spare_.push_back(engine::create<engine::Sprite>());
    const engine::Ref<engine::Sprite> sprite = spare_.back();
    spare_.pop_back();
    sprite->setFrame(kind->frame);
    sprite->setAnchor(engine::frameFoot(kind->frame));
    sprite->setScale(0.82f + 0.18f * lot(Growth));
    sprite->setPosition(mapProjection::pointOf(place));
    layer_.add(sprite, mapProjection::depthOf(sprite->position()));
    return sprite;
}
