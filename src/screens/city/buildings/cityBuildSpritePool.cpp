/*
 * Lends out the sprites that fly at a harvest and holds one animation for each kind of goods.
 * init() fills both stores, getSprite() takes from the pool or creates a sprite when it is empty,
 * and addToSpritePool() takes a finished one back. removeAll() empties both, after which init()
 * can fill them again.
 */
#include "screens/city/buildings/cityBuildSpritePool.h"

#include "base/constants/buildDef.h"

using engine::Ref;
using engine::Sprite;

void CityBuildSpritePool::init() {
    // Filled animations mark the pool as ready, so a repeated call does not add another 20
    // sprites.
    if (!animations_.empty()) return;
    static constexpr std::pair<const char*, const char*> series[] = {{"animation_iron", "iron_%d.png"},
                                                                     {"animation_steel", "stone_%d.png"},
                                                                     {"animation_food", "food_%d.png"},
                                                                     {"animation_wood", "wood_%d.png"},
                                                                     {"animation_crystal", "shuijingkuang_%02d.png"}};
    for (const auto& [name, pattern] : series) animations_.emplace(name, engine::animate(pattern, 1, 5, 0.05f));
    constexpr int ahead = 20;
    for (int i = 0; i < ahead; ++i) addToSpritePool(engine::create<Sprite>("food_1.png"));
}

// The pointer leads into the map and dangles once removeAll() has cleared it.
const engine::Action* CityBuildSpritePool::getAnimation(std::string_view name) const {
    const auto found = animations_.find(name);
    return found == animations_.end() ? nullptr : &found->second;
}

Ref<Sprite> CityBuildSpritePool::getSprite(int64_t buildID) {
    if (!tblCollectSpritePool.empty()) {
        Ref<Sprite> last = std::move(tblCollectSpritePool.back());
        tblCollectSpritePool.pop_back();
        return last;
    }
    switch (buildID) {
        case BUILDID::IRON_MINE:
            return engine::create<Sprite>("iron_1.png");
        case BUILDID::STEEL:
            return engine::create<Sprite>("stone_1.png");
        case BUILDID::SAWMILL:
            return engine::create<Sprite>("wood_1.png");
        default:
            return engine::create<Sprite>("food_1.png");
    }
}

void CityBuildSpritePool::addToSpritePool(Ref<Sprite> sprite) {
    // A flight may have left the sprite at another scale, and getSprite() hands it out without
    // resetting anything.
    sprite->setScale(1);
    tblCollectSpritePool.push_back(std::move(sprite));
}

void CityBuildSpritePool::removeAll() {
    tblCollectSpritePool.clear();
    animations_.clear();
    if (auto* flying = engine::scene().find(collectNode, true)) {
        flying->removeChildren();
        flying->stopActions();
    }
}
