#include "app/game/buildPanels/buildStatueBraveInfoPanel.h"

#include "app/constdef/buildDef.h"
#include "app/game/buildPanels/fitToRows.h"
#include "app/game/buildPanels/statueBrave.h"
#include "app/game/commonUIWidget/commonResourcesMenu.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(buildStatueBraveInfoPanel)

buildStatueBraveInfoPanel::buildStatueBraveInfoPanel() : buildInfoPanel("buildStatueBraveInfoPanel", "Text_Describe") {
    isHideCurrentSceneView = true;
    widget<commonResourcesMenu>("CCS_commonResourcesMenu_up").setNeedScale(true);
}

void buildStatueBraveInfoPanel::open(const engine::Value&) { initData(BUILDID::STAR_BRAVE_STATUE, 0); }

void buildStatueBraveInfoPanel::fitToScreen() { fitStatue(*statue_.parent()); }

void buildStatueBraveInfoPanel::showLevel(int, int starLv) {
    name_.setText(statueBraveName(starLv));
    showStatueBrave(statue_, starLv);
}
