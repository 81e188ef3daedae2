#pragma once
#include <optional>
#include <string_view>

#include "state/realm/realm.h"

// Who did what how often. A rule tells a deed where the realm accepts it; tasks and scores listen, and no rule knows of them.

/// A kind of deed. Its name is saved and may stand in tables. A feature adds its own to gDeed, in its own header.
struct Deed {
    std::string_view name;
    bool operator==(const Deed&) const = default;
};

/// With what each is about, and what it counts.
namespace gDeed {
inline constexpr Deed BUILD{"build"};        // a building: levels finished, the first too
inline constexpr Deed STAR{"star"};          // a building: stars finished
inline constexpr Deed TRAIN{"train"};        // a troop or trap: how many were finished
inline constexpr Deed HEAL{"heal"};          // a troop: how many left the hospital
inline constexpr Deed RESEARCH{"research"};  // a technology: levels finished
inline constexpr Deed COLLECT{"collect"};    // a resource: how much, from the city's fields
inline constexpr Deed SPEND{"spend"};        // gold, a resource or an item: how much was paid
inline constexpr Deed USE_ITEM{"useItem"};   // an item: how many, speed-ups too
}  // namespace gDeed

void countDeed(Realm& realm, Uid lord, Deed deed, int64_t about, int64_t count = 1);
/// What a player has done in all, about one thing or any. Of simulated lords the listeners hear, but no sum is kept.
int64_t deedCount(const Realm& realm, Uid lord, Deed deed, std::optional<int64_t> about = {});

struct DoneDeed {
    Uid lord = 0;
    Deed deed;
    int64_t about = 0, count = 0;
};

/// Hears the deeds of every lord, within the request or event that does them.
///
///     const DeedListener trainingScore(gDeed::TRAIN, [](Realm& realm, const DoneDeed& done) { ... });
struct DeedListener {
    using Hear = void (*)(Realm& realm, const DoneDeed& done);
    DeedListener(Deed deed, Hear hear);
    explicit DeedListener(Hear hear) : DeedListener({}, hear) {}  // of all kinds
};
