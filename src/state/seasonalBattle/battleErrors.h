#pragma once
#include "base/constants/errDef.h"

/// Why the seasonal war's battlefield refuses, beside seasonalErrors. Each has its text, err_text_NUMBER.
namespace battleErrors {
inline constexpr ErrCode placeClosed = 51300, otherCamps = 51301, noCharge = 51302, noTarget = 51303, nothingToDo = 51304,
                         boundHere = 51305, calledLately = 51306, nobodyWounded = 51307, woundedComing = 51308, over = 51309,
                         healsForNothing = 51313;
}
