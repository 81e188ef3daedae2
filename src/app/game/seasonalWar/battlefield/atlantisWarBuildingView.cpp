#include "app/game/seasonalWar/battlefield/atlantisWarBuildingView.h"

#include <algorithm>

#include "app/common/helpers/navigation.h"
#include "app/common/helpers/sound.h"
#include "app/common/text/i18n.h"
#include "app/constdef/mapDef.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/seasonalWar/battlefield/warPlaces.h"
#include "app/game/viewClass.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/worldmap/worldMapDefine.h"

REGISTER_VIEW(atlantisWarBuildingView)

namespace {
std::string nameOf(const AtlantisBuild& build) {
    if (build.mapType == gMapObjTypeDef::mapTypeAtlantisWarBoss) return i18n(worldMapDefine::getWorldBossName(build.type));
    const AtlantisPlace* place = atlantisMap::findPlace(build.id);
    return place ? i18n(place->name) : std::string();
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
        engine::Node& row = content.add(pattern.clone());
        row.setAnchor({0, 0});  // the first stands left in every language
        row.setPosition({column * float(i % 2), -line * float(i / 2 + 1)});
        engine::part<engine::Text>(row, "Text_name")
            .setText(nameOf(builds[i]) + "(x:" + std::to_string(tile.x) + ", y:" + std::to_string(tile.y) + ")");
        auto& go = engine::part<engine::Button>(row, "Button_go");
        go.setTitle(i18n("common_text_382"));
        go.onClick([this, tile] {
            VeskDPlaySound();
            VeskDGotoWorldMapPoint({.tilePoint = tile, .isSelected = true});
            closePanel();
        });
    }
    pattern.remove();
}

/// The island shows where the list ends above it.
void atlantisWarBuildingView::fitToScreen() {
    constexpr float highEnough = 1050;
    child("Image_island").setVisible(engine::screenSize().h >= highEnough);
}
