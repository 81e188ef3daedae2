#include "state/kingdom/effects.h"

#include "base/lists.h"
#include "base/records/effects.h"
#include "engine/dev/log.h"
#include "state/kingdom/effectsInForce.h"
#include "state/realm/afterAnyChange.h"
#include "state/realm/postOnce.h"

namespace {
std::vector<EffectSource>& sources() {
    static std::vector<EffectSource> all;
    return all;
}

Effects gather(const Realm& realm, Uid lord, EffectSum sum) {
    for (const EffectSource& source : sources()) source.give(realm, lord, sum);
    return sum.take();
}

std::optional<std::map<Uid, Effects>> steady;  // by lord, while there are SteadyEffects

const Effects& steadyEffectsOf(const Realm& realm, Uid lord) {
    const auto [known, isNew] = steady->try_emplace(lord);
    if (isNew) known->second = gather(realm, lord, EffectSum({}));
    return known->second;
}

/// That takes some microseconds, and spares every source and whoever depends on it from knowing of each other.
const AfterAnyChange sumUp([](Realm& realm) {
    const Uid lord = realm.uid();
    if (!lord) return;
    try {
        Effects sums = effectsOf(realm, lord);
        if (sums != realm.read<EffectsInForce>(lord).sums) realm.of<EffectsInForce>(lord).sums = std::move(sums);
    } catch (const std::exception& error) {  // a source whose save is damaged must not end every request
        engine::logOnce(engine::LogLevel::Error, "realm", std::string("his effects stay as they were: ") + error.what());
    }
});
const Event endByTheClock("effectsEnd", [](Realm&, int64_t) {});  // it is summed up after any event
const AfterChange<EffectsInForce> tellScreens(postOnceTo<MESSAGE_EFFECTS_CHANGED>);
}  // namespace

EffectSource::EffectSource(Give give, std::source_location where) : give(give), file(where.file_name()) { sources().push_back(*this); }
const std::vector<EffectSource>& EffectSource::all() { return sources(); }

void EffectSum::add(int64_t source, int64_t effect, int64_t value) {
    if (value && wants(effect) && (!source_ || source_ == source)) sums_[effect] += value;
}

void EffectSum::add(int64_t source, std::span<const std::pair<int64_t, int64_t>> effects, int64_t times) {
    for (const auto& [effect, value] : effects) add(source, effect, value * times);
}

void effectsEndAt(Realm& realm, int64_t time) { endByTheClock.at(realm, time, time); }

SteadyEffects::SteadyEffects() : isFirst_(!steady) {
    if (isFirst_) steady.emplace();
}
SteadyEffects::~SteadyEffects() {
    if (isFirst_) steady.reset();
}

int effectOf(const Realm& realm, Uid lord, int64_t effect, std::optional<int64_t> source) {
    if (steady && !source) return int(valueIn(steadyEffectsOf(realm, lord), effect));
    const Effects found = gather(realm, lord, EffectSum({&effect, 1}, source));
    return found.empty() ? 0 : int(found.begin()->second);
}

Effects effectsOf(const Realm& realm, Uid lord, std::span<const int64_t> wanted) {
    if (!steady) return gather(realm, lord, EffectSum(wanted));
    const Effects& all = steadyEffectsOf(realm, lord);
    if (wanted.empty()) return all;
    Effects found;
    for (const int64_t effect : wanted)
        if (const int64_t value = valueIn(all, effect)) found[effect] = value;
    return found;
}

int ownEffect(int64_t effect) { return effectOf(Realm::running(), Realm::running().uid(), effect); }
