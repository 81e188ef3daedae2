#include "screens/worldMap/worldMapFaceToDistance.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/worldMapTipMenu.h"
#include "ui/navigation.h"
#include "ui/nodes/freeArea.h"
#include "ui/nodes/geometry.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(worldMapFaceToDistance)

worldMapFaceToDistance::worldMapFaceToDistance() : baseView("worldMapFaceToDistance"), distance_(child<engine::Text>("Text_distance")) {
    child<engine::Button>("Button_home").onClick([] {
        VeskDPlaySound();
        VeskDGotoWorldMapPoint();
    });
}

void worldMapFaceToDistance::playAct(engine::Vec2 way, int tiles) {
    const auto [width, height] = engine::screenSize();
    // On the way itself his own armies come and go: it stands beside that, always on the same side.
    constexpr float aside = 90, reach = 70;
    const engine::Vec2 ahead = glm::normalize(way), beside = aside * engine::Vec2(-ahead.y, ahead.x);
    const float halfWidth = std::max(38.f, 23 + 46 * std::abs(ahead.x));  // with its arrow, as is its reach up and down
    const engine::Rect free = freeArea();
    const engine::Vec2 edges{heldBetweenSides(ahead.x < 0 ? 0 : width, halfWidth) - width / 2,
                             (ahead.y >= 0 ? free.y + free.h - reach : free.y + reach) - height / 2};
    const engine::Vec2 toEdges = glm::abs(edges - beside) / glm::abs(ahead);
    engine::Vec2 place = beside + ahead * std::min(toEdges.x, toEdges.y);
    // Between the bars of a war it would stand in the midst of the map.
    if (free.h < free.w) place = {edges.x, free.y + free.h / 2 - height / 2 + ahead.y * std::max(0.f, free.h / 2 - reach)};
    node().setPosition(engine::Vec2(width, height) / 2.f + place);
    arrow_.setRotation(90 - VeskDGetAngleByPos({0, 0}, way));
    distance_.setText(i18n("map_text_distance", {{"distance", tiles}}));
}
