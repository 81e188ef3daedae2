#include "app/game/cheatView/testPanels/developerPanel.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/viewClass.h"

/// Shows its layout, in which each kind of element stands once.
class unityEditorTestView : public developerPanel {
public:
    explicit unityEditorTestView(engine::Body body = "unityEditorTestView") : developerPanel(std::move(body)) {
        widget<commonFramTitle>("Top_CCS_commonFramTitle_cheatview");
    }
};
REGISTER_VIEW(unityEditorTestView)
