#pragma once
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "state/items/possessions.h"

/// The last check of a request, and its first change: takes the gold if he has it.
inline ErrCode takeAllianceFee(Realm& realm, Uid lord, int64_t gold) {
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    if (gold > 0) spend(realm, lord, {{gIDDef::GOLD, gold}});
    return gErrDef::Err_None;
}
