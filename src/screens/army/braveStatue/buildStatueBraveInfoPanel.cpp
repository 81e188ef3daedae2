#include "screens/army/braveStatue/buildStatueBraveInfoPanel.h"

#include "base/constants/buildDef.h"
#include "screens/army/braveStatue/statueBrave.h"
#include "screens/city/construction/fitToRows.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonResourcesMenu.h"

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
