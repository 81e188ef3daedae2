// What lies over the battlefields. The wars' screens are asked for by name: a bar that this client lacks stays away.
#include "app/common/helpers/navigation.h"
#include "app/common/helpers/panels.h"
#include "app/game/viewClass.h"
#include "app/game/worldMap/mapOverlay.h"
#include "state/worldmap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
bool shows(int kingdomClass) { return getKingdomMapClassByKingdomId() == kingdomClass; }
bool fightsInAtlantis() { return shows(gKingdomClassType::atlantis) && !isWatching(); }
bool watchesRemains() { return shows(gKingdomClassType::remains) && isWatching(); }
bool mayChooseWhatToWatch() { return VeskDIsAnchor(true) && !isWatching() && !isInWar(); }

MapOverlay::Make named(std::string_view view) {
    return [view](worldMapView&) -> engine::Ref<baseView> {
        if (!findView(view)) return nullptr;
        const engine::Ref<baseView> made = VeskDCreatePanel(view);
        made->open({});
        return made;
    };
}

const MapOverlay skillBar{fightsInAtlantis, named("worldMapAtlantisSkill")};
const MapOverlay warInfo{fightsInAtlantis, named("worldMapAtlantisWarInfo")};
const MapOverlay spectatorsPrompt{mayChooseWhatToWatch, named("anchorSelectTip")};
const MapOverlay spectatorsTop{watchesRemains, named("anchorTopView")};
const MapOverlay spectatorsBottom{watchesRemains, named("anchorBottomView")};

const MapSideButton miniMap{
    fightsInAtlantis, {"Button_miniMap", "map_op_miniMap", "map_btn_miniMap"}, [] { VeskDOpenPanel("atlantisWarMiniMap"); }};
const MapSideButton scoreBoard{[] { return shows(gKingdomClassType::pyramid); },
                               {"Button_score", "map_op_score", "map_btn_score"},
                               [] { VeskDOpenPanel("pyramidBattleFieldIntegral"); }};
}  // namespace
