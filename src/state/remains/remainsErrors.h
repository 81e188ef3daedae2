#pragma once
#include "base/constants/errDef.h"

/// Why a spectator of the remains war is refused. Each has its text, err_text_NUMBER.
namespace remainsErrors {
inline constexpr ErrCode noSpectator = 51310, fightsHimself = 51311, notFought = 51312;
}
