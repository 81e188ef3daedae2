#include "state/research/technologies.h"

#include "app/constdef/buffDef.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/research/technologyltCtrl.h"

using engine::Value;

void Technologies::read(const Value& record) {
    for (const auto& [tid, level] : record["levels"].fields())
        levels[std::strtoll(tid.c_str(), nullptr, 10)] = int(level.whole().value_or(0));
    for (const auto& [queue, next] : record["waiting"].fields())
        waiting[std::strtoll(queue.c_str(), nullptr, 10)] = {next.value("id", int64_t{0}), next.value("withGold", false)};
}

Value Technologies::write() const {
    Value reached, next;
    for (const auto& [tid, level] : levels) reached.set(std::to_string(tid), level);
    for (const auto& [queue, wait] : waiting) next.set(std::to_string(queue), {{"id", wait.technologyId}, {"withGold", wait.withGold}});
    return {{"levels", reached}, {"waiting", next}};
}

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
    std::optional<LevelsById> levels;
    for (const auto& technology : technologyltCtrl::technologies()) {
        if (!sum.wants(technology.effect)) continue;
        if (!levels) levels = researchOf(realm, lord);
        if (const auto level = levels->find(technology.tid); level != levels->end())
            sum.add(gBuffSource::TECHNOLOGY, technology.effect, technology.value * level->second);
    }
});
