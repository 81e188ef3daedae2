/*
 * Has developer panels hide the current scene view, and refuses to show them unless cheats are
 * allowed.
 */
#include "screens/developer/testPanels/developerPanel.h"

#include "state/developer/cheatCtrl.h"

developerPanel::developerPanel(engine::Body body) : basePanel(std::move(body)) { isHideCurrentSceneView = true; }
bool developerPanel::judgeShowPanelPower() const { return cheatCtrl::mayCheat() && basePanel::judgeShowPanelPower(); }
