#pragma once
#include "state/kingdom/effects.h"

/// What a player's effects come to: they are summed up anew after every request and event, so that no source has to tell anybody. Whatever
/// goes on by them for a while, as fields that grow, follows this part:
///
///     const AfterChange<EffectsInForce> afterBonus(recountFields);
struct EffectsInForce {
    static constexpr std::string_view name = "effects";
    Effects sums;
    KEPT(sums)
};

/// For what ends by the clock alone, without an event of its own.
void effectsEndAt(Realm& realm, int64_t time);
