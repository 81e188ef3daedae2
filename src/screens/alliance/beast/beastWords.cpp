#include "app/game/allianceView/alliancePetView/beastWords.h"

#include "app/common/helpers/panelManager.h"
#include "app/common/nodes/effects.h"
#include "app/constdef/allianceTerritoryDef.h"
#include "app/game/basePanel.h"
#include "app/records/alliance.h"
#include "app/records/territory.h"
#include "app/text/i18n.h"
#include "state/texts/buffDesRead.h"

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
        if (change.bid == gAllianceBuilding::ALTAR) VeskDRemoveAllAfterPanelFromManager(&panel);
    });
}
