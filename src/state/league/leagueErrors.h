#pragma once
#include "base/constants/errDef.h"

/// Why the league refuses a request, beside those of gErrDef. Each has its text, err_text_NUMBER.
namespace leagueErrors {
inline constexpr ErrCode tooNew = 51260, legionFull = 51261, notSigningUp = 51262, hasSignedUp = 51263, timeFull = 51264,
                         timeReserved = 51265, noBattle = 51266, inOtherBattle = 51267, notDrawing = 51268, declared = 51269,
                         praised = 51270, shopLimit = 51271, noGiftLeft = 51272, noFighters = 51273, allianceTooNew = 51274,
                         tooFewPoints = 51275, leftLately = 51276, hasWounded = 51277, woundedAway = 51278, fights = 51279,
                         giftsEnded = 51259;
}
