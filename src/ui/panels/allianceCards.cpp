/*
 * Fetches an alliance by its id and opens its card on the answer, which is matched by the `from`
 * tag sent with the request.
 */
#include "ui/panels/allianceCards.h"

#include "state/alliance/allianceQuery.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"

void askForAllianceCard(baseView& screen, int64_t aid, const std::string& from) {
    VeskDShowLoading(&screen.node());
    VeskDGetCtrl<allianceQuery>().reqAllianceByID(aid, {.from = from});
}

void openAllianceCardsAskedFor(baseView& screen, const std::string& from) {
    VeskDAddMessage<MESSAGE_ALLIANCE_REQ_INFO_BACK>(&screen, [&screen, from](auto& answer) {
        if (answer.clientData.from != from) return;
        VeskDCloseLoading(&screen.node());
        // An answer without an alliance only ends the waiting.
        if (answer.alliance) VeskDOpenPanel("allianceInfoView", {{"aid", answer.alliance->aid}});
    });
}
