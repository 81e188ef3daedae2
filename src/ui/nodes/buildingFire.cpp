#include "ui/nodes/buildingFire.h"

#include "engine/layout/layout.h"
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

void setBurning(engine::Sprite& building, bool burns, const FirePlace& place) {
    constexpr std::string_view layout = "buildingFire";
    constexpr float drawnFor = 300;  // the width of a building's picture
    engine::Node* fire = building.find(layout, true);
    if (!burns) {
        if (fire) fire->remove();
        return;
    }
    if (!fire) {
        fire = &building.add(engine::loadLayout(layout));
        fire->name = layout;
    }
    const auto [width, height] = building.size();
    fire->setScale(width * place.width / drawnFor);
    fire->setPosition(engine::frameFoot(building.frame()) * engine::Vec2(width, height) + place.fromFoot);
}
