#pragma once
#include "state/kingdom/effects.h"

/// What an alliance's science, prosperity, buildings and strongholds raise. Every member has all of it among his own effects; what only
/// the alliance as a whole has is a gAllianceEffect.
///
///     const AllianceEffectSource towers([](const Realm& realm, int64_t aid, EffectSum& sum) {
///         sum.add(gBuffSource::ALLIANCE_STRONGHOLD, gBuffEffect::GATHER_SPEED_BOOST, 50);
///     });
struct AllianceEffectSource {
    using Give = void (*)(const Realm& realm, int64_t aid, EffectSum& sum);
    explicit AllianceEffectSource(Give give, std::source_location where = std::source_location::current());
    static const std::vector<AllianceEffectSource>& all();

    Give give;
    std::string_view file;  // where it is written
};
int allianceEffectOf(const Realm& realm, int64_t aid, int64_t effect);
/// All that the player's alliance gives its members, for screens.
Effects ownAllianceEffects();

/// With what it has built and researched.
int memberLimitOf(const Realm& realm, int64_t aid);
bool isFull(const Realm& realm, int64_t aid);
