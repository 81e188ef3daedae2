#pragma once
#include <string>

#include "base/records/ids.h"

/// Why a request was refused, in the player's words.
namespace msgNotice {
/// The key of its text; a common one for what has none of its own.
std::string getTipCode(ErrCode err);
}  // namespace msgNotice
