#pragma once
#include "base/records/playerCard.h"
#include "state/kingdom/population.h"
#include "state/kingdom/stature.h"

/// A lord whom the realm plays, as he is now: his seed, his growth, and what today has brought and cost him. For lords.h and
/// possessions.h, through which everybody else asks.
class SimulatedLord {
public:
    static std::optional<SimulatedLord> find(const Realm& realm, Uid uid);

    const SeededLord& seeded() const { return seeded_; }
    int castle() const;
    bool hasGrown() const;  // his castle, last midnight
    bool grows() const { return castle() < seeded_.lastCastle; }
    /// What suits the size of all but his castle.
    const Stature& stature() const { return statureOf(castle() - seeded_.lag); }
    int64_t power() const;
    TroopCounts troops() const;
    TroopCounts wounded() const;  // until midnight
    /// How much he has of a resource, a currency or an item.
    int64_t count(ItemId id) const;
    int64_t awayFor() const;
    int64_t shieldEnd() const;

    // Until midnight. Nothing falls below 0, and he never has more soldiers than suit him.
    static void changeCount(Realm& realm, Uid lord, ItemId id, int64_t change);
    static void changeTroops(Realm& realm, Uid lord, const TroopCounts& changes);
    static void setShieldEnd(Realm& realm, Uid lord, int64_t end);

    /// Whoever speaks or acts is there: he was last seen then, also between the visits of his seed.
    static void noteDeed(Realm& realm, Uid lord, int64_t time);

private:
    SimulatedLord(const Realm& realm, const SeededLord& seeded) : realm_(realm), seeded_(seeded) {}
    int castleOn(int64_t midnight) const;
    int64_t changeOf(ItemId id) const;
    int64_t allowanceOf(ItemId id) const;
    int64_t fullCountOf(const Stature::Soldiers& soldiers) const;
    int64_t countOf(const Stature::Soldiers& soldiers) const { return std::max<int64_t>(0, fullCountOf(soldiers) + changeOf(soldiers.id)); }

    const Realm& realm_;
    const SeededLord& seeded_;
    mutable int castle_ = 0;  // once it was asked for
};
