#include "app/game/cheatView/testPanels/developerPanel.h"

#include "state/kingdom/cheatCtrl.h"

developerPanel::developerPanel(engine::Body body) : basePanel(std::move(body)) { isHideCurrentSceneView = true; }
bool developerPanel::judgeShowPanelPower() const { return cheatCtrl::mayCheat() && basePanel::judgeShowPanelPower(); }
