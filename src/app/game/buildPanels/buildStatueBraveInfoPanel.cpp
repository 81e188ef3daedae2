/*
 * Fits the general building info panel to one statue: it opens for STAR_BRAVE_STATUE whatever
 * value it is given, and takes its name and picture from the star level.
 */
#include "app/game/buildPanels/buildStatueBraveInfoPanel.h"

#include "app/constdef/buildDef.h"
#include "app/game/buildPanels/statueBrave.h"
#include "app/game/commonUIWidget/commonResourcesMenu.h"
#include "app/game/viewClass.h"
#include "engine/widget/widgets.h"
#include "state/city/cityltCtrl.h"

REGISTER_VIEW(buildStatueBraveInfoPanel)

buildStatueBraveInfoPanel::buildStatueBraveInfoPanel() : buildInfoPanel("buildStatueBraveInfoPanel") {
    isHideCurrentSceneView = true;
    widget<commonResourcesMenu>("CCS_commonResourcesMenu_up").setNeedScale(true);
}

void buildStatueBraveInfoPanel::open(const engine::Value&) { initData(BUILDID::STAR_BRAVE_STATUE, 0); }
void buildStatueBraveInfoPanel::refreshLabelDes(const std::string& text) { child<engine::Text>("Text_Describe").setText(text); }

// The first argument is left unnamed because nothing here depends on it; the text and the sprite
// both follow starLv, so they cannot disagree.
void buildStatueBraveInfoPanel::showLevel(int, int starLv) {
    name_.setText(cityltCtrl::getStarBraveStatueLvStr(starLv));
    showStatueBrave(child<engine::Sprite>("sprite_Statue"), starLv);
}
