#include "screens/worldMap/ground/standingThings.h"

#include "engine/loop/loop.h"
#include "engine/render/canvas.h"
#include "engine/texture/texture.h"

static void preparePictures(const engine::Node& node, const engine::Canvas& canvas) {
    if (!node.visible()) return;
    if (const auto* sprite = dynamic_cast<const engine::Sprite*>(&node); sprite && !sprite->frame().empty())
        engine::prepareFrame(sprite->frame(), sprite->size(), canvas.density(node).x / engine::pixelsPerPoint());
    for (const auto& child : node.children()) preparePictures(*child, canvas);
}

void StandingThings::draw(engine::Canvas& canvas) {
    if (!std::exchange(isPrepared_, true)) preparePictures(*this, canvas);
}
