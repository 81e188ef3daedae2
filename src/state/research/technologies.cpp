#include "state/research/technologies.h"

#include "app/constdef/buffDef.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/research/technologyltCtrl.h"

int Technologies::level(int64_t tid) const {
    const auto found = levels.find(tid);
    return found == levels.end() ? 0 : found->second;
}

int64_t technologyPower(const Realm& realm, Uid lord) {
    int64_t power = 0;
    for (const auto& [tid, lv] : realm.read<Technologies>(lord).levels)
        if (const auto* level = technologyltCtrl::level(tid, lv)) power += level->power;
    return power;
}

static const EffectSource research([](const Realm& realm, Uid lord, EffectSum& sum) {
    LevelsById estimated;
    const LevelsById* levels = nullptr;
    LevelsById::const_iterator level;  // both stand in the order of their ids, but for a few: mostly it is the next one
    for (const auto& technology : technologyltCtrl::technologies()) {
        if (!sum.wants(technology.effect)) continue;
        if (!levels) {
            levels = isSimulated(lord) ? &(estimated = researchOf(realm, lord)) : &realm.read<Technologies>(lord).levels;
            level = levels->begin();
        }
        if (level == levels->end() || level->first != technology.tid) level = levels->find(technology.tid);
        if (level == levels->end()) continue;
        sum.add(gBuffSource::TECHNOLOGY, technology.effect, technology.value * level->second);
        ++level;
    }
});
