#include "screens/worldMap/worldMapFaceToDistance.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/worldMapTipMenu.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"
#include "ui/nodes/geometry.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(worldMapFaceToDistance)

// What the main interface leaves free, from the screen's edges.
constexpr float freeBelow = 300, freeAbove = 190, freeBelowScore = 310, freeBesideBars = 424;

worldMapFaceToDistance::worldMapFaceToDistance() : baseView("worldMapFaceToDistance"), distance_(child<engine::Text>("Text_distance")) {
    child<engine::Button>("Button_home").onClick([] {
        VeskDPlaySound();
        VeskDGotoWorldMapPoint();
    });
}

void worldMapFaceToDistance::playAct(engine::Vec2 way, int tiles) {
    const auto [width, height] = engine::screenSize();
    // A battle has its score above; the bars of the seasonal war leave only the sides.
    const int map = worldMapDefine::getKingdomMapClassByKingdomId();
    const bool hasBars = map == gKingdomClassType::atlantis && !worldMapDefine::isWatching();
    const float above = map == gKingdomClassType::normal ? freeAbove : freeBelowScore;
    // On the way itself his own armies come and go: it stands beside that, always on the same side.
    constexpr float aside = 90;
    const engine::Vec2 ahead = glm::normalize(way), beside = aside * engine::Vec2(-ahead.y, ahead.x);
    const float halfWidth = std::max(38.f, 23 + 46 * std::abs(ahead.x));  // with its arrow
    const engine::Vec2 edges{heldBetweenSides(ahead.x < 0 ? 0 : width, halfWidth) - width / 2,
                             ahead.y >= 0 ? height / 2 - above : freeBelow - height / 2};
    const engine::Vec2 toEdges = glm::abs(edges - beside) / glm::abs(ahead);
    engine::Vec2 place = beside + ahead * std::min(toEdges.x, toEdges.y);
    if (hasBars) place = {edges.x, ahead.y * (height / 2 - freeBesideBars)};
    node().setPosition(engine::Vec2(width, height) / 2.f + place);
    arrow_.setRotation(90 - VeskDGetAngleByPos({0, 0}, way));
    distance_.setText(i18n("map_text_distance", {{"distance", tiles}}));
}
