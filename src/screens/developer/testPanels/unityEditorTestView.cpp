#include "screens/developer/testPanels/developerPanel.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

/// Shows its layout, in which each kind of element stands once.
class unityEditorTestView : public developerPanel {
public:
    explicit unityEditorTestView(engine::Body body = "unityEditorTestView") : developerPanel(std::move(body)) {
        widget<commonFramTitle>("Top_CCS_commonFramTitle_cheatview");
    }
};
REGISTER_VIEW(unityEditorTestView)
