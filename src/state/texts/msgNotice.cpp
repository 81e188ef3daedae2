#include "state/texts/msgNotice.h"

#include <algorithm>

#include "app/text/i18n.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/chat/rules/chatErrors.h"

/// Texts that bear a screen's name instead of the code's.
static constexpr std::pair<ErrCode, const char*> named[] = {
    {allianceErrors::activeBoardFull, "alliance_text_29"},   {allianceErrors::activeTaskTaken, "alliance_text_34"},
    {allianceErrors::activeEnoughToday, "alliance_text_35"}, {allianceErrors::activeAccepted, "alliance_text_51"},
    {chatErrors::boxesOver, "treasureChest_text_12"},        {chatErrors::tooSmallForBoxes, "treasureChest_text_20"},
    {chatErrors::enoughBoxesToday, "treasureChest_text_25"}, {allianceErrors::noTaskLeft, "common_text_3588"},
    {allianceErrors::holdsTask, "common_text_3589"},
};

std::string msgNotice::getTipCode(ErrCode err) {
    if (const auto* text = std::ranges::find(named, err, &std::pair<ErrCode, const char*>::first); text != std::end(named))
        return text->second;
    const std::string own = "err_text_" + std::to_string(err);
    return hasText(own) ? own : "err_text_other";
}
