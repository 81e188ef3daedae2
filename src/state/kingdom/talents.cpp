#include "state/kingdom/talents.h"

#include "base/constants/buffDef.h"
#include "engine/store/table.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"

int Talent::levelAt(int lordLevel) const { return std::clamp(lordLevel - opens + 1, 0, maxLevel); }

const std::vector<Talent>& talents() {
    static const engine::Table<Talent> table("talents");
    return table.rows();
}

static const EffectSource learned([](const Realm& realm, Uid lord, EffectSum& sum) {
    const auto isWanted = [&](const Talent& talent) { return sum.wants(talent.effect); };
    if (std::ranges::none_of(talents(), isWanted)) return;
    const int lordLevel = lordLevelOf(realm, lord);
    for (const Talent& talent : talents()) sum.add(gBuffSource::SKILL, talent.effect, talent.value * talent.levelAt(lordLevel));
});
