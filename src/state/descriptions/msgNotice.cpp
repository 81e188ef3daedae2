#include "state/descriptions/msgNotice.h"

#include <algorithm>

#include "base/text/i18n.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/territory/placing.h"
#include "state/chat/rules/chatErrors.h"
#include "state/league/leagueErrors.h"
#include "state/worldMap/marches/marchRecord.h"

/// Texts that bear a screen's name instead of the code's.
static constexpr std::pair<ErrCode, const char*> named[] = {
    {allianceErrors::activeBoardFull, "alliance_text_29"},
    {allianceErrors::activeTaskTaken, "alliance_text_34"},
    {allianceErrors::activeEnoughToday, "alliance_text_35"},
    {allianceErrors::activeAccepted, "alliance_text_51"},
    {chatErrors::boxesOver, "treasureChest_text_12"},
    {chatErrors::tooSmallForBoxes, "treasureChest_text_20"},
    {chatErrors::enoughBoxesToday, "treasureChest_text_25"},
    {allianceErrors::noTaskLeft, "common_text_3588"},
    {allianceErrors::holdsTask, "common_text_3589"},
    {allianceErrors::attacksBuilding, "notice_0203"},
    {allianceErrors::hasNotHelped, "alliance_mobilize_text_idle"},
    {territoryErrors::needsPalace, "common_text_3065"},
    {territoryErrors::needsMainPalace, "alliance_stronghold_text_025"},
    {territoryErrors::tooManyFlags, "common_text_3002"},
    {territoryErrors::allFlagsStand, "common_text_3003"},
    {territoryErrors::tooManySites, "alliance_stronghold_text_095"},
    {leagueErrors::hasWounded, "common_text_3261"},
    {leagueErrors::woundedAway, "common_text_3498"},
    {marchErrors::leadsRally, "common_text_3262"},
};

std::string msgNotice::getTipCode(ErrCode err) {
    if (const auto* text = std::ranges::find(named, err, &std::pair<ErrCode, const char*>::first); text != std::end(named))
        return text->second;
    const std::string own = "err_text_" + std::to_string(err);
    return hasText(own) ? own : "err_text_other";
}
