#pragma once
#include "base/records/itemStack.h"

/// What keeps the second builder for as long as some work takes, beside the time that he stays anyway.
namespace builderHire {
inline constexpr ItemId contract = 500501;

int64_t periodsFor(int64_t seconds);  // of BUILDER_WORK_TIME days, at least one
/// Opens the contracts, as many as it takes chosen.
void useContracts(int64_t seconds);
}  // namespace builderHire
