#pragma once
#include "base/constants/errDef.h"

/// Why the seasonal war refuses a request, beside those of gErrDef. Each has its text, err_text_NUMBER.
namespace seasonalErrors {
inline constexpr ErrCode castleTooLow = 51280, notNow = 51281, noBattle = 51282, heldBack = 51283, leftLately = 51284, listFull = 51285,
                         leadsTeam = 51286, slotLocked = 51287, noDrawsLeft = 51288, recovering = 51289, notOnBattlefield = 51290,
                         noCandidate = 51291, notInTeam = 51292, notAllowed = 51293, hasGift = 51294, usedUp = 51295, inOtherBattle = 51296,
                         changedMeanwhile = 51297;
}
