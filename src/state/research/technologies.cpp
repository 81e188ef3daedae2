#include "state/research/technologies.h"

#include "base/constants/buffDef.h"
#include "base/lists.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/research/technologyltCtrl.h"

int Technologies::level(int64_t tid) const { return valueIn(levels, tid); }

int64_t technologyPower(const Realm& realm, Uid lord) {
    int64_t power = 0;
    for (const auto& [tid, lv] : realm.read<Technologies>(lord).levels)
        if (const auto* level = technologyltCtrl::level(tid, lv)) power += level->power;
    return power;
}

static const EffectSource research([](const Realm& realm, Uid lord, EffectSum& sum) {
    const auto isResearched = [](int64_t effect) { return !technologyltCtrl::technologiesWith(effect).empty(); };
    if (!sum.wanted().empty() && std::ranges::none_of(sum.wanted(), isResearched)) return;
    const LevelsById& levels = researchOf(realm, lord);
    auto level = levels.begin();
    const auto give = [&](const technologyltCtrl::Technology& technology) {
        // Both stand in the order of their ids, but for a few: mostly it is the next one.
        if (level == levels.end() || level->first != technology.tid) level = levels.find(technology.tid);
        if (level != levels.end()) sum.add(gBuffSource::TECHNOLOGY, technology.effect, technology.value * (level++)->second);
    };
    if (sum.wanted().empty()) std::ranges::for_each(technologyltCtrl::technologies(), give);
    for (const int64_t effect : sum.wanted())
        for (const auto* technology : technologyltCtrl::technologiesWith(effect)) give(*technology);
});
