/*
 * Holds small helpers for the beast screens: a labelled text, a flame effect on a frame, and the
 * messages that take a panel away.
 */
#include "screens/alliance/beast/beastWords.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/alliance.h"
#include "base/records/territory.h"
#include "base/text/i18n.h"
#include "state/descriptions/buffDesRead.h"
#include "ui/basePanel.h"
#include "ui/nodes/effects.h"
#include "ui/panels/panelManager.h"

std::string labelled(std::string_view key, std::string_view value) { return buffDesRead::checkColon(i18n(key)) + " " + std::string(value); }

void addJetFire(engine::Node& frame, engine::Vec2 at) {
    const auto fire = VeskDGetCommonJetFireNode(true);
    fire->setPosition(at);
    fire->fadeIn(0);
    frame.add(fire);
}

void closeWithoutAltar(basePanel& panel) {
    VeskDAddMessage<MESSAGE_ALLIACNE_BE_KICKED>(&panel, [&panel](auto&) { VeskDRemoveAllAfterPanelFromManager(&panel); });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_CHANGE>(&panel, [&panel](auto& change) {
        // Any change reported for the altar closes the panel, whatever the change is; other
        // buildings are ignored.
        if (change.bid == gAllianceBuilding::ALTAR) VeskDRemoveAllAfterPanelFromManager(&panel);
    });
}
