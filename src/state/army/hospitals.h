#pragma once
#include "base/records/itemStack.h"
#include "state/army/army.h"

// The wounded lie in the city's hospitals, which have so many beds, or in that of a war: six wars have their own, without limit.

/// By gKingdomClassType.
struct WarHospitals {
    static constexpr std::string_view name = "warHospitals";
    std::map<int, Army::Counts> wounded;
    KEPT(wounded)
};

/// Where a lord's wounded go now: the gKingdomClassType of his war, 0 for his city.
int hospitalOf(const Realm& realm, Uid lord);
/// The beds of his city: those of its hospitals, and what his research and the like add.
struct Beds {
    int64_t base = 0, more = 0;
    int64_t all() const { return base + more; }
};
Beds bedsOf(const Realm& realm, Uid lord);
const Army::Counts& woundedIn(const Realm& realm, Uid lord, int hospital);
/// Those who wait, and those under treatment.
Army::Counts allWoundedIn(const Realm& realm, Uid lord, int hospital);
void addWounded(Realm& realm, Uid lord, int hospital, const Army::Counts& troops);
/// So many of the player's wounded are healthy at once, for nothing: the highest levels first, also those under treatment. False: there are
/// none.
bool healStrongest(Realm& realm, int64_t most);
/// What is left of a lord's treatment is done so much faster (per mille). A treatment keeps the time with which it began, so a boost that
/// is used up says this too.
void hastenTreatment(Realm& realm, Uid lord, int64_t perMille);
/// He leaves the war: its wounded come home healed, those under treatment too.
void leaveWarHospital(Realm& realm, Uid lord);

int64_t healingQueueOf(int hospital);
/// Seconds for all of them.
double healingTimeOf(int hospital, const Army::Counts& troops);
/// In the city; a war heals for nothing but time. Legend crystals stand for part of it where they count.
std::vector<ItemStack> healingCostsOf(const Army::Counts& troops, bool withCrystals);
