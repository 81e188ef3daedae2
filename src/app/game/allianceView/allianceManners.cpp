/*
 * Gives the alliance screens common ways to ask, react to touches and change panels. Opening an
 * alliance's card takes two functions: openCardsAskedFor() registers the listener, askForCard()
 * sends the request, and the same tag in `from` ties the answer to the screen.
 */
#include "app/game/allianceView/allianceManners.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/press.h"
#include "app/common/helpers/sound.h"
#include "app/common/text/i18n.h"
#include "app/constdef/gameDefines.h"
#include "app/game/basePanel.h"
#include "app/game/guide/mildGuideManager.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "state/alliance/allianceQuery.h"

namespace allianceManners {
void refuse(const std::string& why) { VeskDShowMsgBox(why, i18n("common_text_204")); }

void confirm(const std::string& question, engine::Fn<> agreed, std::string_view buttonKey) {
    VeskDShowMsgBox(question, i18n(buttonKey), {}, [agreed = std::move(agreed)](int result, commonPromptBox&) {
        // Any other result ends here, and agreed() isn't called.
        if (result == MSGBOX_CALLBACK_YES) agreed();
    });
}

// The leading colons choose the global helper; without them this function would call itself
// endlessly.
void onPress(engine::Button& button, engine::Fn<> pressed) { ::onPress(button, std::move(pressed)); }

void onRowTap(engine::Node& row, engine::Fn<> tapped) {
    engine::onTap(row, [tapped = std::move(tapped)](engine::Touch&) {
        VeskDPlaySound();
        tapped();
    });
}

void setUsable(engine::Button& button, bool usable) {
    button.setEnabled(usable);
    button.setBright(usable);
}

void askForCard(baseView& screen, int64_t aid, const std::string& from) {
    VeskDShowLoading(&screen.node());
    VeskDGetCtrl<allianceQuery>().reqAllianceByID(aid, {.from = from});
}

void openCardsAskedFor(baseView& screen, const std::string& from) {
    VeskDAddMessage<MESSAGE_ALLIANCE_REQ_INFO_BACK>(&screen, [&screen, from](auto& answer) {
        // An answer with another tag leaves this screen's waiting indicator on. One with the right
        // tag ends it even if it brings no alliance.
        if (answer.clientData.from != from) return;
        VeskDCloseLoading(&screen.node());
        if (answer.alliance) VeskDOpenPanel("allianceInfoView", {{"aid", answer.alliance->aid}});
    });
}

void leadToTask(const std::string& guideId) {
    // Noted before the guide starts, for the comparison below: a new top panel stays while those
    // beneath it go, and an unchanged one goes with all the rest.
    const basePanel* asking = VeskDCurrentTopPanelFromManager();
    if (guideId.empty() || !mildGuideManager::starMildByNewPlayerStringParam(guideId)) return;
    basePanel* opened = VeskDCurrentTopPanelFromManager();
    if (opened == asking) VeskDRemoveAllPanelFromManager();
    else VeskDRemoveAllPrePanelFromManager(opened, true);
}
}  // namespace allianceManners
