#pragma once
#include "base/constants/errDef.h"

/// Why the shop refuses a purchase, beside those of gErrDef. Each has its text, err_text_NUMBER.
namespace shopErrors {
inline constexpr ErrCode boughtEnoughToday = 55001, boughtEnough = 55002;
}
