#include "screens/alliance/allianceManners.h"

#include "base/text/i18n.h"
#include "ui/basePanel.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"

namespace allianceManners {
void refuse(const std::string& why) { VeskDShowMsgBox(why, i18n("common_text_204")); }

void confirm(const std::string& question, engine::Fn<> agreed, std::string_view buttonKey) {
    VeskDShowMsgBox(question, i18n(buttonKey), {}, [agreed = std::move(agreed)](int result, commonPromptBox&) {
        if (result == MSGBOX_CALLBACK_YES) agreed();
    });
}

void leadToTask(const std::string& guideId, int64_t lacking) {
    const basePanel* asking = VeskDCurrentTopPanelFromManager();
    if (guideId.empty() || !mildGuideManager::starMildByNewPlayerStringParam(guideId, lacking)) return;
    basePanel* opened = VeskDCurrentTopPanelFromManager();
    if (opened == asking) VeskDRemoveAllPanelFromManager();
    else VeskDRemoveAllPrePanelFromManager(opened, true);
}
}  // namespace allianceManners
