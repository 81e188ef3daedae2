/*
 * Lists the buildings of the battlefield in two columns and marks each of them on a small map
 * above. The constructor does all of it: it sorts a copy of the buildings by id, then makes the
 * mark, the row and the button of each in one pass. A button carries its own tile, so a click can
 * jump there and close the panel without looking the building up again.
 */
#include "app/game/seasonalWar/battlefield/atlantisWarBuildingView.h"

#include <algorithm>

#include "app/common/helpers/navigation.h"
#include "app/common/helpers/sound.h"
#include "app/constdef/mapDef.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/seasonalWar/battlefield/atlantisWarMiniMap.h"
#include "app/game/seasonalWar/battlefield/warPlaces.h"
#include "app/game/viewClass.h"
#include "app/game/worldMap/mapProjection.h"
#include "app/text/coordinates.h"
#include "app/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/worldmap/worldMapDefine.h"

REGISTER_VIEW(atlantisWarBuildingView)

namespace {
// Bosses take their name from their type, the rest from the place with their id. An id without a
// place gives an empty name, and the row then shows only the coordinates.
std::string nameOf(const AtlantisBuild& build) {
    if (build.mapType == gMapObjTypeDef::mapTypeAtlantisWarBoss) return i18n(worldMapDefine::getWorldBossName(build.type));
    const AtlantisPlace* place = atlantisMap::findPlace(build.id);
    return place ? i18n(place->name) : std::string();
}

void markOnMap(engine::Node& map, const AtlantisBuild& build) {
    const auto [first, last] = atlantisWarMiniMap::campsAndBetween();
    const Tile tile = atlantisMap::tileOf(build);
    // The tile is counted from the first corner of the shown area, because the picture covers just
    // that part of the world map.
    const engine::Vec2 at = mapProjection::middleOf({tile.x - first.x, tile.y - first.y}, build.size);
    // Both end tiles belong to the area, hence the + 1: from 10 to 19 are 10 tiles. The count
    // along x serves for the height too, so the area has to be square.
    const float tiles = float(last.x - first.x + 1), across = tiles * mapProjection::tileWidth, down = tiles * mapProjection::tileHeight;
    const std::string frame = getSpriteImageName(build.id);
    auto& mark = map.add(engine::create<engine::Sprite>(frame.empty() ? "icon_shmc_dot_blue.png" : frame));
    // The projection has x = 0 in the middle and y falling from 0 at the top. So at.x = 0 lands on
    // half the width, and at.y = -down / 2 on half the height.
    mark.setPosition({map.size().w * (0.5f + at.x / across), map.size().h * (1 + at.y / down)});
}
}  // namespace

atlantisWarBuildingView::atlantisWarBuildingView() : basePanel("atlantisWarBuildingView") {
    constexpr float column = 320, line = 50;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_1").setTitle(i18n("activity_name_9001366"));

    engine::Node &content = child("Node_content"), &pattern = child("Node_single");
    std::vector<AtlantisBuild> builds = atlantisMap::builds();
    std::ranges::sort(builds, {}, &AtlantisBuild::id);
    for (size_t i = 0; i < builds.size(); ++i) {
        const Tile tile = atlantisMap::tileOf(builds[i]);
        markOnMap(child("Top_Image_map"), builds[i]);
        engine::Node& row = content.add(pattern.clone());
        row.setAnchor({0, 0});  // the first stands left in every language
        // Even indexes go left, odd ones right: 0 stands at (0, -50), 1 at (320, -50), 2 at (0,
        // -100).
        row.setPosition({column * float(i % 2), -line * float(i / 2 + 1)});
        engine::part<engine::Text>(row, "Text_name").setText(nameOf(builds[i]) + " " + coordinatesText(tile));
        auto& go = engine::part<engine::Button>(row, "Button_go");
        go.setTitle(i18n("common_text_382"));
        go.onClick([this, tile] {
            VeskDPlaySound();
            VeskDGotoWorldMapPoint({.tilePoint = tile, .isSelected = true});
            closePanel();
        });
    }
    // The pattern goes only after the last row was cloned from it.
    pattern.remove();
}

/// The island shows where the list ends above it.
void atlantisWarBuildingView::fitToScreen() {
    constexpr float highEnough = 1050;
    child("Image_island").setVisible(engine::screenSize().h >= highEnough);
}
