#pragma once
#include <cstdint>

#include "app/common/text/i18n.h"

/// The beasts that an alliance can summon.
namespace alliancePetRead {
inline std::string getName(int64_t beastType) { return i18n("alliance_beast_name_" + std::to_string(beastType)); }
}  // namespace alliancePetRead
