#pragma once
#include <algorithm>
#include <map>
#include <optional>
#include <source_location>
#include <span>
#include <utility>

#include "state/realm/realm.h"

// What research, VIP, buffs, gems, dresses... add up to for one lord. An effect is a gBuffEffect, its value mostly per mille.

using Effects = std::map<int64_t, int64_t>;

/// From all sources, or from one gBuffSource.
int effectOf(const Realm& realm, Uid lord, int64_t effect, std::optional<int64_t> source = {});
/// All that he has in one pass, or only those that are wanted.
Effects effectsOf(const Realm& realm, Uid lord, std::span<const int64_t> wanted = {});
/// The player's, for screens and queries.
int ownEffect(int64_t effect);

/// Whoever only foresees changes nothing: while one of these lives, what each lord has is summed up once.
class SteadyEffects {
public:
    SteadyEffects();
    SteadyEffects(const SteadyEffects&) = delete;
    ~SteadyEffects();

private:
    bool isFirst_;
};

/// Takes what the sources give, and keeps what was asked for.
class EffectSum {
public:
    explicit EffectSum(std::span<const int64_t> wanted, std::optional<int64_t> source = {}) : wanted_(wanted), source_(source) {}
    void add(int64_t source, int64_t effect, int64_t value);
    /// A table's list "effect:value|effect:value", so many times.
    void add(int64_t source, std::span<const std::pair<int64_t, int64_t>> effects, int64_t times = 1);
    std::span<const int64_t> wanted() const { return wanted_; }  // empty: all
    /// For a source that would have work to find the value.
    bool wants(int64_t effect) const { return wanted_.empty() || std::ranges::find(wanted_, effect) != wanted_.end(); }
    Effects take() { return std::move(sums_); }

private:
    std::span<const int64_t> wanted_;
    std::optional<int64_t> source_;
    Effects sums_;
};

/// Something that gives effects, written beside its rules. It is asked often and about every lord, simulated ones too.
///
///     const EffectSource gems([](const Realm& realm, Uid lord, EffectSum& sum) {
///         for (const Gem& gem : realm.read<Gems>(lord).inlaid) sum.add(gBuffSource::WAR_GEM, gem.effect, gem.value);
///     });
struct EffectSource {
    using Give = void (*)(const Realm& realm, Uid lord, EffectSum& sum);
    explicit EffectSource(Give give, std::source_location where = std::source_location::current());
    static const std::vector<EffectSource>& all();

    Give give;
    std::string_view file;  // where it is written
};
