#pragma once
#include "base/constants/gameConstantVarDef.h"
#include "state/weapons/weapons.h"

/// What one of the awakening buttons would ask for.
struct AwakeningOffer {
    int kind = gAwakeOpType::NORMAL, count = 1;
    ItemId stone = 0;
    int64_t price = 0, held = 0;  // no price: it is free

    bool isSenior() const { return kind == gAwakeOpType::SENIOR; }
    bool isEnough() const { return price <= held; }
};

/// A batch is as large as the free awakenings or the stones allow, within its limits.
inline AwakeningOffer offerAwakening(int kind, bool isBatch, const WakeTerms& terms, int64_t held) {
    const int64_t each = terms.freeLeft ? 0 : terms.each.value;
    const int64_t batch =
        each ? std::clamp<int64_t>(held / each, MULTI_AWAKE_MIN, MULTI_AWAKE_MAX) : std::min<int64_t>(terms.freeLeft, MULTI_AWAKE_MAX);
    const int count = isBatch ? int(batch) : 1;
    return {kind, count, terms.each.id, each * count, held};
}
